// Ten thousand rows are too many to render, and a list that is cut off somewhere hides the customer whom somebody is looking for. So only the
// rows in view and a few around them are rendered, and empty space stands for the others.

export const ROW_HEIGHT = 56; // px, the same as in the style sheet

const STEP = 5; // rows; the rendered range moves in such steps and exceeds the view, so that scrolling shows no gap and rarely renders

export interface Place {
  /** In pixels, as is the next one. */
  readonly scrolled: number;
  readonly height: number;
}

/** `to` is the index after the last row. */
export function rowsInView({ scrolled, height }: Place, rows: number): { readonly from: number; readonly to: number } {
  const first = Math.floor(Math.max(0, scrolled) / ROW_HEIGHT / STEP) * STEP;
  const to = Math.min(rows, first + Math.ceil(height / ROW_HEIGHT) + 2 * STEP);
  return { from: Math.min(Math.max(0, first - STEP), to), to };
}

/** The smallest scroll that shows the whole row. */
export function scrollToSee(row: number, scrolled: number, height: number): number {
  const top = row * ROW_HEIGHT;
  return Math.min(top, Math.max(scrolled, top + ROW_HEIGHT - height));
}
