// The JSON text of a value that is sent between page and program. Plain JSON would silently turn a map into an empty record and a
// date into a text; this refuses every value that would not arrive unchanged.

/**
 * Returns undefined for undefined; throws "not-serialisable". Also runs inside the page as source text, so it can't use anything
 * outside the function.
 */
export function plainJson(value: unknown): string | undefined {
  const refuse = () => Object.assign(new Error('not-serialisable'), { code: 'not-serialisable' });
  const open = new Set<object>(); // the records and lists around the current value, to find circles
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
      // Records from another frame have a different `Object`, so the prototype is not compared with ours.
      if (kind !== null && Object.getPrototypeOf(kind) !== null) throw refuse();
      for (const item of Object.values(v)) if (item !== undefined) check(item);
    }
    open.delete(v);
  };
  if (value === undefined) return undefined;
  check(value);
  return JSON.stringify(value);
}
