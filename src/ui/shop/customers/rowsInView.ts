// Ten thousand rows are too many to draw, and a list cut off somewhere hides the customer who is looked for. So only the rows in view and a
// few around them are drawn; empty room stands for the others.

export const ROW_HEIGHT = 56; // px, as the sheet has it

const STEP = 5; // rows: a turned wheel meets no gap, and most of its way draws nothing anew

export interface Place {
  /** In pixels, as the next. */
  readonly scrolled: number;
  readonly height: number;
}

/** `to` is the first row after them. */
export function rowsInView({ scrolled, height }: Place, rows: number): { readonly from: number; readonly to: number } {
  const first = Math.floor(Math.max(0, scrolled) / ROW_HEIGHT / STEP) * STEP;
  const to = Math.min(rows, first + Math.ceil(height / ROW_HEIGHT) + 2 * STEP);
  return { from: Math.min(Math.max(0, first - STEP), to), to };
}

/** The shortest way to where the row is seen whole. */
export function scrollToSee(row: number, scrolled: number, height: number): number {
  const top = row * ROW_HEIGHT;
  return Math.min(top, Math.max(scrolled, top + ROW_HEIGHT - height));
}
