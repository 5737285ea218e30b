import { expect, test } from 'vitest';
import { openPageShop } from '../../../test/support/pageShop.ts';

const moneyOf = (symbol?: unknown, decimals?: unknown, lang: 'en' | 'ar' = 'en') => {
  const given = { 'GENERAL.CURRENCYSYMBOL': symbol, 'GENERAL.DECIMALPLACES': decimals };
  return openPageShop({ settings: given, lang }).shop.money;
};

test.each([
  [undefined, undefined, 5, '₹5.00'],
  ['', undefined, 5, '₹5.00'],
  ['USD', undefined, 5, '$5.00'],
  ['usd', '0', 12.5, '$13'],
  ['KWD', '2', 1.5, 'KWD 1.50'],
  ['KD', undefined, 1.5, 'KD 1.500'],
  ['Rs', undefined, 12.5, 'Rs 12.50'],
  ['QQQ', undefined, 1, 'QQQ 1.00'],
  ['₹', undefined, 1.005, '₹1.01'],
  ['₹', undefined, -5, '-₹5.00'],
  ['₹', undefined, -0.004, '₹0.00'],
  ['₹', undefined, Number.NaN, '₹0.00'],
])('with currency %s and decimals %s, %d is written %s', (symbol, decimals, amount, written) => {
  expect(moneyOf(symbol, decimals).formatMoney(amount)).toBe(written);
});

test('amounts can be written without decimals, or grouped as is usual for their currency', () => {
  expect(moneyOf('KWD', '3').formatMoney(12.5, 0)).toBe('KWD 13');
  expect(moneyOf('₹').formatMoneyGrouped(-1234567.5)).toBe('-₹12,34,567.50');
  expect(moneyOf('USD').formatMoneyGrouped(1234567.5)).toBe('$1,234,567.50');
});

test('in Arabic, only a negative amount is wrapped in direction marks', () => {
  const { formatMoney } = moneyOf('₹', '2', 'ar');
  expect([formatMoney(-5), formatMoney(5)]).toEqual(['\u2066-₹5.00\u2069', '₹5.00']);
});

test('a changed currency applies from the next amount on, also in fields', () => {
  const { money, settings } = openPageShop().shop;
  expect([money.formatMoney(1), money.moneyStep(), money.zeroMoneyText()]).toEqual(['₹1.00', '0.01', '0.00']);
  settings.storeBusinessSettings({ 'GENERAL.CURRENCYSYMBOL': 'BD' });
  expect([money.formatMoney(1), money.moneyStep(), money.toMinorUnits(1.0005)]).toEqual(['BD 1.000', '0.001', 1001]);
  settings.clearBusinessSettings();
  expect(money.formatMoney(1)).toBe('₹1.00');
});

test.each([
  ['₹', -0.49, '−₹0.49', true],
  ['KD', 0.5, '+KD 0.500', true],
  ['₹', 0.004, '+₹0.00', false],
  ['KD', 0.004, '+KD 0.004', true],
])('a round-off in %s of %d is written %s, and shown: %s', (symbol, amount, written, isShown) => {
  const { signedAmount, hasAmount } = moneyOf(symbol);
  expect([signedAmount(amount), hasAmount(amount)]).toEqual([written, isShown]);
});
