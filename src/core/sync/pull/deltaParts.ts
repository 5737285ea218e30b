// Splits pulled changes into parts. Mostly there are a handful, but thousands when somebody imports a menu in the back office,
// and writing those at once would hold a bill for a second. A part may be written twice: a pull that ends half-way asks for all
// changes again.

import type { JsonRecord } from '../../../rules/values.ts';
import { CHUNK_ROWS } from './chunkedApply.ts';
import type { ApplyReport } from './pullApplier.ts';
import { type CollectionDelta, deltaOf, ENTITY_SPECS } from './pullMap.ts';
import { addCounts, type Counts, emptyCounts } from './serverRows.ts';

/** Each part has at most `most` rows. The order of the collections stays, and upserts come before deletes. */
export function partsOf(changes: JsonRecord, most = CHUNK_ROWS): JsonRecord[] {
  const parts: Record<string, CollectionDelta>[] = [];
  let room = 0;
  const add = (name: string, list: keyof CollectionDelta, rows: readonly unknown[]) => {
    for (let from = 0; from < rows.length; ) {
      if (room === 0) {
        parts.push({});
        room = most;
      }
      const taken = rows.slice(from, from + room);
      const part = parts.at(-1)!;
      part[name] = { upsert: [], delete: [], ...part[name], [list]: taken };
      from += taken.length;
      room -= taken.length;
    }
  };
  for (const { name } of ENTITY_SPECS) {
    const delta = deltaOf(changes[name]);
    add(name, 'upsert', delta?.upsert ?? []);
    add(name, 'delete', delta?.delete ?? []);
  }
  return parts;
}

/** Adds up the reports of all parts, as if they had been written at once. */
export function joined(reports: readonly ApplyReport[]): ApplyReport | undefined {
  const last = reports.at(-1);
  if (!last || reports.length === 1) return last;
  const entities: Record<string, Counts> = {};
  for (const report of reports) {
    for (const [name, counts] of Object.entries(report.entities)) {
      entities[name] ??= emptyCounts();
      addCounts(entities[name], counts);
    }
  }
  return { ...last, entities };
}
