import { expect, test } from 'vitest';
import { createTranslations } from '../../../locales/translate.ts';
import { groupByBand, readVisitFrequency } from './visitBands.ts';

const { translate } = createTranslations({ loaders: {}, taxMode: () => 'GST' });
const t = (key: string, values?: object, english?: string) => translate('en', key, { ...values }, english);

test('a visit band is recognised by its code or its name, in upper or lower case', () => {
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

test('the number of customers in a visit band comes from the answer’s summary, and is missing without it', () => {
  const bandSummary = [
    { bandCode: 'CHURNED', customerCount: 4 },
    { band: 'daily', customerCount: 2 },
  ];
  expect(readVisitFrequency({ bandSummary }).bandCounts?.map(({ count }) => count)).toEqual([2, 0, 0, 0, 4]);
  expect(readVisitFrequency({}).bandCounts).toBeNull();
});
