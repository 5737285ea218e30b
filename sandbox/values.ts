// Reading what came over the wire. Bodies may hold anything; every value that a rule looks at passes through
// here once and is typed from there on. What no rule looks at is kept as it was sent.

/** Trimmed text; a number counts as its digits; anything else is empty. */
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
