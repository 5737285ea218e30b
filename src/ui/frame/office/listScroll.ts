/** Where a list stood when it was last seen. */
export interface KeptOffset {
  readonly read: () => number;
  readonly save: (offset: number) => void;
}

export interface Span {
  readonly top: number;
  readonly bottom: number;
}

/** Where a list has to stand so that the row is seen; null when it stays, because some of the row is in sight already. */
export function revealScrollTop(offset: number, viewHeight: number, row: Span): number | null {
  if (viewHeight <= 0 || (row.bottom > offset && row.top < offset + viewHeight)) return null;
  return Math.max(row.bottom <= offset ? row.top : row.bottom - viewHeight, 0);
}
