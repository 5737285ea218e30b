import { expect, test } from 'vitest';
import { qrSvg, svgDataUrl } from '../../../kit/codes/qrSvg.ts';
import { contrastRatio, mixHex } from './colours.ts';
import { initialsOf } from './initials.ts';
import { DEFAULT_QR_DESIGN, normaliseQrDesign } from './qrDesign.ts';
import { TV_MENU_LANGUAGES, TV_MENU_TEXTS, tvMenuDirection, tvMenuText } from './tvWords.ts';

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
])('a design is mended before it is drawn: %s', (_, given, changes) => {
  expect(normaliseQrDesign(given)).toEqual({ ...DEFAULT_QR_DESIGN, ...changes });
});

test('contrast and mixed colours', () => {
  expect(contrastRatio('#000000', '#ffffff')).toBeCloseTo(21);
  expect(contrastRatio('#ffffff', '#c2410c')).toBeCloseTo(5.2, 1);
  expect(mixHex('#1f7a4d', '#ffffff', 0.25)).toBe('#579b7a');
});

test.each([
  ['', 'S'],
  ['cafe', 'CA'],
  [' Green  Mill Grocery', 'GM'],
  ['🍕 Pizza', '🍕P'],
  ['👩‍🍳', '👩‍🍳'],
  ['கிரீன் மில்', 'கிமி'],
])('initials of "%s"', (name, initials) => {
  expect(initialsOf(name)).toBe(initials);
  expect(() => svgDataUrl(qrSvg('x', { ...DEFAULT_QR_DESIGN, logo: true }, initialsOf(name)))).not.toThrow();
});

test('the television speaks seven languages, each whole', () => {
  const keys = Object.keys(TV_MENU_TEXTS.en);
  for (const lang of TV_MENU_LANGUAGES) {
    const texts: Readonly<Record<string, string>> = TV_MENU_TEXTS[lang];
    expect(Object.keys(texts)).toEqual(keys);
    for (const key of keys)
      expect(texts[key]?.match(/\{\w+\}/g), `${lang} ${key}`).toEqual(TV_MENU_TEXTS.en[key as 'next'].match(/\{\w+\}/g));
  }
  expect(tvMenuText(' AR ')('open')).toBe(TV_MENU_TEXTS.ar.open);
  expect([tvMenuDirection('AR'), tvMenuDirection('es')]).toEqual(['rtl', 'ltr']);
  expect([tvMenuText('es')('onlyLeft', { n: 3 }), tvMenuText('')('onlyLeft')]).toEqual(['Only 3 left', 'Only {n} left']);
});
