import { afterAll, beforeAll, expect, test } from 'vitest';
import { type GalleryBrowser, openGallery } from '../../../test/support/openGallery.ts';

let gallery: GalleryBrowser;
beforeAll(async () => {
  gallery = await openGallery();
});
afterAll(() => gallery?.close());

const TURN_MS = 5_000;
const TURNS = 40; // ten rounds of the four products

/** The number of elements, and the parts of a design that reach beyond its screen. */
const LOOK = `(() => {
  const out = [...document.querySelectorAll('.tvs')].flatMap((screen) => {
    const edge = screen.getBoundingClientRect();
    return [...screen.querySelectorAll('.name, .price, .code, .head, .foot, .details > *')]
      .filter((part) => {
        const { left, right, top, bottom } = part.getBoundingClientRect();
        return left < edge.left - 1 || right > edge.right + 1 || top < edge.top - 1 || bottom > edge.bottom + 1;
      })
      .map((part) => screen.classList[1] + ' ' + part.className);
  });
  return { elements: document.querySelectorAll('*').length, out };
})()`;

test('a TV design that plays for long gets no more elements, and none of its parts leaves the screen', async () => {
  const { page, complaints } = await gallery.show({ section: 'tv', ownClock: true, width: 1920, height: 1080 });
  await page.clock.install();
  await page.reload();
  const seen: { readonly elements: number; readonly out: readonly string[] }[] = [];
  for (let turn = 0; turn < TURNS; turn += 1) {
    await page.clock.runFor(TURN_MS);
    seen.push(await page.evaluate(LOOK));
  }
  const most = (turns: typeof seen) => Math.max(...turns.map(({ elements }) => elements));
  expect([...new Set(seen.flatMap(({ out }) => out))]).toEqual([]);
  expect(new Set(seen.map(({ elements }) => elements)).size).toBeGreaterThan(1); // the slides did change
  expect(most(seen.slice(-8))).toBe(most(seen.slice(0, 8)));
  expect(complaints).toEqual([]);
});
