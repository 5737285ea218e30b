// Finds parts of a page that nobody can read or press: headings, amounts and buttons that are cut off or covered. All of it is
// measured inside the page, in a few milliseconds.

import type { Page } from 'playwright-core';

export interface Allowed {
  /** The part that is cut off or covered. */
  readonly part: string;
  /** The element that cuts it off or covers it. */
  readonly by: string;
}

const KEYS = 'button, a[href], input, select, textarea, [role=button], [role=tab], [role=link]';
const READ = 'h1, h2, h3, th, .money, .fig';
const NOTICES = '.offline-banner[style], .update-banner, .floatingOrders';

const LOOK = `
  const range = document.createRange();
  const within = (one, other) => ({
    left: Math.max(one.left, other.left),
    top: Math.max(one.top, other.top),
    right: Math.min(one.right, other.right),
    bottom: Math.min(one.bottom, other.bottom),
  });
  const around = (one, other) => ({
    left: Math.min(one.left, other.left),
    top: Math.min(one.top, other.top),
    right: Math.max(one.right, other.right),
    bottom: Math.max(one.bottom, other.bottom),
  });
  const isSeen = ({ left, top, right, bottom }) => right - left > 2 && bottom - top > 2;
  const isOut = (rect, edge) => rect.left < edge.left - 2 || rect.right > edge.right + 2;
  let known = new Map(); // of this look: most parts lie in the same boxes
  const looksOf = (box) => {
    if (!known.has(box)) {
      const { overflowX, overflowY, position } = getComputedStyle(box);
      known.set(box, { overflowX, overflowY, position, edge: box.getBoundingClientRect() });
    }
    return known.get(box);
  };
  const upFrom = function* (part) {
    for (let box = part; box && box !== document.documentElement; box = box.parentElement) yield [box, looksOf(box)];
  };
  /** Rows move on below it. */
  const sticks = (part) => [...upFrom(part)].some(([, { position }]) => position === 'sticky');
  const wordsOf = (part) => {
    if (part.matches('input, select, textarea') || part.textContent.trim() === '') return part.getBoundingClientRect();
    const texts = document.createTreeWalker(part, NodeFilter.SHOW_TEXT);
    const [first, ...others] = (function* () {
      while (texts.nextNode()) {
        range.selectNodeContents(texts.currentNode);
        const rect = range.getBoundingClientRect();
        if (rect.width > 0 && texts.currentNode.parentElement.checkVisibility({ visibilityProperty: true })) yield rect;
      }
    })();
    return others.reduce(around, first ?? part.getBoundingClientRect());
  };

  /** What hides it, and nothing when all of it is there or can be scrolled to. */
  function hiderOf(part, notices) {
    const words = wordsOf(part);
    let seen = { left: 0, top: 0, right: innerWidth, bottom: innerHeight };
    const cut = [part, ...part.querySelectorAll('*')].find(
      (box) => box.scrollWidth > box.clientWidth + 1 && !box.matches('input, textarea') && /hidden|clip/.test(getComputedStyle(box).overflowX),
    );
    if (cut) return cut;
    if (part.matches('button, a, th') && isOut(words, part.getBoundingClientRect())) return part; // it runs over its frame
    let scrolls = false;
    for (const [box, { overflowX, overflowY, edge }] of upFrom(part)) {
      if (overflowX === 'visible') continue;
      if (isOut(words, edge)) return box;
      const middle = (words.top + words.bottom) / 2;
      if (/auto|scroll/.test(overflowY)) scrolls = true;
      if (!scrolls && (middle < edge.top || middle > edge.bottom)) return box;
      seen = within(seen, edge);
    }
    if (isOut(words, { left: 0, right: innerWidth })) return document.documentElement;
    const area = within(part.matches(KEYS) ? part.getBoundingClientRect() : words, seen);
    if (!isSeen(area)) return;
    const notice = notices.find((one) => isSeen(within(area, one.getBoundingClientRect())));
    if (notice) return notice;
    const above = document.elementFromPoint((area.left + area.right) / 2, (area.top + area.bottom) / 2);
    const isItself = !above || part.contains(above) || above.contains(part) || part.closest('label')?.contains(above);
    return isItself || sticks(above) ? undefined : above;
  }

  const told = (part) => part.localName + [...part.classList].map((name) => '.' + name).join('');
  const pathOf = (part) => [part.parentElement?.parentElement, part.parentElement, part].filter(Boolean).map(told).join(' ');
  const hiddenNow = (allowed) => {
    const notices = [...document.querySelectorAll(NOTICES)];
    const found = new Set();
    known = new Map();
    for (const part of document.querySelectorAll(KEYS + ', ' + READ)) {
      if (part.closest(NOTICES + ', [aria-hidden=true]') || !part.checkVisibility({ visibilityProperty: true }) || !isSeen(part.getBoundingClientRect())) continue;
      const by = hiderOf(part, notices);
      if (!by || allowed.some((one) => part.matches(one.part) && by.matches(one.by))) continue;
      found.add(pathOf(part) + ' «' + part.textContent.trim().slice(0, 30) + '» by ' + pathOf(by));
    }
    return [...found];
  };
  /** What makes room, or goes by itself, may be a moment late on a busy computer. */
  window.hiddenParts = async (allowed) => {
    const until = performance.now() + 6000;
    for (;;) {
      const found = hiddenNow(allowed);
      if (found.length === 0 || performance.now() > until) return found;
      await new Promise(requestAnimationFrame);
    }
  };`;

/**
 * Adds the function `hiddenParts(allowed)` to the page. It returns each hidden part with its text and the element that hides it.
 * Call it once after each load.
 */
export const watchHidden = (page: Page): Promise<void> =>
  page.evaluate(`{
    const [KEYS, READ, NOTICES] = ${JSON.stringify([KEYS, READ, NOTICES])};
    ${LOOK}
  }`);
