// The open rows of one pass over the outbox: read once, then updated with the results of the pass's own uploads. They are grouped
// by record, since before each upload the rows on which it depends are looked up.

import type { OutboxStatus } from '../../../contracts/outbox.ts';
import type { RowHead } from '../../db/outbox/openHeads.ts';
import { isOpenStatus } from '../rowRules.ts';
import { sendOrder } from './planner.ts';

export interface PassRows {
  /** In the order in which they are sent, each with the status that it had when it was read. */
  readonly inOrder: readonly RowHead[];
  setStatus(row: RowHead, status: OutboxStatus): void;
  openRowsOfUuid(uuid: string): RowHead[];
}

export function passRowsOf(rows: readonly RowHead[]): PassRows {
  const changed = new Map<number, RowHead>();
  const byUuid = Map.groupBy(rows, ({ entityUuid }) => entityUuid);
  return {
    inOrder: sendOrder(rows),
    setStatus: (row, status) => changed.set(row.id, { ...row, status }),
    openRowsOfUuid: (uuid) =>
      (byUuid.get(uuid) ?? []).map((row) => changed.get(row.id) ?? row).filter(({ status }) => isOpenStatus(status)),
  };
}
