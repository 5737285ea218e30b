// The open rows that one pass over the outbox works on: read once, then kept as the pass's own uploads leave them. Whether a row
// may go is asked for every row, so the rows of a record are found without another query.

import type { OutboxStatus } from '../../../contracts/outbox.ts';
import type { RowHead } from '../../db/outbox/openHeads.ts';
import { isOpenStatus } from '../rowRules.ts';
import { sendOrder } from './planner.ts';

export interface PassRows {
  /** As they were read. */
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
