const GLIDE = 16; // pixels

/**
 * Most of the way at once, since a cashier looks for what he has just scanned; the rest glides, so that the eye sees where it came from. Not
 * scrollIntoView: it would move the page too, where the list waits beside the window. `covered`: pixels at the top that a fixed head hides. False: it was in sight.
 */
export function bringIntoSight(list: Element | null, line: Element | null | undefined, covered = 0): boolean {
  if (!list || !line) return false;
  const [seen, own] = [list.getBoundingClientRect(), line.getBoundingClientRect()];
  const way = Math.min(0, own.top - seen.top - covered) || Math.max(0, own.bottom - seen.bottom);
  if (way === 0) return false;
  const glide = Math.sign(way) * Math.min(Math.abs(way), GLIDE);
  if (way !== glide) list.scrollBy({ top: way - glide, behavior: 'instant' }); // even one by nothing would end a glide that is on its way
  list.scrollBy({ top: glide });
  return true;
}
