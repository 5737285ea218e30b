// Keeps a long menu where the user has left it, though each screen renders it anew. Scroll events that the program itself causes are
// ignored.

import { type RefObject, useLayoutEffect, useRef } from 'react';
import { type KeptOffset, revealScrollTop } from './listScroll.ts';

/** `current` identifies the row with `aria-current`; when it changes, the new row is scrolled into view. */
export function useKeptScroll(kept: KeptOffset | undefined, current: string | null): RefObject<HTMLElement | null> {
  const box = useRef<HTMLElement | null>(null);
  const offset = useRef<number | null>(null); // null until the first render
  const userScrolled = useRef(false);
  const ownScroll = useRef(false);
  const shown = useRef<string | null>(null); // the row that was last scrolled into view

  const scrollTo = (list: HTMLElement, to: number) => {
    if (Math.abs(list.scrollTop - to) <= 1) return;
    ownScroll.current = true;
    list.scrollTop = to;
    requestAnimationFrame(() => {
      ownScroll.current = false;
    });
  };

  useLayoutEffect(() => {
    const list = box.current;
    if (!list) return;
    offset.current ??= kept?.read() ?? 0;
    if (!userScrolled.current) scrollTo(list, offset.current);
    if (shown.current === current) return;
    shown.current = current;
    const row = list.querySelector('[aria-current]')?.getBoundingClientRect();
    if (!row) return;
    const top = row.top - list.getBoundingClientRect().top + list.scrollTop;
    const to = revealScrollTop(list.scrollTop, list.clientHeight, { top, bottom: top + row.height });
    if (to === null) return;
    offset.current = to;
    kept?.save(to);
    scrollTo(list, to);
  });

  useLayoutEffect(() => {
    const list = box.current;
    if (!list) return;
    const hear = () => {
      if (ownScroll.current) return;
      userScrolled.current = true;
      offset.current = list.scrollTop;
      kept?.save(list.scrollTop);
    };
    list.addEventListener('scroll', hear, { passive: true });
    return () => list.removeEventListener('scroll', hear);
  }, [kept]);

  return box;
}
