// What one screen hands the next is acted on once, though the next one draws itself many times.

/** True the first time it is given a record. */
export function createFirstSightGuard(): (record: unknown) => boolean {
  const seen = new WeakSet<object>();
  return (record) => {
    if (typeof record !== 'object' || record === null || seen.has(record)) return false;
    seen.add(record);
    return true;
  };
}
