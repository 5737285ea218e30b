import { expect, test } from 'vitest';
import { canOfferRedeem, checkRedeemAmount, maxRedeemAmount } from './loyaltyRedeem.ts';
import { checkEarnPercentText, checkMaxRedeemText, checkMinRedeemText, readLoyaltyConfig } from './loyaltySettings.ts';

const bill = { balance: 800, amountToPay: 1000, billTotal: 1000, maxRedeemPercent: 50 };

test.each([
  ['half the bill at most', 500, {}, null],
  ['half the bill and a hair', 500.004, {}, null],
  ['more than half the bill', 500.006, {}, 'payment.loyaltyAboveCap'],
  ['more than the customer has', 20.01, { balance: 20 }, 'payment.loyaltyAboveBalance'],
  ['more than is left to pay', 200, { amountToPay: 120 }, 'payment.loyaltyAboveToPay'],
  ['less than a point', 0.5, { balance: 0.99 }, 'payment.loyaltyBelowMinimum'],
  ['points below what the shop asks for', 50, { balance: 99, minRedeem: 100 }, 'payment.loyaltyBelowMinimum'],
  ['nothing', 0, {}, 'payment.loyaltyNotPositive'],
  ['all of it where the limit makes no sense', 800, { maxRedeemPercent: 0 }, null],
])('a payment in points is checked: %s', (_, amount, changes, problem) => {
  expect(checkRedeemAmount(amount, { ...bill, ...changes })).toBe(problem);
});

test.each([
  ['the share of the bill', {}, 2, 500],
  ['what is left to pay', { amountToPay: 45.5 }, 2, 45.5],
  ['whole units, never one too many', { balance: 99.99 }, 0, 99],
  ['hundredths where money has three decimals', { balance: 12.3456 }, 3, 12.34],
  ['an exact balance in three decimals', { balance: 0.29 }, 3, 0.29],
  ['nothing once the bill is paid', { amountToPay: -5 }, 2, 0],
])('the most that can be paid in points is %s', (_, changes, decimals, amount) => {
  expect(maxRedeemAmount({ ...bill, ...changes }, decimals)).toBe(amount);
});

const offer = { balance: 5, minRedeem: 0, ready: true, earnPercent: 1, hasPermission: true, online: true, hasCustomer: true };

test.each([
  ['everything is right', {}, true],
  ['the shop gives no points', { earnPercent: 0 }, false],
  ['the shop has stopped it', { ready: false }, false],
  ['the cashier may not', { hasPermission: false }, false],
  ['nobody could read the balance', { online: false }, false],
  ['nobody is chosen', { hasCustomer: false }, false],
  ['there is less than a point', { balance: 0.99 }, false],
])('it is decided whether points can be spent when %s: %#', (_, changes, expected) => {
  expect(canOfferRedeem({ ...offer, ...changes })).toBe(expected);
});

test('without saved settings customers earn no points, and can spend points without a limit', () => {
  expect(readLoyaltyConfig({ 'GENERAL.LOYALTYPERCENTAGE': 'x' })).toEqual({
    earnPercent: 0,
    minRedeem: 0,
    maxRedeemPercent: 100,
    expiryMonths: 0,
    ready: true,
  });
  expect(readLoyaltyConfig({ 'GENERAL.LOYALTYREDEEMREADY': '0' }).ready).toBe(false);
});

test.each([
  ['', null, null],
  ['100', null, null],
  ['100.255', 'settings.loyaltyMinRedeemInvalid', 'settings.loyaltyMaxRedeemInvalid'],
  ['-5', 'settings.loyaltyMinRedeemInvalid', 'settings.loyaltyMaxRedeemInvalid'],
  ['1e3', 'settings.loyaltyMinRedeemInvalid', 'settings.loyaltyMaxRedeemInvalid'],
  ['101', null, 'settings.loyaltyMaxRedeemRange'],
  ['0', null, 'settings.loyaltyMaxRedeemRange'],
])('the spending limits typed as "%s" are checked', (typed, minimum, maximum) => {
  expect([checkMinRedeemText(typed), checkMaxRedeemText(typed)]).toEqual([minimum, maximum]);
});

test.each([
  ['', null],
  ['2.25', null],
  ['100', null],
  ['2.255', 'settings.loyaltyPercentDecimals'],
  ['100.01', 'settings.loyaltyPercentRange'],
  ['-1', 'settings.loyaltyPercentInvalid'],
  ['1e1', 'settings.loyaltyPercentInvalid'],
])('the earning rate typed as "%s" is checked', (typed, problem) => expect(checkEarnPercentText(typed)).toBe(problem));
