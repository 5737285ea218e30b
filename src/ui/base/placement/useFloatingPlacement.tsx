import { type CSSProperties, type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { standingOn } from './browser/obstacles.ts';
import { watchPageChanges } from './browser/pageChanges.ts';
import { type Anchor, COMPACT_SIZE, choosePlacement, PLACE_MARGIN, type Place, type Size, UNDER_TOP } from './floatingPlace.ts';

export interface FloatingPlacement {
  readonly ref: RefObject<HTMLDivElement | null>;
  readonly style: CSSProperties;
  /** True for the small form, which has no room for text. */
  readonly compact: boolean;
  readonly place: Place;
}

export function anchorStyle(anchor: Anchor, underTop = UNDER_TOP): CSSProperties {
  const [vertical, horizontal] = anchor.split('-');
  const [isMiddle, isCenter] = [vertical === 'middle', horizontal === 'center'];
  return {
    position: 'fixed',
    ...(vertical === 'under' && { top: underTop }),
    ...(vertical === 'top' && { top: PLACE_MARGIN }),
    ...(vertical === 'bottom' && { bottom: PLACE_MARGIN }),
    ...(isMiddle && { top: '50%' }),
    ...(horizontal === 'start' && { insetInlineStart: PLACE_MARGIN }),
    ...(horizontal === 'end' && { insetInlineEnd: PLACE_MARGIN }),
    ...(isCenter && { left: '50%' }),
    ...((isMiddle || isCenter) && { transform: `translate(${isCenter ? '-50%' : 0}, ${isMiddle ? '-50%' : 0})` }),
  };
}

const styleOf = ({ anchor, top, spot }: Place): CSSProperties =>
  spot ? { position: 'fixed', ...spot } : anchorStyle(anchor, top);

const isSame = (one: Place, other: Place) =>
  one.anchor === other.anchor &&
  one.compact === other.compact &&
  one.free === other.free &&
  one.top === other.top &&
  one.spot?.left === other.spot?.left &&
  one.spot?.top === other.spot?.top;

/**
 * Keeps a floating part off everything that is used on the page. A new `contentKey` says that its text has changed and has to be measured
 * again. `anchors` are in order of preference and must be the same array at each render.
 */
export function useFloatingPlacement(anchors: readonly Anchor[], active: boolean, contentKey: string): FloatingPlacement {
  const ref = useRef<HTMLDivElement>(null);
  const fullSize = useRef<Size | null>(null); // null until the full form was measured with this text
  const compactSize = useRef<Size>(COMPACT_SIZE);
  const [place, setPlace] = useState<Place>({ anchor: anchors[0] ?? 'top-center', compact: false, free: true, top: UNDER_TOP });
  const shown = useRef(place);
  shown.current = place;

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new text has to be measured again
  useLayoutEffect(() => {
    fullSize.current = null;
    setPlace(({ spot: _, ...current }) => (current.compact ? { ...current, compact: false } : current));
  }, [contentKey]);

  useEffect(() => {
    if (!active) return;
    return watchPageChanges(() => {
      const element = ref.current;
      if (!element) return;
      const { width, height } = element.getBoundingClientRect();
      if (width > 0 && height > 0) (shown.current.compact ? compactSize : fullSize).current = { w: width, h: height };
      const viewport = { w: innerWidth, h: innerHeight };
      const rtl = element.closest('[dir]')?.getAttribute('dir') === 'rtl';
      const around = { viewport, rtl, ...standingOn(document.body, element) };
      const next = choosePlacement(anchors, fullSize.current ?? { w: 300, h: 40 }, around, compactSize.current);
      if (!isSame(next, shown.current)) setPlace(next);
    });
  }, [active, anchors]);

  return { ref, style: styleOf(place), compact: place.compact, place };
}
