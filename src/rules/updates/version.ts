// Compares version texts. A text that is not a version compares as equal to anything, so that a wrong value from a server or a
// file never counts as newer or older.

export interface Version {
  readonly major: number;
  readonly minor: number;
  readonly patch: number;
  /** The parts of a pre-release ("beta", "1"); empty for a release. */
  readonly pre: readonly string[];
}

const VERSION = /^v?(\d{1,6})\.(\d{1,6})\.(\d{1,9})(?:-([A-Za-z0-9.-]{1,40}))?(?:\+[A-Za-z0-9.-]{1,40})?$/;

export function parseVersion(text: unknown): Version | null {
  const match = typeof text === 'string' ? VERSION.exec(text.trim()) : null;
  if (!match) return null;
  const [, major, minor, patch, pre] = match;
  return { major: Number(major), minor: Number(minor), patch: Number(patch), pre: pre?.split('.') ?? [] };
}

export function compareVersions(a: unknown, b: unknown): -1 | 0 | 1 {
  const left = parseVersion(a);
  const right = parseVersion(b);
  if (!left || !right) return 0;
  return (
    order(left.major, right.major) ||
    order(left.minor, right.minor) ||
    order(left.patch, right.patch) ||
    orderOfPre(left.pre, right.pre)
  );
}

export function isNewer(candidate: unknown, current: unknown): boolean {
  return compareVersions(candidate, current) === 1;
}

/** A release is newer than its pre-releases; among these the first part that differs decides, numbers before words. */
function orderOfPre(a: readonly string[], b: readonly string[]): -1 | 0 | 1 {
  if (a.length === 0 || b.length === 0) return order(b.length, a.length) && (a.length === 0 ? 1 : -1);
  for (let at = 0; at < Math.max(a.length, b.length); at += 1) {
    const difference = orderOfPart(a[at], b[at]);
    if (difference !== 0) return difference;
  }
  return 0;
}

function orderOfPart(a: string | undefined, b: string | undefined): -1 | 0 | 1 {
  if (a === undefined || b === undefined) return a === undefined ? -1 : 1;
  const isNumber = [a, b].map((part) => /^\d+$/.test(part));
  if (isNumber[0] && isNumber[1]) return order(Number(a), Number(b));
  if (isNumber[0] !== isNumber[1]) return isNumber[0] ? -1 : 1;
  return order(a, b);
}

function order<T extends number | string>(a: T, b: T): -1 | 0 | 1 {
  return a < b ? -1 : a > b ? 1 : 0;
}
