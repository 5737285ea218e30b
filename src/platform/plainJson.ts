// The text of a value that crosses between page and program. JSON alone would turn a map into an empty record and a date
// into a text without a word; here only what arrives as it was sent may cross.

/** undefined for undefined. Fails with "not-serialisable". Runs inside the page too, so it uses nothing from outside itself. */
export function plainJson(value: unknown): string | undefined {
  const refuse = () => Object.assign(new Error('not-serialisable'), { code: 'not-serialisable' });
  const open = new Set<object>(); // the records around the one that is looked at
  const check = (v: unknown): void => {
    if (v === null || typeof v === 'string' || typeof v === 'boolean') return;
    if (typeof v === 'number') {
      if (Number.isFinite(v)) return;
      throw refuse();
    }
    if (typeof v !== 'object' || open.has(v)) throw refuse();
    open.add(v);
    if (Array.isArray(v)) {
      for (const item of v) check(item);
    } else {
      const kind = Object.getPrototypeOf(v);
      // Records of another frame have another Object.
      if (kind !== null && Object.getPrototypeOf(kind) !== null) throw refuse();
      for (const item of Object.values(v)) if (item !== undefined) check(item);
    }
    open.delete(v);
  };
  if (value === undefined) return undefined;
  check(value);
  return JSON.stringify(value);
}
