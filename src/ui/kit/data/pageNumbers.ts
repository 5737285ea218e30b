const SHOWN = 5;

/** The pages that a pager offers: at most five, the current one in their middle where the list allows it. */
export function pageNumbers(page: number, pages: number): number[] {
  const first = Math.max(1, Math.min(page - Math.floor(SHOWN / 2), pages - SHOWN + 1));
  return Array.from({ length: Math.max(1, Math.min(SHOWN, pages)) }, (_, at) => first + at);
}
