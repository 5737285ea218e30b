import { expect, test } from 'vitest';
import { onlineOrdersSaid } from '../locales/features/onlineOrders.ts';
import { createTranslations, type Translate } from '../locales/translate.ts';
import { ApiError } from './api/apiError.ts';
import { type Said, saidBy, wordsOf } from './said.ts';

const { translate } = createTranslations({ loaders: {}, taxMode: () => 'Tax' });
const t = ((key: string, values, english) => translate('en', key, values, english)) as Translate;

test.each<[string, Said, string]>([
  ['a text', 'common.cancel', 'Cancel'],
  ['a text with what is filled in', { key: 'billing.itemOutOfStock', values: { name: 'Milk' } }, expect.stringContaining('Milk')],
  ['a text of one thing', { key: 'billing.stockOut', of: 'Milk' }, expect.stringMatching(/^Milk: \S/)],
  ['a text that its feature brings along', onlineOrdersSaid('billOpened', { orderNo: '40' }), expect.stringContaining('40')],
  ['a text of the desktop edition', 'desktop.chipNotUploadedYet', expect.stringMatching(/^(?!desktop\.)\S/)],
  ['the words of whoever refused', { words: 'Till closed' }, 'Till closed'],
])('the page finds the words for %s', (_, said, words) => {
  expect(wordsOf(said, { t, lang: 'en' })).toEqual(words);
});

test('a refusal is shown in its own words, a fault of the page in those of the screen', () => {
  const faults = [new ApiError('Till closed', 'BUSINESS_ERROR'), new ApiError('', 'API_ERROR'), new TypeError('x is undefined')];
  expect(faults.map((error) => saidBy(error, 'common.cancel'))).toEqual([
    { words: 'Till closed' },
    'common.cancel',
    'common.cancel',
  ]);
});
