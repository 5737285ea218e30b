/** Stores the scroll position of a list. */
export interface KeptOffset {
  readonly read: () => number;
  readonly save: (offset: number) => void;
}

export interface Span {
  readonly top: number;
  readonly bottom: number;
}

/** The scroll position that makes the row visible; null when a part of the row is visible already, so that the list can stay. */
export function revealScrollTop(offset: number, viewHeight: number, row: Span): number | null {
  if (viewHeight <= 0 || (row.bottom > offset && row.top < offset + viewHeight)) return null;
  return Math.max(row.bottom <= offset ? row.top : row.bottom - viewHeight, 0);
}
