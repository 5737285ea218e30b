import { expect, test } from 'vitest';
import { moneyInMinor } from '../../../rounding.ts';
import { orderTotals, paymentLinesOf } from '../billTotals.ts';
import { sumOf } from '../linePricing.ts';
import { RoundOffMode } from '../roundOff.ts';
import {
  changeFromCash,
  equalSplit,
  nonCashExceedsTotal,
  nothingToPay,
  type PaidPart,
  paymentsToSave,
  receivedAndCredit,
  remainingForLine,
  remainingToPay,
  splitIntoLines,
} from './tender.ts';

const [CREDIT, CASH, CARD, POINTS] = [1, 2, 7, 100];
const lines = (...parts: readonly (readonly [methodId: number | null, amount: number])[]): PaidPart[] =>
  parts.map(([methodId, amount]) => ({ methodId, amount }));

test.each([
  ['cash to the point', 430, lines([CASH, 430]), { change: 0 }],
  ['a bigger note', 430, lines([CASH, 500]), { change: 70 }],
  ['a card and a bigger note', 430, lines([CARD, 400], [CASH, 100]), { change: 70 }],
  ['a card over the bill', 430, lines([CARD, 500]), { isTooMuch: true }],
  ['a card over the bill beside cash', 430, lines([CASH, 100], [CARD, 431]), { change: 100, isTooMuch: true }],
  ['too little', 430, lines([CASH, 100], [CARD, 200]), { remaining: 130 }],
  ['parts whose sum has a tail', 0.3, lines([CARD, 0.1], [CASH, 0.2]), {}],
  ['points and a bigger note', 394.5, lines([POINTS, 98.63], [CASH, 500]), { change: 204.13 }],
  ['three decimals', 1.005, lines([CARD, 1], [CASH, 0.01]), { change: 0.005 }, 3],
  ['a free bill', 0, [], { isNothing: true }],
  ['a bill that nobody has paid yet', 0.01, [], { remaining: 0.01 }],
])('what is left to pay and the change are worked out for %s', (_, total, paid, expected: object, decimals: number = 2) => {
  expect({
    remaining: remainingToPay(paid, total, decimals),
    change: changeFromCash(paid, total, decimals),
    isTooMuch: nonCashExceedsTotal(paid, total, decimals),
    isNothing: nothingToPay(paid, total, decimals),
  }).toEqual({ remaining: 0, change: 0, isTooMuch: false, isNothing: false, ...expected });
});

test.each([
  ['thirds', 100, 3, 2, [33.33, 33.33, 33.34]],
  ['halves of an odd amount', 10.01, 2, 2, [5.01, 5]],
  ['less than a paisa each', 0.05, 8, 2, [0, 0, 0, 0, 0, 0, 0, 0.05]],
  ['money without decimals', 1000, 3, 0, [333, 333, 334]],
  ['nothing', -5, 2, 2, [0, 0]],
])('an amount is split equally into %s', (_, amount, parts, decimals, shares) => {
  expect(equalSplit(amount, parts, decimals)).toEqual(shares);
});

test('a payment can be split into two to eight parts, and a part keeps the payment type that it has', () => {
  const card = { id: 5, method: 'Card', methodId: CARD, label: 'Card', amount: 100, note: '' };
  const names = { label: 'Choose type', firstId: 50 };
  const three = splitIntoLines([card], 100, 3, names, 2);
  expect(three.map(({ id, methodId, amount }) => [id, methodId, amount])).toEqual([
    [5, CARD, 33.33],
    [51, null, 33.33],
    [52, null, 33.34],
  ]);
  expect(splitIntoLines(three, 100, 1, names, 2)).toHaveLength(2);
  expect(splitIntoLines(three, 100, 9, names, 2)).toHaveLength(8);
});

test('the change is taken off the cash lines, and what is left of all lines adds up to the bill', () => {
  const paid = lines([CASH, 50], [CARD, 330], [CASH, 100]);
  const payments = paymentsToSave(paid, changeFromCash(paid, 340, 2), 2);
  expect(payments.map(({ paymentChange }) => paymentChange)).toEqual([40, 0, 100]);
  expect(paymentLinesOf(payments, 2).map(({ paymentTotal }) => paymentTotal)).toEqual([10, 330]); // one line per payment type
});

const BIGGER_NOTE = 50;

test.each(Object.entries(RoundOffMode))(
  'with round-off %s, the payments of a split bill always add up to its total',
  (_, mode) => {
    for (const decimals of [0, 2, 3]) {
      for (const sellingPrice of [0.05, 33.35, 99.99, 1234.567]) {
        const { netPrice } = orderTotals([{ sellingPrice, quantity: 3 }], null, [], mode, decimals);
        for (const parts of [1, 2, 3, 8]) {
          const shares = equalSplit(netPrice, parts, decimals);
          const paid = shares.map((amount, at) =>
            at % 2 ? { methodId: CARD, amount } : { methodId: CASH, amount: amount + BIGGER_NOTE },
          );
          const payments = paymentLinesOf(paymentsToSave(paid, changeFromCash(paid, netPrice, decimals), decimals), decimals);
          const saved = sumOf(payments.map(({ paymentTotal }) => moneyInMinor(paymentTotal, decimals)));
          expect(saved, `${netPrice} in ${parts}`).toBe(moneyInMinor(netPrice, decimals));
        }
      }
    }
  },
);

test('the rest to pay on one line does not count that line’s own amount', () => {
  expect(remainingForLine(lines([CASH, 500], [CARD, 100]), 0, 430, 2)).toBe(330);
  expect(remainingForLine(lines([CASH, 500], [CARD, 100]), null, 430, 2)).toBe(0);
});

test('credit does not count as received money, also when only its name says that it is credit', () => {
  expect(receivedAndCredit([...lines([CASH, 60], [CREDIT, 30]), { methodId: 9, method: 'credit', amount: 10 }], 2)).toEqual({
    received: 60,
    credit: 40,
  });
});
