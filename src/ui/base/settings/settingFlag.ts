/** A setting that is a switch, as every screen reads it. */
export function settingFlag(value: unknown, fallback = false): boolean {
  const word = String(value ?? '')
    .trim()
    .toLowerCase();
  return word === '' ? fallback : word === '1' || word === 'true';
}
