// Finds the places on the page that a floating notice must not cover: first controls and important figures, then all other text. Text can
// only be measured piece by piece, so the page is walked once, skipping hidden parts and the inside of parts that count as a whole;
// otherwise a long bill would have to be laid out for it.

import { overlapArea, type Rect, type Standing } from '../floatingPlace.ts';

/**
 * Elements that can't be recognised by their tag are marked with `data-uncovered`: "whole" for an element with all its content (important
 * figures, a field with its sign and hint, a preview, other floating parts), "line" for a line of a bill, "list" for the list that scrolls.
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
/** Elements that make room for others themselves, and everything dimmed under a dialog. */
const FREE = '[data-yields], [aria-hidden="true"]';
const LINE = '[data-uncovered="line"]';
const LIST = '[data-uncovered="list"]';

/** The visible part of an element. */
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
        // these may be covered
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
