// A small picture of each design of the television: a few blocks on a grid of 32 by 18.

import type { TvDesign } from '../../../../rules/shop/online/store/tvRecord.ts';

type Role = 'accent' | 'photo' | 'light' | 'white';
/** Its role, place and size, and the radius of its corners. */
export type Block = readonly [role: Role, x: number, y: number, width: number, height: number, round?: number];

const text = (x: number, y: number, width: number): readonly Block[] => [
  ['light', x, y, width, 2],
  ['light', x, y + 3, width * 0.7, 1],
];

export const DESIGN_PICTOGRAMS: Readonly<Record<TvDesign, readonly Block[]>> = {
  1: [['photo', 2, 3, 14, 12, 1], ...text(18, 5, 11), ['accent', 18, 11, 7, 2]],
  2: [['photo', 0, 0, 32, 18], ...text(3, 6, 11), ['white', 3, 12, 4, 4]],
  3: [...text(2, 6, 7), ['photo', 10, 3, 12, 12, 6], ['accent', 23, 5, 7, 7, 3.5]],
  4: [['accent', 2, 3, 2, 11], ['photo', 6, 2, 11, 12], ...text(19, 4, 10), ['accent', 0, 16, 32, 2]],
  5: [
    ...text(2, 3, 11),
    ['photo', 16, 2, 14, 9, 1],
    ...[2, 8, 14, 20, 26].map((x): Block => [x === 2 ? 'accent' : 'light', x, 13, 4, 3]),
  ],
  6: [
    ['accent', 0, 0, 32, 18],
    ['photo', 3, 3, 14, 12],
    ['white', 20, 1, 9, 16],
  ],
  7: [['light', 2, 1.5, 28, 1], ['photo', 3, 4, 11, 16, 5.5], ...text(17, 6, 12), ['accent', 17, 12, 6, 2]],
  8: [['light', 4, 3, 13, 13], ['white', 3, 2, 13, 14], ['photo', 4, 3, 11, 10], ...text(19, 4, 10), ['accent', 19, 10, 8, 4]],
  9: [
    ['photo', 1, 1, 13, 11, 1],
    ['light', 15, 1, 16, 5, 1],
    ['accent', 15, 7, 9, 5, 1],
    ['light', 25, 7, 6, 5, 1],
    ['light', 1, 13, 30, 4, 1],
  ],
  10: [
    ['photo', -4, 4, 8, 7, 1],
    ['photo', 6, 2, 20, 10, 1],
    ['photo', 28, 4, 8, 7, 1],
    ['accent', 20, 9, 5, 2, 1],
    ...text(2, 13.5, 10),
  ],
};
