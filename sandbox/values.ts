// Reads values from request bodies, which may contain anything. Every value that a rule uses is read through these functions once
// and has a type from then on. All other values are stored as they were sent.

/** Trimmed text; a number becomes its digits, and anything else an empty text. */
export function textOf(value: unknown): string {
  if (typeof value === 'string') return value.trim();
  return typeof value === 'number' && Number.isFinite(value) ? String(value) : '';
}

export function textOrNull(value: unknown): string | null {
  return textOf(value) || null;
}

export function numberOf(value: unknown): number {
  const number = typeof value === 'string' && value.trim() !== '' ? Number(value) : value;
  return typeof number === 'number' && Number.isFinite(number) ? number : 0;
}

/** A server id: a whole number above 0, also as text; 0 when there is none. */
export function idOf(value: unknown): number {
  const id = numberOf(value);
  return Number.isSafeInteger(id) && id > 0 ? id : 0;
}

export function flagOf(value: unknown): boolean {
  return value === true || numberOf(value) === 1 || value === 'true';
}

export function sum(values: Iterable<number>): number {
  let total = 0;
  for (const value of values) total += value;
  return total;
}
