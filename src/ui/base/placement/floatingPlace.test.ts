import { expect, test } from 'vitest';
import { anchorRect, BANNER_ANCHORS, choosePlacement, type Rect, STRIP_ANCHORS } from './floatingPlace.ts';

const viewport = { w: 1000, h: 700 };
const strip = { w: 300, h: 40 };
const row = (top: number, bottom: number, left = 0, right = 1000): Rect => ({ left, top, right, bottom });
const place = (anchors: typeof STRIP_ANCHORS, controls: readonly Rect[], words: readonly Rect[] = [], rtl = false) =>
  choosePlacement(anchors, strip, { viewport, controls, words, lists: [], rtl });

const CONTROLS_BUT_LEFT_COLUMN = row(0, 700, 60);
const WORDS_IN_CORNERS = [row(0, 60, 0, 60), row(320, 380, 0, 60), row(640, 700, 0, 60)];

test.each([
  ['an empty page', [], [], { anchor: 'top-center', compact: false }],
  ['a heading', [], [row(0, 60, 0, 600)], { anchor: 'top-end', compact: false }],
  ['controls above and below', [row(0, 60), row(640, 700)], [], { anchor: 'middle-end', compact: false }],
  [
    'controls everywhere but in one corner',
    [row(0, 700, 0, 940), row(0, 640)],
    [],
    { anchor: 'bottom-end', compact: true, free: true },
  ],
  [
    'words at all its places',
    [CONTROLS_BUT_LEFT_COLUMN],
    WORDS_IN_CORNERS,
    { compact: true, free: true, spot: { left: 16, top: 64 } },
  ],
  [
    'controls everywhere, and words above them',
    [row(50, 700)],
    [row(0, 50)],
    { anchor: 'top-center', compact: true, free: false },
  ],
  ['controls everywhere', [row(0, 700)], [], { compact: true, free: false }],
])('the strip finds its place beside %s', (_what, controls, words, expected) => {
  expect(place(STRIP_ANCHORS, controls, words)).toMatchObject(expected);
});

test('the banner moves down below the controls of its column', () => {
  const controls = [row(90, 160, 700), row(170, 200, 800), row(0, 700, 0, 300)];
  expect(place(BANNER_ANCHORS, controls)).toEqual({ anchor: 'under-end', compact: false, free: true, top: 208 });
});

test('on an Arabic page, the place "top-end" is on the left', () => {
  expect(anchorRect('top-end', strip, viewport, true)).toEqual({ left: 8, top: 8, right: 308, bottom: 48 });
  expect(place(STRIP_ANCHORS, [row(0, 60, 400)], [], true)).toMatchObject({ anchor: 'top-end' });
});
