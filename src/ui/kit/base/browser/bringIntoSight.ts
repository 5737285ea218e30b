const GLIDE = 16; // pixels

/**
 * Scrolls most of the way at once, because a cashier looks for what he has just scanned, and glides the last bit, so that the eye can
 * follow. `scrollIntoView` would also scroll the page towards a list that is hidden beside a narrow window. `covered`: the pixels at the
 * top that a fixed head hides. Returns false when the line was visible already.
 */
export function bringIntoSight(list: Element | null, line: Element | null | undefined, covered = 0): boolean {
  if (!list || !line) return false;
  const [seen, own] = [list.getBoundingClientRect(), line.getBoundingClientRect()];
  const way = Math.min(0, own.top - seen.top - covered) || Math.max(0, own.bottom - seen.bottom);
  if (way === 0) return false;
  const glide = Math.sign(way) * Math.min(Math.abs(way), GLIDE);
  if (way !== glide) list.scrollBy({ top: way - glide, behavior: 'instant' }); // even a scroll by 0 would stop a running glide
  list.scrollBy({ top: glide });
  return true;
}
