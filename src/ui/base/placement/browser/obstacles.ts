// What must stay visible: everything that can be pressed or typed in, the page's heading, the facts and the sums of a bill, key
// figures, what the shop shows its customers. All of it is known by what it is, so nothing has to be measured but these.

import type { Rect } from '../floatingPlace.ts';

const INTERACTIVE_SELECTOR = [
  'button',
  'a[href]',
  'input',
  'select',
  'textarea',
  'label',
  '[role="button"]',
  '[role="tab"]',
  '[role="link"]',
  '[tabindex]:not([tabindex="-1"], .sheet-table > .body)',
  'tr.opens',
  'h1:not(:has(> span))',
  'h1 > span', // the words of a heading that fills its bar
  '.readout',
  '.kpis', // the figures that a page is opened for, and the words without which a chart says nothing
  '.legend',
  '.facts-kv',
  '.tv-box', // looked at while it is being set, as the next
  '.poster',
].join();
const OVERLAY_SELECTOR = '.offline-banner, .update-banner, .net-card, [role="dialog"]';
/** It makes room for all others itself. */
const YIELDING = '[data-yields]';
const ROWS = '.cart-item, .sheet-table > .body';

/** Null for what is hidden or scrolled away. */
function visibleRect(element: Pick<Element, 'getBoundingClientRect'>): Rect | null {
  const { left, top, right, bottom, width, height } = element.getBoundingClientRect();
  const isInside = right > 0 && bottom > 0 && left < innerWidth && top < innerHeight;
  return width >= 2 && height >= 2 && isInside ? { left, top, right, bottom } : null;
}

const rectsOf = (selector: string, isMeant: (element: Element) => boolean): readonly Rect[] =>
  [...document.querySelectorAll(selector)]
    .filter(isMeant)
    .map(visibleRect)
    .filter((rect) => rect !== null);

/** Others that float count as a whole, not by the keys in them. */
export const collectObstacles = (self: Element): readonly Rect[] =>
  rectsOf(`${INTERACTIVE_SELECTOR}, ${OVERLAY_SELECTOR}`, (element) => {
    const floating = element.closest(OVERLAY_SELECTOR);
    const isOther = !self.contains(element) && element.closest(YIELDING) === null;
    return isOther && (floating === null || floating === element);
  });

/** Rows as a whole, and every text elsewhere. */
export function writtenFor(self: Element): readonly Rect[] {
  const rects = [...rectsOf(ROWS, (element) => !self.contains(element))];
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  const range = document.createRange();
  while (texts.nextNode()) {
    const { parentElement } = texts.currentNode;
    if (
      !parentElement ||
      texts.currentNode.nodeValue?.trim() === '' ||
      parentElement.closest(`${OVERLAY_SELECTOR}, ${YIELDING}, ${ROWS}`)
    )
      continue;
    range.selectNodeContents(texts.currentNode);
    const rect = visibleRect(range);
    if (rect) rects.push(rect);
  }
  return rects;
}
