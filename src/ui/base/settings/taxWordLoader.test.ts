import { expect, test } from 'vitest';
import { accepted, offline, openPageShop } from '../../../../test/support/pageShop.ts';

const taxes = (...names: string[]) => accepted({ data: names.map((name) => ({ name })) });

test.each([
  ['GST', taxes('CGST', 'SGST'), '91'],
  ['VAT', taxes('VAT 5'), '91'],
  ['Tax', taxes('CGST', 'VAT'), '91'],
  ['GST', taxes(), '+91'],
  ['Tax', taxes(), '971'],
  ['GST', offline, ''],
  ['Tax', offline, '971'],
])('the word for the tax is %s for the answer %j in a country with +%s', async (word, reply, phoneCode) => {
  const { shop } = openPageShop({ answer: () => reply, settings: { 'GENERAL.COUNTRYPHONECODE': phoneCode } });
  expect(await shop.loadTaxWord()).toBe(word);
  expect(shop.taxWord.getTaxMode()).toBe(word);
});

test('the word for the tax is loaded once for each sign-in, and again when the taxes have changed', async () => {
  let reply = taxes('VAT');
  const { shop, sent } = openPageShop({ answer: () => reply, stored: { authToken: 'one' } });
  await Promise.all([shop.loadTaxWord(), shop.loadTaxWord()]);
  await shop.loadTaxWord();
  expect(sent).toHaveLength(1);
  shop.store.set('authToken', 'two');
  await shop.loadTaxWord();
  expect(sent).toHaveLength(2);
  reply = taxes('GST');
  expect(await shop.loadTaxWord(true)).toBe('GST');
  expect(await shop.loadTaxWord()).toBe('GST');
  expect(sent).toHaveLength(3);
});
