import { expect, test } from 'vitest';
import { createTranslations } from '../../../locales/translate.ts';
import { infoKeysOf, partsOfInfo, type ReportInfoOptions, type ReportInfoScreen, reportInfoLines } from './reportInfo.ts';

const { translate } = createTranslations({ loaders: {}, taxMode: () => 'GST' });
const lines = (screen: ReportInfoScreen, options?: ReportInfoOptions) =>
  reportInfoLines(
    screen,
    (key: string, values?: object, english?: string) => translate('en', key, { ...values }, english),
    options,
  );

test('a screen explains only the figures that it shows, and loyalty points only where there are some', () => {
  const fieldsOf = (options: ReportInfoOptions) => lines('salesByItem', options).map(({ field }) => field);
  expect(fieldsOf({ fields: ['profit'], showLoyalty: true })).toEqual(['profit', 'profitBeforeLoyalty']);
  expect(fieldsOf({ fields: ['profit'] })).toEqual(['profit']);
  expect(fieldsOf({ fields: ['nothing'] })).toEqual([]);
  expect(fieldsOf({})).toHaveLength(8);
});

test('the explanation of a profit names loyalty only where it is taken off, and amounts use the shop’s currency', () => {
  const textOf = (screen: ReportInfoScreen, field: string) =>
    lines(screen, { showLoyalty: true, cur: 'KWD ' }).find((line) => line.field === field)?.text;
  expect(textOf('dashboard', 'profit')).toContain('Refunds (on the refund day) − Loyalty redeemed.');
  expect(textOf('salesByItem', 'profit')).toContain('Refunds (on the refund day).');
  expect(textOf('dashboard', 'loyalty')).toContain('1 point = KWD 1.');
});

test('the explained term is found at the start of its explanation, in any script', () => {
  expect(partsOfInfo('Margin = Profit ÷ Sales')).toEqual(['Margin', ' = Profit ÷ Sales']);
  expect(partsOfInfo('利润的计算方法：销售额')).toEqual(['利润的计算方法', '：销售额']);
  expect(partsOfInfo('All of it')).toEqual(['', 'All of it']);
});

test('a report explains each figure of its columns once', () => {
  expect(infoKeysOf([{ infoKey: 'profit' }, {}, { infoKey: '' }, { infoKey: 'profit' }, { infoKey: 'cost' }])).toEqual([
    'profit',
    'cost',
  ]);
});
