import { type RefObject, useLayoutEffect } from 'react';

const BLOCKS = '.notes-head, .app-card, .sheet, .row-of-links > *';
const STEP_MS = 70;
const MOST_STEPS = 6;

/** Fades in each block of a page when it is scrolled into view. Users who have asked for reduced motion see all blocks at once. */
export function useRevealOnScroll(content: RefObject<HTMLElement | null>): void {
  useLayoutEffect(() => {
    const page = content.current;
    const isStill = matchMedia('(prefers-reduced-motion: reduce)').matches;
    if (!page || isStill || !('IntersectionObserver' in window) || !('MutationObserver' in window)) return;

    const seen = new IntersectionObserver(
      (entries) => {
        for (const { target, isIntersecting } of entries) {
          if (!isIntersecting) continue;
          target.setAttribute('data-reveal', 'shown');
          seen.unobserve(target);
        }
      },
      { threshold: 0.01 },
    );
    const tag = () => {
      let steps = 0;
      for (const block of page.querySelectorAll<HTMLElement>(BLOCKS)) {
        if (block.dataset.reveal || block.parentElement?.closest('[data-reveal="waiting"]')) continue;
        block.dataset.reveal = 'waiting';
        block.style.setProperty('--reveal-after', `${Math.min(steps, MOST_STEPS) * STEP_MS}ms`);
        steps += 1;
        seen.observe(block);
      }
    };
    tag();
    const added = new MutationObserver(tag);
    added.observe(page, { childList: true, subtree: true });
    return () => {
      seen.disconnect();
      added.disconnect();
    };
  }, [content]);
}
