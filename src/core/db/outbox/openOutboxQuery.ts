// The rows that wait for upload, read through the status index. After months of trading they are a handful among a hundred
// thousand uploaded ones, and every read of bills, lists and customers asks for them. After a day offline they are a thousand
// bills of ten kilobytes each, so a caller that needs only some of them passes a filter, and the others stay on the disk.

import type { OutboxFilter, OutboxRow } from '../../../contracts/outbox.ts';
import type { SqlValue, StorageDriver } from '../../../contracts/storageDriver.ts';
import { IN_OPEN_STATUSES } from '../openStatuses.ts';

export interface OpenOutboxQuery {
  sqlOf(filter?: OutboxFilter): { readonly sql: string; readonly params: readonly SqlValue[] };
  /** In upload order. A key missing from the filter is not applied; null matches the rows without a value. */
  listOpen(filter?: OutboxFilter): OutboxRow[];
}

export function createOpenOutboxQuery(driver: Pick<StorageDriver, 'all'>): OpenOutboxQuery {
  function sqlOf(filter: OutboxFilter = {}) {
    const params: SqlValue[] = [];
    const conditions = [IN_OPEN_STATUSES];
    for (const column of ['userId', 'businessId', 'entityType'] as const) {
      const value = filter[column];
      if (value === undefined) continue;
      conditions.push(`${column} IS ?`);
      params.push(value);
    }
    if (filter.dependsOn !== undefined) {
      conditions.push('instr(dependsOnUuids, ?) > 0');
      params.push(filter.dependsOn);
    }
    const where = conditions.join(' AND ');
    return { sql: `SELECT * FROM outbox INDEXED BY ix_outbox_status WHERE ${where} ORDER BY priority, createdAt, id`, params };
  }

  return Object.freeze({
    sqlOf,
    listOpen(filter?: OutboxFilter) {
      const { sql, params } = sqlOf(filter);
      return driver.all<OutboxRow>(sql, params);
    },
  });
}
