// A record is read once, where it comes in: `readBill(record)` makes a bill of it, `billIn(answer)` finds one in what holds it, and whoever has
// a bill looks no more at the record. Here stand the small readings that they all share, of texts, ids, numbers and the server's UTC dates.
// Bodies come from pages and stored records from several versions, so nothing here throws on odd input.

import type { JsonOf } from '../contracts/records.ts';

const UUID = /^[0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12}$/i;

export type JsonRecord = Record<string, unknown>;

export function isRecord(value: unknown): value is JsonRecord {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

/** The record as it is; an empty one when it is none. */
export const recordOf = (value: unknown): JsonRecord => (isRecord(value) ? value : {});

/** The records of a list; none when it is no list. */
export function recordsOf(value: unknown): JsonRecord[] {
  return Array.isArray(value) ? value.filter(isRecord) : [];
}

/** The trimmed text, or null when it is none or blank. */
export function text(value: unknown): string | null {
  if (typeof value !== 'string') return null;
  const trimmed = value.trim();
  return trimmed === '' ? null : trimmed;
}

/** Texts and numbers as they are written; empty when it is neither. */
export const textOf = (value: unknown): string => (typeof value === 'object' ? '' : String(value ?? ''));

/** The same without blanks around it. */
export const trimmedTextOf = (value: unknown): string => textOf(value).trim();

/** Null when nothing is written: an invoice without a number has none, and not an empty one. */
export const trimmedTextOrNull = (value: unknown): string | null => trimmedTextOf(value) || null;

/** The first of these fields that says anything: servers of several years name the same thing differently. Empty when none does. */
export const firstTextIn = (record: JsonRecord, ...names: readonly string[]): string =>
  names.map((name) => trimmedTextOf(record[name])).find((written) => written !== '') ?? '';

/** Of a phone number or of its country's code. */
export const digitsOf = (value: unknown): string => textOf(value).replace(/\D/g, '');

export function isUuid(value: unknown): value is string {
  return typeof value === 'string' && UUID.test(value.trim());
}

/** A record or list as it is; anything else read as JSON; null when unreadable. */
export function parse(json: unknown): unknown {
  if (typeof json === 'object' && json !== null) return json;
  try {
    return JSON.parse(String(json));
  } catch {
    return null;
  }
}

/** `parse` for what must be a record; an empty one when it isn't. */
export function parseRecord<R>(json: JsonOf<R> | undefined): R;
export function parseRecord(json: unknown): JsonRecord;
export function parseRecord(json: unknown): JsonRecord {
  return recordOf(parse(json));
}

/** Null when it is missing or no number: an amount that nobody told is not 0. */
export function numberOrNull(value: unknown): number | null {
  const number = value == null || value === '' ? Number.NaN : Number(value);
  return Number.isFinite(number) ? number : null;
}

/** The same where something else counts then: `whenMissing`, or 0. */
export const numberOf = (value: unknown, whenMissing = 0): number => numberOrNull(value) ?? whenMissing;

/** Null when it says neither. */
export const flagOrNull = (value: unknown): boolean | null => (typeof value === 'boolean' ? value : null);

/** A record that doesn't say it is switched off is on. */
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
  if (!parts) return 0; // the platform finds a date in "Table 4" too, and in the computer's own zone
  const [, time, , , zone] = parts;
  const ms = Date.parse(time && !zone ? `${iso}Z` : iso);
  return Number.isFinite(ms) ? ms : 0;
}
