/** 12,34,567 for lakhs, 1,234,567 for thousands. */
export type DigitGroups = 'lakhs' | 'thousands';

const HIGHER = { lakhs: 2, thousands: 3 } as const;
const LAST = 3;

/** The digits of a whole number, as they stand between its commas. */
export function digitGroupsOf(digits: string, kind: DigitGroups): string[] {
  if (digits.length <= LAST) return [digits];
  const size = HIGHER[kind];
  const higher = digits.slice(0, -LAST);
  const groups = [higher.slice(0, higher.length % size || size)];
  for (let at = groups[0]!.length; at < higher.length; at += size) groups.push(higher.slice(at, at + size));
  return [...groups, digits.slice(-LAST)];
}
