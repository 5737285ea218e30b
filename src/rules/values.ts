// Records are read once, where they come in: `readBill(record)` returns a bill, `billIn(answer)` finds one in an answer, and all
// other code uses the bill and not its record. This file holds the small functions that these readers share, for texts, ids,
// numbers and the server's UTC dates. Bodies come from pages and stored records from several versions, so nothing here throws on
// unexpected input.

import type { JsonOf } from '../contracts/records.ts';

const UUID = /^[0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12}$/i;

export type JsonRecord = Record<string, unknown>;

export function isRecord(value: unknown): value is JsonRecord {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

/** The value when it is a record, else an empty record. */
export const recordOf = (value: unknown): JsonRecord => (isRecord(value) ? value : {});

/** The records in a list; empty when the value is not a list. */
export function recordsOf(value: unknown): JsonRecord[] {
  return Array.isArray(value) ? value.filter(isRecord) : [];
}

/** The trimmed text; null when the value is not a text or is blank. */
export function text(value: unknown): string | null {
  if (typeof value !== 'string') return null;
  const trimmed = value.trim();
  return trimmed === '' ? null : trimmed;
}

/** A text or number as text; empty when missing or an object. */
export const textOf = (value: unknown): string => (typeof value === 'object' ? '' : String(value ?? ''));

/** Like `textOf`, without surrounding blanks. */
export const trimmedTextOf = (value: unknown): string => textOf(value).trim();

/** Null instead of an empty text: an invoice without a number has none, not an empty one. */
export const trimmedTextOrNull = (value: unknown): string | null => trimmedTextOf(value) || null;

/** The first of these fields that isn't empty, else "": servers of different years name the same field differently. */
export const firstTextIn = (record: JsonRecord, ...names: readonly string[]): string =>
  names.map((name) => trimmedTextOf(record[name])).find((written) => written !== '') ?? '';

/** The digits of a phone number or a country code. */
export const digitsOf = (value: unknown): string => textOf(value).replace(/\D/g, '');

export function isUuid(value: unknown): value is string {
  return typeof value === 'string' && UUID.test(value.trim());
}

/** Returns records and lists unchanged and reads anything else as JSON; null when unreadable. */
export function parse(json: unknown): unknown {
  if (typeof json === 'object' && json !== null) return json;
  try {
    return JSON.parse(String(json));
  } catch {
    return null;
  }
}

/** Like `parse`, but returns an empty record when the result is no record. */
export function parseRecord<R>(json: JsonOf<R> | undefined): R;
export function parseRecord(json: unknown): JsonRecord;
export function parseRecord(json: unknown): JsonRecord {
  return recordOf(parse(json));
}

/** Null when missing or not a number: an unknown amount is not 0. */
export function numberOrNull(value: unknown): number | null {
  const number = value == null || value === '' ? Number.NaN : Number(value);
  return Number.isFinite(number) ? number : null;
}

/** Like `numberOrNull`, with `whenMissing` in place of null. */
export const numberOf = (value: unknown, whenMissing = 0): number => numberOrNull(value) ?? whenMissing;

/** Null unless the value is true or false. */
export const flagOrNull = (value: unknown): boolean | null => (typeof value === 'boolean' ? value : null);

/** A record counts as switched on unless it says that it is off. */
export const isOff = (flag: unknown): boolean => flag === false || flag === 0;

/** A whole number other than 0 (negative = a local alias), else null. */
export function idParam(value: unknown): number | null {
  const number = Number(value);
  return Number.isInteger(number) && number !== 0 ? number : null;
}

/** "YYYY-MM-DD HH:mm:ss" in UTC, the form in which records are stamped. */
export function utcStamp(ms: number): string {
  return new Date(ms).toISOString().slice(0, 19).replace('T', ' ');
}

const ISO_DATE = /^\d{4}-\d{2}-\d{2}(T\d{2}:\d{2}(:\d{2}(\.\d+)?)?(Z|[+-]\d{2}:?\d{2})?)?$/i;

/** Epoch ms of a stored UTC date text, never read in the computer's own zone; 0 when blank or unreadable. */
export function utcMsOf(value: unknown): number {
  const iso = String(value ?? '')
    .trim()
    .replace(' ', 'T');
  const parts = ISO_DATE.exec(iso);
  if (!parts) return 0; // Date.parse would read a date even in "Table 4", in the computer's own zone
  const [, time, , , zone] = parts;
  const ms = Date.parse(time && !zone ? `${iso}Z` : iso);
  return Number.isFinite(ms) ? ms : 0;
}
