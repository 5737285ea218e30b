import { expect, test } from 'vitest';
import { DEFAULT_QR_DESIGN } from '../../../../rules/shop/online/store/qrDesign.ts';
import { TV_MENU_LANGUAGES } from '../../../../rules/shop/online/store/tvRecord.ts';
import { qrSvg, svgDataUrl } from '../../../kit/codes/qrSvg.ts';
import { initialsOf } from './initials.ts';
import { TV_MENU_TEXTS, tvMenuDirection, tvMenuText } from './tvWords.ts';

test.each([
  ['', 'S'],
  ['cafe', 'CA'],
  [' Green  Mill Grocery', 'GM'],
  ['🍕 Pizza', '🍕P'],
  ['👩‍🍳', '👩‍🍳'],
  ['கிரீன் மில்', 'கிமி'],
])('a QR code can be drawn with the initials of "%s"', (name, initials) => {
  expect(initialsOf(name)).toBe(initials);
  expect(() => svgDataUrl(qrSvg('x', { ...DEFAULT_QR_DESIGN, logo: true }, initialsOf(name)))).not.toThrow();
});

test('the TV menu has all its texts in every language', () => {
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
