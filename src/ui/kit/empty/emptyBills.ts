// A magnifying glass that searches an empty bill: a loop of two seconds, its last frame like its first. Data only; Animation plays it.

import type { AnimationData, Layer } from './animationData.ts';

export const v = '5.7.4';
export const fr = 30;
const ip = 0;
export const op = 60;
export const w = 200;
export const h = 200;
const ddd = 0;
export const assets = [] as const;

export const layers: readonly Layer[] = [
  {
    ty: 4,
    nm: 'magnifying glass',
    ind: 1,
    ip: 0,
    op: 60,
    st: 0,
    ks: {
      o: { a: 0, k: 100 },
      r: {
        a: 1,
        k: [
          { t: 0, s: [-57], o: { x: [0.42], y: [0] }, i: { x: [0.58], y: [1] } },
          { t: 30, s: [-33], o: { x: [0.42], y: [0] }, i: { x: [0.58], y: [1] } },
          { t: 60, s: [-57] },
        ],
      },
      p: {
        a: 1,
        k: [
          { t: 0, s: [134, 118], o: { x: [0.42], y: [0] }, i: { x: [0.58], y: [1] } },
          { t: 30, s: [139, 112], o: { x: [0.42], y: [0] }, i: { x: [0.58], y: [1] } },
          { t: 60, s: [134, 118] },
        ],
      },
      a: { a: 0, k: [0, 0] },
      s: { a: 0, k: [100, 100] },
    },
    shapes: [
      {
        ty: 'gr',
        it: [
          { ty: 'el', p: { a: 0, k: [0, 0] }, s: { a: 0, k: [46, 46] } },
          { ty: 'st', c: { a: 0, k: [0.231, 0.294, 0.337, 1] }, o: { a: 0, k: 100 }, w: { a: 0, k: 6 } },
          { ty: 'fl', c: { a: 0, k: [1, 1, 1, 1] }, o: { a: 0, k: 100 } },
          {
            ty: 'tr',
            p: { a: 0, k: [0, 0] },
            a: { a: 0, k: [0, 0] },
            s: { a: 0, k: [100, 100] },
            r: { a: 0, k: 0 },
            o: { a: 0, k: 100 },
          },
        ],
      },
      {
        ty: 'gr',
        it: [
          { ty: 'rc', p: { a: 0, k: [0, 38] }, s: { a: 0, k: [9, 26] }, r: { a: 0, k: 4.5 } },
          { ty: 'fl', c: { a: 0, k: [0.231, 0.294, 0.337, 1] }, o: { a: 0, k: 100 } },
          {
            ty: 'tr',
            p: { a: 0, k: [0, 0] },
            a: { a: 0, k: [0, 0] },
            s: { a: 0, k: [100, 100] },
            r: { a: 0, k: 0 },
            o: { a: 0, k: 100 },
          },
        ],
      },
    ],
  },
  {
    ty: 4,
    nm: 'bill',
    ind: 2,
    ip: 0,
    op: 60,
    st: 0,
    ks: {
      o: { a: 0, k: 100 },
      r: { a: 0, k: 0 },
      p: {
        a: 1,
        k: [
          { t: 0, s: [92, 92], o: { x: [0.42], y: [0] }, i: { x: [0.58], y: [1] } },
          { t: 30, s: [92, 82], o: { x: [0.42], y: [0] }, i: { x: [0.58], y: [1] } },
          { t: 60, s: [92, 92] },
        ],
      },
      a: { a: 0, k: [0, 0] },
      s: { a: 0, k: [100, 100] },
    },
    shapes: [
      {
        ty: 'gr',
        it: [
          { ty: 'rc', p: { a: 0, k: [-8, -28] }, s: { a: 0, k: [40, 7] }, r: { a: 0, k: 3.5 } },
          { ty: 'fl', c: { a: 0, k: [0.773, 0.808, 0.835, 1] }, o: { a: 0, k: 100 } },
          {
            ty: 'tr',
            p: { a: 0, k: [0, 0] },
            a: { a: 0, k: [0, 0] },
            s: { a: 0, k: [100, 100] },
            r: { a: 0, k: 0 },
            o: { a: 0, k: 100 },
          },
        ],
      },
      {
        ty: 'gr',
        it: [
          { ty: 'rc', p: { a: 0, k: [0, -12] }, s: { a: 0, k: [56, 7] }, r: { a: 0, k: 3.5 } },
          { ty: 'fl', c: { a: 0, k: [0.773, 0.808, 0.835, 1] }, o: { a: 0, k: 100 } },
          {
            ty: 'tr',
            p: { a: 0, k: [0, 0] },
            a: { a: 0, k: [0, 0] },
            s: { a: 0, k: [100, 100] },
            r: { a: 0, k: 0 },
            o: { a: 0, k: 100 },
          },
        ],
      },
      {
        ty: 'gr',
        it: [
          { ty: 'rc', p: { a: 0, k: [-4, 4] }, s: { a: 0, k: [48, 7] }, r: { a: 0, k: 3.5 } },
          { ty: 'fl', c: { a: 0, k: [0.773, 0.808, 0.835, 1] }, o: { a: 0, k: 100 } },
          {
            ty: 'tr',
            p: { a: 0, k: [0, 0] },
            a: { a: 0, k: [0, 0] },
            s: { a: 0, k: [100, 100] },
            r: { a: 0, k: 0 },
            o: { a: 0, k: 100 },
          },
        ],
      },
      {
        ty: 'gr',
        it: [
          { ty: 'rc', p: { a: 0, k: [-14, 30] }, s: { a: 0, k: [28, 9] }, r: { a: 0, k: 4.5 } },
          { ty: 'fl', c: { a: 0, k: [0.039, 0.749, 0.325, 1] }, o: { a: 0, k: 100 } },
          {
            ty: 'tr',
            p: { a: 0, k: [0, 0] },
            a: { a: 0, k: [0, 0] },
            s: { a: 0, k: [100, 100] },
            r: { a: 0, k: 0 },
            o: { a: 0, k: 100 },
          },
        ],
      },
      {
        ty: 'gr',
        it: [
          { ty: 'rc', p: { a: 0, k: [0, 0] }, s: { a: 0, k: [80, 104] }, r: { a: 0, k: 9 } },
          { ty: 'st', c: { a: 0, k: [0.231, 0.294, 0.337, 1] }, o: { a: 0, k: 100 }, w: { a: 0, k: 5 } },
          { ty: 'fl', c: { a: 0, k: [1, 1, 1, 1] }, o: { a: 0, k: 100 } },
          {
            ty: 'tr',
            p: { a: 0, k: [0, 0] },
            a: { a: 0, k: [0, 0] },
            s: { a: 0, k: [100, 100] },
            r: { a: 0, k: 0 },
            o: { a: 0, k: 100 },
          },
        ],
      },
    ],
  },
  {
    ty: 4,
    nm: 'shadow',
    ind: 3,
    ip: 0,
    op: 60,
    st: 0,
    ks: {
      o: { a: 0, k: 100 },
      r: { a: 0, k: 0 },
      p: { a: 0, k: [92, 166] },
      a: { a: 0, k: [0, 0] },
      s: {
        a: 1,
        k: [
          { t: 0, s: [100, 100], o: { x: [0.42], y: [0] }, i: { x: [0.58], y: [1] } },
          { t: 30, s: [82, 82], o: { x: [0.42], y: [0] }, i: { x: [0.58], y: [1] } },
          { t: 60, s: [100, 100] },
        ],
      },
    },
    shapes: [
      {
        ty: 'gr',
        it: [
          { ty: 'el', p: { a: 0, k: [0, 0] }, s: { a: 0, k: [84, 10] } },
          { ty: 'fl', c: { a: 0, k: [0.059, 0.114, 0.149, 1] }, o: { a: 0, k: 12 } },
          {
            ty: 'tr',
            p: { a: 0, k: [0, 0] },
            a: { a: 0, k: [0, 0] },
            s: { a: 0, k: [100, 100] },
            r: { a: 0, k: 0 },
            o: { a: 0, k: 100 },
          },
        ],
      },
    ],
  },
];

export const EMPTY_STATE_ANIMATION: AnimationData = { v, fr, ip, op, w, h, ddd, assets, layers };
