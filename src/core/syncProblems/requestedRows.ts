// Finds the rows that a request names. Their business is read from the database, never from the request, and one wrong row stops
// the whole action before it has changed anything.

import type { OutboxRow, OutboxStore } from '../../contracts/outbox.ts';
import { MAX_IDS } from '../../contracts/syncProblems.ts';

export const DiscardRefusal = Object.freeze({
  NO_SESSION: 'NO_SESSION',
  NO_ROWS: 'NO_ROWS',
  NOT_FOUND: 'NOT_FOUND',
  OTHER_BUSINESS: 'OTHER_BUSINESS',
  NOT_ALLOWED: 'NOT_ALLOWED',
  /** Only what the server refused for good may be discarded. */
  NOT_REFUSED: 'NOT_REFUSED',
  BAD_TOKEN: 'BAD_TOKEN',
  /** A row changed since its copy was made. */
  CHANGED: 'CHANGED',
});
export type DiscardRefusal = (typeof DiscardRefusal)[keyof typeof DiscardRefusal];

export const UseExistingRefusal = Object.freeze({ NOT_CUSTOMER: 'NOT_CUSTOMER', NO_MATCH: 'NO_MATCH' });
export type UseExistingRefusal = (typeof UseExistingRefusal)[keyof typeof UseExistingRefusal];

export type ProblemRefusal = DiscardRefusal | UseExistingRefusal;

export interface Refused {
  readonly ok: false;
  readonly code: ProblemRefusal;
}

export function refused(code: ProblemRefusal): Refused {
  return { ok: false, code };
}

function idOf(entry: unknown): number | null {
  const id = typeof entry === 'number' || typeof entry === 'string' ? Number(entry) : 0;
  return Number.isSafeInteger(id) && id > 0 ? id : null;
}

/** A missing list counts as an empty one; null when the list is malformed. */
export function normaliseIds(ids: unknown): number[] | null {
  if (ids == null) return [];
  if (!Array.isArray(ids) || ids.length > MAX_IDS) return null;
  const numbers = ids.map(idOf).filter((id) => id !== null);
  return numbers.length === ids.length ? [...new Set(numbers)] : null;
}

export function rowsOf(
  outbox: Pick<OutboxStore, 'getById'>,
  businessId: number,
  ids: readonly number[],
): { readonly ok: true; readonly rows: readonly OutboxRow[] } | Refused {
  const rows = ids.map((id) => outbox.getById(id)).filter((row) => row !== undefined);
  if (rows.length < ids.length) return refused(DiscardRefusal.NOT_FOUND);
  if (rows.some((row) => row.businessId !== businessId)) return refused(DiscardRefusal.OTHER_BUSINESS);
  return { ok: true, rows };
}
