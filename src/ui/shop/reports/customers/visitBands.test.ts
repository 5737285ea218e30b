import { expect, test } from 'vitest';
import { createTranslations } from '../../../locales/translate.ts';
import { groupByBand, readVisitFrequency } from './visitBands.ts';

const { translate } = createTranslations({ loaders: {}, taxMode: () => 'GST' });
const t = (key: string, values?: object, english?: string) => translate('en', key, { ...values }, english);

test('a band is known by its code or its word, in letters of any size', () => {
  const data = [
    { frequencyBandCode: ' WEEKLY ' },
    { frequencyBandCode: null, frequencyBand: 'Weekly' },
    {},
    { frequencyBand: 'Twice a year' },
    { frequencyBandCode: '', frequencyBand: ' ' },
  ];
  expect(groupByBand(readVisitFrequency({ data }).rows, t)).toEqual([
    { name: 'Weekly', value: 2 },
    { name: 'Unknown', value: 2 },
    { name: 'Twice a year', value: 1 },
  ]);
});

test('each band is counted as the answer sums it up, and nothing is counted without a sum', () => {
  const bandSummary = [
    { bandCode: 'CHURNED', customerCount: 4 },
    { band: 'daily', customerCount: 2 },
  ];
  expect(readVisitFrequency({ bandSummary }).bandCounts?.map(({ count }) => count)).toEqual([2, 0, 0, 0, 4]);
  expect(readVisitFrequency({}).bandCounts).toBeNull();
});
