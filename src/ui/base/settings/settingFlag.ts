/** Reads a setting that is on or off, in the same way for every screen. */
export function settingFlag(value: unknown, fallback = false): boolean {
  const word = String(value ?? '')
    .trim()
    .toLowerCase();
  return word === '' ? fallback : word === '1' || word === 'true';
}
