// The copy of the items that wait to upload, in the format of the sync-problems export: one document, even when the items belong
// to several businesses.

import type { SessionCore } from '../sessionCore.ts';

export interface UnsentDocument {
  /** Null when the items belong to several businesses; `businessIds` then lists them. */
  readonly businessId: number | null;
  readonly businessIds?: readonly number[];
  readonly count: number;
  readonly items: readonly unknown[];
  readonly [field: string]: unknown;
}

export interface UnsentCopy {
  readonly doc: UnsentDocument;
  readonly fileName: string;
  readonly count: number;
}

/** Builds the export of one business's sync problems. */
export interface ProblemsExport {
  docOf(core: SessionCore, businessId: number): UnsentDocument;
  fileNameOf(businessId: number | undefined, now: number, prefix: string): string;
}

const FILE_PREFIX = 'unsent-items';

export function copyUnsent(problems: ProblemsExport, core: SessionCore, businessIds: readonly number[], now: number): UnsentCopy {
  const docs = businessIds.map((businessId) => problems.docOf(core, businessId));
  const doc = docs.length === 1 ? docs[0]! : joined(docs, businessIds);
  return { doc, fileName: problems.fileNameOf(businessIds[0], now, FILE_PREFIX), count: doc.count };
}

function joined(docs: readonly UnsentDocument[], businessIds: readonly number[]): UnsentDocument {
  const items = docs.flatMap((doc) => doc.items);
  return { ...docs[0], businessId: null, businessIds, count: docs.reduce((sum, doc) => sum + doc.count, 0), items };
}
