// Makes the demo shop's fixed records. Their uuids come from their names and their ids are small, so a till that
// kept its database over a fresh start of the sandbox finds every one of them again.

import { hash } from 'node:crypto';
import type { Item, TableDump } from '../state/table.ts';

export const MADE_AT = Date.UTC(2025, 3, 1, 4, 30); // the day on which the made-up shop opened
export const DEMO_DEVICE = 'demo';

/** Always returns the same uuid for the same name. */
export function fixedUuid(name: string): string {
  const hex = hash('sha256', name);
  return `${hex.slice(0, 8)}-${hex.slice(8, 12)}-4${hex.slice(13, 16)}-a${hex.slice(17, 20)}-${hex.slice(20, 32)}`;
}

/** Gives each record an id, counting from `firstId`, and a uuid made from kind, business and key. */
export function shelf<F>(kind: string, businessId: number, firstId: number, records: Readonly<Record<string, F>>): Item<F>[] {
  return Object.entries(records).map(([key, fields], index) => ({
    id: firstId + index,
    uuid: fixedUuid(`${kind}/${businessId}/${key}`),
    businessId,
    createdAt: MADE_AT,
    fields,
    changes: { [DEMO_DEVICE]: MADE_AT },
  }));
}

export function dumpOf<F>(...rows: readonly (readonly Item<F>[])[]): TableDump<F> {
  return { items: rows.flat(), deleted: [] };
}
