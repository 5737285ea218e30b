// What a notice must not cover, by how much it matters: controls and the figures that a page is opened for, then every other word. Text can only
// be measured piece by piece, so the page is walked once, and never into what counts as a whole or is out of sight: a long bill would be
// laid out for it.

import { overlapArea, type Rect, type Standing } from '../floatingPlace.ts';

/**
 * What no tag gives away says it by `data-uncovered`: "whole" with all that is in it (figures that a page is opened for, a field with its sign
 * and its hint, a preview, others that float), a "line" of a bill, or the "list" that scrolls.
 */
const CONTROLS = [
  'button',
  'a[href]',
  'input',
  'select',
  'textarea',
  'label',
  '[role="button"]',
  '[role="tab"]',
  '[role="link"]',
  '[role="dialog"]',
  '[tabindex]:not([tabindex="-1"], [data-uncovered="list"])',
  '[data-uncovered="whole"]',
].join();
/** What makes room for all others itself, and what lies dimmed under a dialog. */
const FREE = '[data-yields], [aria-hidden="true"]';
const LINE = '[data-uncovered="line"]';
const LIST = '[data-uncovered="list"]';

/** The part of it that is seen. */
const within = (rect: Rect, seen: Rect): Rect => ({
  left: Math.max(rect.left, seen.left),
  top: Math.max(rect.top, seen.top),
  right: Math.min(rect.right, seen.right),
  bottom: Math.min(rect.bottom, seen.bottom),
});

export function standingOn(page: Element, self: Element): Standing {
  const standing = { controls: [] as Rect[], words: [] as Rect[], lists: [] as Rect[] };
  const range = document.createRange();

  function put(kind: keyof Standing, part: Pick<Element, 'getBoundingClientRect'>, seen: Rect): boolean {
    const rect = part.getBoundingClientRect();
    const isSeen = rect.width >= 2 && rect.height >= 2 && overlapArea(rect, seen) > 0;
    if (isSeen) standing[kind].push(within(rect, seen));
    return isSeen;
  }

  function walk(parent: Element, seen: Rect): void {
    for (const part of parent.childNodes) {
      if (part instanceof Text) {
        if (part.data.trim() === '') continue;
        range.selectNodeContents(part);
        put('words', range, seen);
      } else if (part instanceof SVGElement) {
        for (const text of part.querySelectorAll('text')) put('words', text, seen);
      } else if (!(part instanceof HTMLElement) || part === self || part.matches(FREE)) {
        // nothing that has to be kept free
      } else if (part.matches(CONTROLS)) {
        put('controls', part, seen);
      } else if (part.matches(LINE)) {
        put('words', part, seen);
      } else if (part.matches('tr')) {
        if (overlapArea(part.getBoundingClientRect(), seen) > 0) walk(part, seen);
      } else if (part.matches('td, th') && !part.querySelector('button, input')) {
        range.selectNodeContents(part);
        put('words', range, seen);
      } else if (getComputedStyle(part).overflowY === 'visible') {
        walk(part, seen);
      } else {
        if (part.matches(LIST)) put('lists', part, seen);
        walk(part, within(part.getBoundingClientRect(), seen));
      }
    }
  }

  walk(page, { left: 0, top: 0, right: innerWidth, bottom: innerHeight });
  return standing;
}
