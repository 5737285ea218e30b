// Walks over every part that the gallery shows, so a new part is tested from the day it stands there.

import { afterAll, beforeAll, expect, test } from 'vitest';
import { findingsOn, type GalleryBrowser, openGallery } from '../../../test/support/openGallery.ts';

const LANGUAGES = ['en', 'hi', 'ar'] as const;

let gallery: GalleryBrowser;
beforeAll(async () => {
  gallery = await openGallery();
});
afterAll(() => gallery.close());

test.each(LANGUAGES)('in %s every part of the gallery is accessible, and no file is refused', async (lang) => {
  const { page, complaints } = await gallery.show({ lang });
  expect([...(await findingsOn(page)), ...complaints]).toEqual([]);
  await page.close();
});

test.each(['en', 'ar'] as const)('every element that Tab reaches shows its focus: %s', async (lang) => {
  const { page } = await gallery.show({ lang });
  const unseen: string[] = [];
  let stops = 0;
  for (; ; stops++) {
    await page.keyboard.press('Tab');
    const stop = (await page.evaluate(`(() => {
      const stop = document.activeElement;
      if (stop === document.body || stop.dataset.seen) return null;
      stop.dataset.seen = 'yes';
      const ring = /rgb\\((11, 99, 206|125, 181, 255)\\)/; // the two blues of the focus
      const near = [stop, stop.nextElementSibling, stop.parentElement, stop.parentElement.parentElement].filter(Boolean);
      const shown = near.some((part) => {
        const { outlineStyle, outlineColor, boxShadow } = getComputedStyle(part);
        return (outlineStyle !== 'none' && ring.test(outlineColor)) || ring.test(boxShadow);
      });
      const { top, bottom } = stop.getBoundingClientRect();
      return { name: stop.outerHTML.slice(0, 120), seen: shown && bottom > 0 && top < innerHeight };
    })()`)) as { name: string; seen: boolean } | null;
    if (!stop) break;
    if (!stop.seen) unseen.push(stop.name);
  }
  expect(unseen).toEqual([]);
  expect(stops).toBeGreaterThan(100);
  await page.close();
});

test.each(['en', 'ar'] as const)('longer texts push nothing off a small page, and cut no amount: %s', async (lang) => {
  const { page } = await gallery.show({ lang, long: true, width: 1024, height: 700 });
  const lost = await page.evaluate(`(() => {
    const parts = [...document.querySelectorAll('main *')].filter((part) => part.checkVisibility());
    const outside = (part, edge) => {
      const { left, right } = part.getBoundingClientRect();
      return left < edge.left - 1 || right > edge.right + 1;
    };
    const clips = (part) => getComputedStyle(part).overflowX !== 'visible';
    // The row of categories moves sideways.
    const offPage = parts.filter((part) => part.matches('.raised:not(.cats *), .flat, .field, .money, .fig') && outside(part, { left: 0, right: innerWidth }));
    const cut = parts.filter((part) => {
      if (!part.matches('.money, .fig')) return false;
      for (let frame = part.parentElement; frame; frame = frame.parentElement) {
        if (clips(frame) && frame.scrollWidth > frame.clientWidth + 1 && outside(part, frame.getBoundingClientRect())) return true;
      }
      return false;
    });
    return [...offPage, ...cut].map((part) => part.closest('figure')?.innerText.slice(0, 40) + ' > ' + part.outerHTML.slice(0, 90));
  })()`);
  expect(lost).toEqual([]);
  await page.close();
});
