// The upload strip, the update banner and the notice of new orders float over every screen. This file chooses where they cover nothing that
// a cashier uses or reads: the first free one of their anchors, or else a small form that goes wherever there is room. Only on a full page
// does it cover text, and controls only as a last resort.

export interface Size {
  readonly w: number;
  readonly h: number;
}

/** In pixels, relative to the window. */
export interface Rect {
  readonly left: number;
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
}

/** "under" lies below whatever stands at the top, "start" is the right side of an Arabic page. */
export type Anchor = `${'under' | 'top' | 'middle' | 'bottom'}-${'start' | 'center' | 'end'}`;

export interface Place {
  readonly anchor: Anchor;
  readonly compact: boolean;
  /** True when it covers nothing. */
  readonly free: boolean;
  /** The distance from the top, used by "under" anchors. */
  readonly top: number;
  /** Where the small form has found room when none of its anchors was free; always measured from the left, in any language. */
  readonly spot?: { readonly left: number; readonly top: number };
}

/** The parts of the page that are used and read. */
export interface Standing {
  readonly controls: readonly Rect[];
  readonly words: readonly Rect[];
  /** Tables count separately: the small form may stand between their columns. */
  readonly lists: readonly Rect[];
}

export interface Surroundings extends Standing {
  readonly viewport: Size;
  readonly rtl: boolean;
}

export const STRIP_ANCHORS: readonly Anchor[] = Object.freeze([
  'top-center',
  'top-end',
  'top-start',
  'bottom-center',
  'bottom-start',
  'middle-end',
  'middle-start',
  'bottom-end',
]);
export const BANNER_ANCHORS: readonly Anchor[] = Object.freeze(['under-end', 'top-end', 'middle-end', 'bottom-end']);

export const UNDER_TOP = 104; // below the bar of the back office and its heading
export const COMPACT_SIZE: Size = Object.freeze({ w: 40, h: 40 });
export const PLACE_MARGIN = 8;
const OBSTACLE_PAD = 4;

const padded = ({ left, top, right, bottom }: Rect): Rect => ({
  left: left - OBSTACLE_PAD,
  top: top - OBSTACLE_PAD,
  right: right + OBSTACLE_PAD,
  bottom: bottom + OBSTACLE_PAD,
});

export function anchorRect(anchor: Anchor, { w, h }: Size, viewport: Size, rtl: boolean, underTop = UNDER_TOP): Rect {
  const [vertical, horizontal] = anchor.split('-');
  const atLeft = (horizontal === 'start') !== rtl;
  const left = horizontal === 'center' ? Math.round((viewport.w - w) / 2) : atLeft ? PLACE_MARGIN : viewport.w - PLACE_MARGIN - w;
  const tops: Readonly<Record<string, number>> = {
    under: underTop,
    top: PLACE_MARGIN,
    middle: Math.round((viewport.h - h) / 2),
    bottom: viewport.h - PLACE_MARGIN - h,
  };
  const top = tops[vertical ?? ''] ?? underTop;
  return { left, top, right: left + w, bottom: top + h };
}

export function overlapArea(one: Rect, other: Rect): number {
  const width = Math.min(one.right, other.right) - Math.max(one.left, other.left);
  const height = Math.min(one.bottom, other.bottom) - Math.max(one.top, other.top);
  return width > 0 && height > 0 ? width * height : 0;
}

/** The heights at which an "under" anchor may begin: below each obstacle in its column that leaves enough room. */
function underTops(anchor: Anchor, size: Size, viewport: Size, obstacles: readonly Rect[], rtl: boolean): readonly number[] {
  const first = anchorRect(anchor, size, viewport, rtl);
  const below = obstacles
    .filter(({ left, right }) => left < first.right && right > first.left)
    .map(({ bottom }) => Math.ceil(bottom) + PLACE_MARGIN - OBSTACLE_PAD)
    .filter((top) => top > UNDER_TOP && top + size.h <= viewport.h - PLACE_MARGIN);
  return [...new Set([UNDER_TOP, ...below])].sort((one, other) => one - other);
}

type Found = Omit<Place, 'compact' | 'spot'> & { readonly area: number };

/** Words may be covered where nothing else is left, controls hardly ever. */
const CONTROL_WEIGHT = 1e6;

function bestAnchor(anchors: readonly Anchor[], size: Size, { viewport, rtl, ...standing }: Surroundings): Found {
  const controls = standing.controls.map(padded);
  const words = [...standing.words, ...standing.lists].map(padded);
  let best: Found | null = null;
  for (const anchor of anchors) {
    const tops = anchor.startsWith('under') ? underTops(anchor, size, viewport, [...controls, ...words], rtl) : [UNDER_TOP];
    for (const top of tops) {
      const rect = anchorRect(anchor, size, viewport, rtl, top);
      const covered = (rects: readonly Rect[]) => rects.reduce((sum, one) => sum + overlapArea(rect, one), 0);
      const area = covered(controls) * CONTROL_WEIGHT + covered(words);
      if (area === 0) return { anchor, free: true, top, area };
      if (best === null || area < best.area) best = { anchor, free: false, top, area };
    }
  }
  return best ?? { anchor: 'top-center', free: false, top: UNDER_TOP, area: Infinity };
}

const ROW_STEP = 4;

/** The free place nearest to the wished one. */
function nearestRoom({ w, h }: Size, wish: Rect, viewport: Size, obstacles: readonly Rect[]): Place['spot'] {
  const wide = obstacles.map(padded);
  const last = { left: viewport.w - PLACE_MARGIN - w, top: viewport.h - PLACE_MARGIN - h };
  let nearest: Place['spot'];
  let least = Infinity;
  for (let top = PLACE_MARGIN; top <= last.top; top += ROW_STEP) {
    const beside = wide.filter((one) => one.top < top + h && one.bottom > top);
    for (const left of [wish.left, ...beside.flatMap((one) => [Math.floor(one.left) - w, Math.ceil(one.right)])]) {
      const distance = Math.hypot(left - wish.left, top - wish.top);
      if (distance >= least || left < PLACE_MARGIN || left > last.left) continue;
      if (beside.some((one) => one.left < left + w && one.right > left)) continue;
      nearest = { left, top };
      least = distance;
    }
  }
  return nearest;
}

/** The whole form where it covers neither controls nor words; else a small one. */
export function choosePlacement(
  anchors: readonly Anchor[],
  fullSize: Size,
  around: Surroundings,
  compactSize: Size = COMPACT_SIZE,
): Place {
  const { viewport, rtl, controls, words } = around;
  const placeOf = ({ anchor, free, top }: Found, compact: boolean): Place => ({ anchor, compact, free, top });
  const full = bestAnchor(anchors, fullSize, around);
  if (full.free) return placeOf(full, false);
  const compact = bestAnchor(anchors, compactSize, { ...around, lists: [] });
  if (compact.free) return placeOf(compact, true);
  const wish = anchorRect(anchors[0] ?? 'top-center', compactSize, viewport, rtl);
  const spot = nearestRoom(compactSize, wish, viewport, [...controls, ...words]);
  if (spot) return { ...placeOf(compact, true), free: true, spot };
  return compact.area <= full.area ? placeOf(compact, true) : placeOf(full, false);
}
