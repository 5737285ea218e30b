import { expect, test } from 'vitest';
import { openPageShop } from '../../../../../test/support/pageShop.ts';
import { hasSeveralCurrencies, moneyOf } from './answerMoney.ts';

test('another shop’s amounts are written in its own money, and the till’s own stays as it is', () => {
  const { money } = openPageShop({ settings: { 'GENERAL.CURRENCYSYMBOL': '₹' } }).shop;
  const kiosk = moneyOf(money, { currencySymbol: 'BHD', decimalPlaces: '3' });
  expect([kiosk.formatMoney(0.694), kiosk.getMoneyDecimals(), kiosk.digitGroups()]).toEqual(['BHD 0.694', 3, 'thousands']);
  expect([money.formatMoney(0.694), moneyOf(money, { data: [] }).formatMoney(1)]).toEqual(['₹0.69', '₹1.00']);
});

test.each([
  ['rupees and dinars', ['₹', 'BHD'], true],
  ['one currency by two names', ['₹', 'INR'], false],
  ['a server that names none', [undefined, undefined], false],
])('%s', (_, told, differ) => {
  expect(hasSeveralCurrencies({ byBusiness: told.map((currencySymbol) => ({ currencySymbol })) })).toBe(differ);
});
