import { expect, test } from 'vitest';
import { openPageShop } from '../../../../test/support/pageShop.ts';

const SAVED = { 'GENERAL.BILLINGLAYOUTINDB': '1', 'GENERAL.BILLINGLAYOUTSAVED': '1' };

const displayOf = (settings: Readonly<Record<string, unknown>>, stored: Readonly<Record<string, string>> = {}) =>
  openPageShop({ settings, stored }).shop.display;

test.each([
  ['the owner’s choice holds for every till', { ...SAVED, 'GENERAL.SHOWSTOCKONCARD': '1' }, { posShowStockOnCard: '0' }, true],
  [
    'until it is saved, this counter’s does',
    { ...SAVED, 'GENERAL.BILLINGLAYOUTSAVED': '0', 'GENERAL.SHOWSTOCKONCARD': '1' },
    {},
    false,
  ],
  ['a blank one leaves it to the counter', { ...SAVED, 'GENERAL.SHOWSTOCKONCARD': ' ' }, { posShowStockOnCard: '1' }, true],
])('display settings: %s', (_what, settings, stored, shown) => {
  expect(displayOf(settings, stored).showStockOnCard()).toBe(shown);
});

test.each([
  [{ ...SAVED, 'GENERAL.CHANGEDUEDISPLAY': 'Toast' }, { changeDueToastCorner: 'bottom-left' }, 'toast-bottom-left'],
  [{ ...SAVED, 'GENERAL.CHANGEDUEDISPLAY': '0' }, { changeDueDisplay: 'toast-top-left' }, 'banner'],
  [{}, { changeDueDisplay: 'toast-bottom-right' }, 'toast-bottom-right'],
  [{}, {}, 'banner'],
])('with %j for the shop and %j for this till, the change due is shown as %s', (settings, stored, display) => {
  expect(displayOf(settings, stored).getChangeDueDisplay()).toBe(display);
});

test('invalid display settings fall back to the usual ones', () => {
  const stored = { paymentSuccessDesign: '3', posCardSize: 'huge', 'printer.extraEndLines': '2.5' };
  const display = displayOf({ ...SAVED, 'GENERAL.PAYMENTSUCCESSDESIGN': '9' }, stored);
  expect([display.getPaymentSuccessDesign(), display.getCardSize(), display.getExtraEndLines()]).toEqual([3, 'medium', 0]);
  display.setExtraEndLines(9);
  expect(display.getExtraEndLines()).toBe(5);
});

test('a switch is on for 1 and true, and an empty one has its default', () => {
  const { settings } = openPageShop({ settings: { a: ' TRUE ', b: '0', c: '', d: 'yes', e: 1 } }).shop;
  expect(['a', 'b', 'c', 'd', 'e'].map((name) => settings.settingFlag(name, true))).toEqual([true, false, true, false, true]);
});
