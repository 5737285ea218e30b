// Lets a screen act only once on what the previous screen handed over, however often it is drawn.

/** True the first time it is given a record. */
export function createFirstSightGuard(): (record: unknown) => boolean {
  const seen = new WeakSet<object>();
  return (record) => {
    if (typeof record !== 'object' || record === null || seen.has(record)) return false;
    seen.add(record);
    return true;
  };
}
