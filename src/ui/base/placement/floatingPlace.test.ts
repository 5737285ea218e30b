import { describe, expect, test } from 'vitest';
import { anchorRect, BANNER_ANCHORS, choosePlacement, type Rect, STRIP_ANCHORS } from './floatingPlace.ts';

const viewport = { w: 1000, h: 700 };
const strip = { w: 300, h: 40 };
const row = (top: number, bottom: number, left = 0, right = 1000): Rect => ({ left, top, right, bottom });
const place = (anchors: typeof STRIP_ANCHORS, obstacles: readonly Rect[], billRows: readonly Rect[] = [], rtl = false) =>
  choosePlacement(anchors, strip, { viewport, obstacles, rtl }, billRows);

test.each([
  ['an empty page', [], { anchor: 'top-center', compact: false }],
  ['a heading', [row(0, 60, 0, 600)], { anchor: 'top-end', compact: false }],
  ['keys above and below', [row(0, 60), row(640, 700)], { anchor: 'middle-end', compact: false }],
  ['keys everywhere but in one corner', [row(0, 700, 0, 940), row(0, 640)], { anchor: 'bottom-end', compact: true, free: true }],
])('over %s the strip is %j', (_what, obstacles, expected) => {
  expect(place(STRIP_ANCHORS, obstacles)).toMatchObject(expected);
});

describe('where there is no room', () => {
  test('the small form covers less', () => {
    expect(place(STRIP_ANCHORS, [row(0, 700)])).toMatchObject({ compact: true, free: false });
  });

  test('the small form may lie on the bill, the words may not', () => {
    expect(place(STRIP_ANCHORS, [], [row(0, 700)])).toMatchObject({ compact: true, free: true });
  });
});

test('the banner moves down below the keys of its column', () => {
  const keys = [row(90, 160, 700), row(170, 200, 800), row(0, 700, 0, 300)];
  expect(place(BANNER_ANCHORS, keys)).toEqual({ anchor: 'under-end', compact: false, free: true, top: 208 });
});

test('in an Arabic page the end is on the left', () => {
  expect(anchorRect('top-end', strip, viewport, true)).toEqual({ left: 8, top: 8, right: 308, bottom: 48 });
  expect(place(STRIP_ANCHORS, [row(0, 60, 400)], [], true)).toMatchObject({ anchor: 'top-end' });
});
