import { expect, test } from 'vitest';
import { contrastRatio, mixHex } from './colours.ts';
import { DEFAULT_QR_DESIGN, normaliseQrDesign } from './qrDesign.ts';
import { DEFAULT_TV, normaliseTvRecord } from './tvRecord.ts';

test.each([
  ['nothing', null, {}],
  ['a number', 7, {}],
  ['an old design in its own standard colour', { fg: '#111827' }, {}],
  ['the same colour, chosen since', { fg: '#111827', dots: 'dots' }, { fg: '#111827', dots: 'dots' }],
  ['capital letters', { fg: '#075E54', bg: '#FFFDF6' }, { fg: '#075e54', bg: '#fffdf6' }],
  ['no such colours and shapes', { fg: 'red', bg: '#fff', dots: 'stars', corners: 1, logo: 'yes', poster: 'toString' }, {}],
  ['too pale for a phone', { fg: '#ffd700', bg: '#fffdf6', logo: true }, { logo: true }],
  ['just dark enough', { fg: '#898989' }, { fg: '#898989' }],
  ['a long call', { cta: ` ${'x'.repeat(40)}` }, { cta: 'x'.repeat(30) }],
  ['a blank call', { cta: '  ' }, {}],
])('the design of a QR code is corrected before it is drawn: %s', (_, given, changes) => {
  expect(normaliseQrDesign(given)).toEqual({ ...DEFAULT_QR_DESIGN, ...changes });
});

test('the contrast of two colours and their mix are calculated', () => {
  expect(contrastRatio('#000000', '#ffffff')).toBeCloseTo(21);
  expect(contrastRatio('#ffffff', '#c2410c')).toBeCloseTo(5.2, 1);
  expect(mixHex('#1f7a4d', '#ffffff', 0.25)).toBe('#579b7a');
});

test('any stored television settings are read as valid ones', () => {
  const kept = {
    design: 11,
    speed: '8',
    color: '#C0392B',
    message: 'x'.repeat(250),
    categoryIds: [],
    lang: 'es',
    theme: 'light',
    showQr: 0,
  };
  expect(normaliseTvRecord(kept)).toEqual({ ...DEFAULT_TV, color: '#C0392B', message: 'x'.repeat(200), theme: 'light' });
  expect(normaliseTvRecord({ categoryIds: [4, '5'], speed: 20, lang: 'ar', design: 10 })).toMatchObject({
    categoryIds: ['4', '5'],
    speed: 20,
    lang: 'ar',
    design: 10,
  });
  expect(normaliseTvRecord(undefined)).toEqual(DEFAULT_TV);
});
