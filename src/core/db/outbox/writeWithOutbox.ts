// A bill and the row that uploads it are committed together: no crash and no failure leaves one without the other.

import { type Clock, systemClock } from '../../../contracts/clock.ts';
import type { OutboxStore, QueuedRow, WriteResult, WrittenResult } from '../../../contracts/outbox.ts';
import type { StorageDriver } from '../../../contracts/storageDriver.ts';
import { createInsertIgnore } from './insertRow.ts';

export interface WriteOptions {
  readonly store?: Pick<OutboxStore, 'insertIgnore'>;
  readonly clock?: Clock;
}

function rowsOf(outbox: WriteResult<unknown>['outbox']): readonly QueuedRow[] {
  if (outbox == null) return [];
  return isList(outbox) ? outbox : [outbox];
}

const isList = (outbox: QueuedRow | readonly QueuedRow[]): outbox is readonly QueuedRow[] => Array.isArray(outbox);

export function writeWithOutbox<T>(
  driver: StorageDriver,
  fn: () => WriteResult<T>,
  options: WriteOptions = {},
): WrittenResult<T> {
  const insertIgnore = options.store?.insertIgnore ?? createInsertIgnore(driver, options.clock ?? systemClock);
  return driver.transaction(() => {
    const { value, outbox, enqueue } = fn();
    if (enqueue === false) return { value, outbox: [] };
    const rows = rowsOf(outbox);
    if (rows.length === 0) {
      throw new TypeError('writeWithOutbox: an entity write must queue its outbox row (or return enqueue: false)');
    }
    return { value, outbox: rows.map(insertIgnore) };
  });
}
