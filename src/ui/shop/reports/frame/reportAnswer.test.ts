import { expect, test } from 'vitest';
import { openPageShop } from '../../../../../test/support/pageShop.ts';
import { moneyOf, readOrigin } from './reportAnswer.ts';

test('another shop’s amounts are written in its own currency, and the till’s own currency doesn’t change', () => {
  const { money } = openPageShop({ settings: { 'GENERAL.CURRENCYSYMBOL': '₹' } }).shop;
  const kiosk = moneyOf(money, readOrigin({ currencySymbol: 'BHD', decimalPlaces: '3' }).currency);
  expect([kiosk.formatMoney(0.694), kiosk.getMoneyDecimals(), kiosk.digitGroups()]).toEqual(['BHD 0.694', 3, 'thousands']);
  expect([money.formatMoney(0.694), moneyOf(money, readOrigin({ data: [] }).currency).formatMoney(1)]).toEqual([
    '₹0.69',
    '₹1.00',
  ]);
});

test.each([
  ['rupees and dinars have no sum', ['₹', 'BHD'], null],
  ['one currency by two names', ['₹', 'INR'], { netSale: 5 }],
  ['a server that names none', [undefined, undefined], { netSale: 5 }],
])('businesses are added up only within one currency: %s', (_, told, total) => {
  const byBusiness = told.map((currencySymbol) => ({ currencySymbol }));
  const { businesses } = readOrigin({ businessFilter: { multi: true }, byBusiness, byBusinessTotal: { netSale: 5 } });
  expect(businesses).toMatchObject({ total, hasSeveralCurrencies: total === null });
});
