// Sorts the rows of a table: the first click on a column head sorts by it, the second reverses the order, the third restores the old one.

export interface Sort<By extends string = string> {
  readonly by: By;
  readonly descending: boolean;
}

export function nextSort<By extends string>(sort: Sort<By> | null, by: By): Sort<By> | null {
  if (sort?.by !== by) return { by, descending: false };
  return sort.descending ? null : { by, descending: true };
}

/** Equal rows keep their order, whichever way they are sorted. */
export function sortedRows<Row>(rows: readonly Row[], of: (row: Row) => unknown, descending: boolean): readonly Row[] {
  const way = descending ? -1 : 1;
  return rows.toSorted((a, b) => way * compare(of(a) ?? '', of(b) ?? ''));
}

const isNumeric = (value: unknown) => typeof value === 'number' || typeof value === 'boolean';

function compare(a: unknown, b: unknown): number {
  if (isNumeric(a) && isNumeric(b)) return Number(a) - Number(b);
  const [first, second] = [String(a).toLowerCase(), String(b).toLowerCase()];
  return first < second ? -1 : first > second ? 1 : 0;
}
