import { expect, test } from 'vitest';
import { readPaymentType } from '../../../../rules/shop/billing/payment/paymentTypes.ts';
import type { KeypadKey } from '../../../kit/fields/typing/keypadText.ts';
import { paymentMethodOptionsOf } from './paymentMethods.ts';
import { type TenderBasis, tenderFiguresOf } from './tenderFigures.ts';
import {
  forgetCustomer,
  litMethodOf,
  NO_TENDER,
  partPayments,
  payInPoints,
  payRestInCash,
  pressNumpadKey,
  removePaymentLine,
  selectDenomination,
  selectPaymentLine,
  selectPaymentMethod,
  splitByHand,
  splitEqually,
  type Tender,
  type TenderBill,
  tenderWith,
  undoRemovedLine,
} from './tenderPad.ts';

const [CREDIT, CASH, CARD, UPI] = [1, 2, 7, 8];
const METHODS = paymentMethodOptionsOf(
  [
    { paymentTypeId: 1, name: 'Credit', status: true },
    { paymentTypeId: 7, name: 'Card', status: 1 },
    { paymentTypeId: 100, name: 'Loyalty', status: true },
    { paymentTypeId: 9, name: 'Old card', status: false },
    { paymentTypeId: 8, name: 'UPI', status: true },
    { paymentTypeId: 2, name: 'Cash', status: true },
  ].map(readPaymentType),
);
const bill: TenderBill = {
  total: 430,
  decimals: 2,
  methods: METHODS,
  hasCustomer: true,
  isCustomerUnchecked: false,
  paidBefore: [],
  now: 1000,
};
const basis: TenderBasis = { total: 430, decimals: 2, loyalty: { minRedeem: 0, maxRedeemPercent: 100 }, loyaltyBalance: 500 };

type Step = (tender: Tender, bill: TenderBill) => Tender;
const method =
  (id: number): Step =>
  (tender, at) =>
    selectPaymentMethod(tender, at, id);
const note =
  (amount: number): Step =>
  (tender, at) =>
    selectDenomination(tender, at, amount);
const line =
  (index: number): Step =>
  (tender, at) =>
    selectPaymentLine(tender, at, index);
const split =
  (parts: number): Step =>
  (tender, at) =>
    splitEqually(tender, at, parts, 'Choose type');
const byHand: Step = (tender, at) => splitByHand(tender, at, 'Choose type');
const remove =
  (index: number): Step =>
  (tender) =>
    removePaymentLine(tender, index);
const points =
  (amount: number): Step =>
  (tender, at) =>
    payInPoints(tender, at, amount, 'Loyalty');
const keys =
  (text: string): Step =>
  (tender, at) =>
    (text.match(/back|clear|./g) ?? []).reduce((now, key) => pressNumpadKey(now, at, key as KeypadKey), tender);

const after = (steps: readonly Step[], at = bill) => steps.reduce((tender, step) => step(tender, at), NO_TENDER);
const paidIn = ({ lines }: Tender) => lines.map(({ methodId, amount }) => [methodId, amount]);

test('the payment types start with cash and end with credit, without points and those switched off', () => {
  expect(METHODS.map(({ id, shortcut }) => [id, shortcut])).toEqual([
    [CASH, 'F1'],
    [CARD, 'F2'],
    [UPI, 'F3'],
    [CREDIT, 'F4'],
  ]);
});

test.each<[string, Step[], unknown[], object]>([
  ['one tap on a method', [method(CARD)], [[CARD, 430]], {}],
  ['cash typed without a method', [keys('500')], [[CASH, 500]], { changeDue: 70 }],
  ['cash typed over the amount that a tap put there', [method(CASH), keys('500')], [[CASH, 500]], { changeDue: 70 }],
  ['a digit too many behind the point', [keys('430.123')], [[CASH, 430.12]], { changeDue: 0.12 }],
  ['a digit taken back from the amount of a tap', [method(CASH), keys('back')], [[CASH, 430]], {}],
  ['a note', [note(500)], [[CASH, 500]], { changeDue: 70 }],
  ['a second note in the place of the first', [note(200), note(500)], [[CASH, 500]], { changeDue: 70 }],
  [
    'cash first and the rest by card',
    [keys('100'), method(CARD)],
    [
      [CASH, 100],
      [CARD, 330],
    ],
    {},
  ],
  [
    'three methods',
    [keys('100'), method(CARD), keys('200'), method(UPI)],
    [
      [CASH, 100],
      [CARD, 200],
      [UPI, 130],
    ],
    {},
  ],
  [
    'a second tap on a method',
    [keys('100'), method(CASH), keys('50'), method(CARD)],
    [
      [CASH, 50],
      [CARD, 380],
    ],
    {},
  ],
  [
    'a part on credit',
    [keys('130'), method(CREDIT)],
    [
      [CASH, 130],
      [CREDIT, 300],
    ],
    { received: 130, credit: 300 },
  ],
  [
    'two parts, both in cash',
    [split(2), method(CASH), method(CASH)],
    [
      [CASH, 215],
      [CASH, 215],
    ],
    {},
  ],
  [
    'a part handed over in a bigger note',
    [split(2), method(CARD), method(CASH), note(500)],
    [
      [CARD, 215],
      [CASH, 500],
    ],
    { changeDue: 285 },
  ],
  [
    'a bill split and the rest in cash',
    [split(3), method(CARD), payRestInCash],
    [
      [CARD, 143.33],
      [CASH, 143.33],
      [CASH, 143.34],
    ],
    {},
  ],
  [
    'a part in cash and the rest split',
    [keys('100'), split(2), method(CARD), method(UPI)],
    [
      [CASH, 100],
      [CARD, 165],
      [UPI, 165],
    ],
    {},
  ],
  [
    'a part in cash, and the card’s part split',
    [keys('100'), method(CARD), split(2), method(UPI)],
    [
      [CASH, 100],
      [CARD, 165],
      [UPI, 165],
    ],
    {},
  ],
  [
    'all of it by card, and split',
    [method(CARD), split(2), method(UPI)],
    [
      [CARD, 215],
      [UPI, 215],
    ],
    {},
  ],
  [
    'points, and the rest split',
    [points(130), method(CASH), split(2), method(CARD)],
    [
      [100, 130],
      [CASH, 150],
      [CARD, 150],
    ],
    {},
  ],
  [
    'points, then cash, then a bigger note',
    [points(130), method(CASH), note(500)],
    [
      [100, 130],
      [CASH, 500],
    ],
    { changeDue: 200 },
  ],
])('the payment covers the bill: %s', (_, steps, paid, expected) => {
  const tender = after(steps);
  expect(paidIn(tender)).toEqual(paid);
  expect(tender.problem).toBeNull();
  const { canValidatePayment, remaining, ...figures } = tenderFiguresOf(tender.lines, basis);
  expect({ ...figures, isOpen: !canValidatePayment }).toMatchObject({ changeDue: 0, isOpen: false, ...expected });
});

test.each<[string, Step[], Partial<TenderBill>, string, unknown[]]>([
  ['credit for nobody', [method(CREDIT)], { hasCustomer: false }, 'payment.creditRequiresCustomer', []],
  [
    'credit for a customer nobody looked at',
    [method(CREDIT)],
    { isCustomerUnchecked: true },
    'payment.confirmOnlineCustomer',
    [],
  ],
  [
    'credit twice',
    [split(2), method(CREDIT), method(CREDIT)],
    {},
    'payment.creditOnce',
    [
      [CREDIT, 215],
      [null, 215],
    ],
  ],
  ['the rest of a paid bill', [method(CARD), payRestInCash], {}, 'payment.nothingLeft', [[CARD, 430]]],
  ['a share of nothing', [split(2)], { total: 0 }, 'payment.nothingLeft', []],
  ['cash where the shop takes none', [payRestInCash], { methods: [] }, 'payment.invalidPaymentMethod', []],
])('%s is refused with a message', (_, steps, changes, problem, paid) => {
  const tender = after(steps, { ...bill, ...changes });
  expect(tender.problem).toBe(problem);
  expect(paidIn(tender)).toEqual(paid);
});

test('splitting by hand takes an amount, its payment type, and another payment type for the rest', () => {
  const first = after([byHand, keys('100')]);
  expect(tenderFiguresOf(first.lines, basis)).toMatchObject({ untyped: 100, canValidatePayment: false });
  expect(paidIn(after([byHand, keys('100'), method(CARD), method(UPI)]))).toEqual([
    [CARD, 100],
    [UPI, 330],
  ]);
  expect(paidIn(after([keys('430'), byHand, keys('100'), method(CASH), method(CARD)]))).toEqual([
    [CASH, 100],
    [CARD, 330],
  ]);
  expect(paidIn(after([keys('100'), byHand, keys('150'), method(CARD), keys('80'), method(UPI)]))).toEqual([
    [CASH, 100],
    [CARD, 150],
    [UPI, 80],
  ]);
});

test('"Split payment" keeps the parts that wait for their payment type, and no line that was cleared', () => {
  expect(paidIn(after([split(3), method(CASH), byHand, method(CARD)]))).toEqual([
    [CASH, 143.33],
    [CARD, 143.33],
    [null, 143.34],
  ]);
  expect(paidIn(after([byHand, keys('100'), byHand, keys('150')]))).toEqual([
    [null, 100],
    [null, 150],
  ]);
  expect(paidIn(after([method(CASH), keys('clear'), byHand, keys('100'), method(CARD), method(UPI)]))).toEqual([
    [CARD, 100],
    [UPI, 330],
  ]);
});

test.each<[string, Step[]]>([
  ['a note', [split(2), keys('100'), method(CASH), method(CARD), note(330)]],
  ['digits', [split(2), keys('100'), method(CASH), keys('115'), method(CARD), keys('330')]],
  ['a note, though it was first split by hand', [byHand, split(2), keys('100'), method(CASH), method(CARD), note(330)]],
  ['digits after "Split payment"', [split(2), keys('300'), byHand, keys('100'), method(CASH), method(CARD), keys('330')]],
])('after an equal split, the part whose payment type was chosen last is corrected by %s', (_, steps) =>
  expect(paidIn(after(steps))).toEqual([
    [CASH, 100],
    [CARD, 330],
  ]),
);

test.each<[string, Step[], number | null]>([
  ['a part that waits for its way to pay, though the one before has one', [split(3), method(CARD)], null],
  ['the last part', [split(2), method(CARD), method(UPI)], UPI],
  ['nothing yet', [], null],
])('a payment type is highlighted only once the active part has one: %s', (_, steps, lit) =>
  expect(litMethodOf(after(steps))).toBe(lit),
);

test.each<[string, Step[], unknown[]]>([
  ['a part in cash', [keys('50')], [[CASH, 50]]],
  ['a part in cash, but not the rest for which the card was only chosen', [keys('50'), method(CARD)], [[CASH, 50]]],
  ['a part in cash, but not "Rest in cash"', [keys('50'), payRestInCash], [[CASH, 50]]],
  ['a part in cash that was corrected once the card was chosen', [keys('50'), method(CARD), line(0), keys('150')], [[CASH, 150]]],
  ['a part in cash that was removed by mistake', [keys('50'), remove(0), method(CARD), undoRemovedLine], [[CASH, 50]]],
  ['of a split bill what has a way to pay', [split(2), method(CASH)], [[CASH, 215]]],
  [
    'the parts of a split bill, but not the last one, whose guest may still have to pay',
    [split(2), method(CASH), method(CARD)],
    [[CASH, 215]],
  ],
  [
    'a part that was removed by mistake and restored after the next one',
    [keys('50'), remove(0), byHand, keys('100'), method(CARD), undoRemovedLine],
    [
      [CASH, 50],
      [CARD, 100],
    ],
  ],
  ['of a bigger note, only the part that its guest had to pay', [split(4), note(200), method(CASH)], [[CASH, 107.5]]],
  ['of a note that was entered afterwards, the same', [split(4), method(CASH), line(0), note(200)], [[CASH, 107.5]]],
  [
    'parts by card that are bigger than the others, because a card gives no change',
    [split(3), keys('200'), method(CARD), method(UPI), line(1), keys('200')],
    [
      [CARD, 200],
      [UPI, 200],
    ],
  ],
  [
    'of a payment that was split, only its own part',
    [method(CARD), keys('200'), method(CASH), method(CARD), split(4)],
    [[CARD, 50]],
  ],
  ['no points, which another customer may not have', [keys('50'), points(130)], [[CASH, 50]]],
  ['a part in cash when points have paid the rest', [keys('50'), points(380)], [[CASH, 50]]],
  ['a part in cash, but not the rest that points have left', [keys('50'), points(130), payRestInCash], [[CASH, 50]]],
  ['not the one way that was chosen for all of it', [method(CASH)], []],
  ['nor when it was chosen again after "Split payment"', [method(CASH), byHand, method(CARD)], []],
  [
    'nor the rest in cash, whose amount grew when the card before it failed',
    [method(CARD), keys('100'), payRestInCash, remove(0), payRestInCash],
    [],
  ],
  [
    'nor the card, when the cash before it was given back',
    [keys('100'), method(CARD), line(0), remove(0), method(CARD), note(430)],
    [],
  ],
  [
    'nor the card, when the cash before it was cleared',
    [keys('100'), method(CARD), line(0), keys('clear'), line(1), note(430), remove(0)],
    [],
  ],
  ['nor the card, when the cash beside it was removed', [keys('100'), method(CARD), remove(0)], []],
  ['nor what was chosen in place of a card that failed', [method(CARD), keys('100'), method(CASH), remove(0), method(UPI)], []],
  ['nor a part that had no payment type before "Rest in cash"', [byHand, keys('50'), payRestInCash], []],
  ['nor an amount that was corrected after one more tap on its payment type', [keys('43'), method(CASH), keys('430')], []],
  ['nor what was split by mistake', [split(2), remove(1), method(CASH), note(430)], []],
  ['nor for what the points left', [points(130), method(CASH)], []],
  ['nor what was typed and cleared', [keys('50clear')], []],
])('going back to the bill keeps the money taken: %s', (_, steps, taken) => {
  const tender = after(steps);
  expect(paidIn({ ...tender, lines: partPayments(tender) })).toEqual(taken);
});

test.each<[string, number, Step[], unknown[]]>([
  ['the rest in cash', CASH, [method(CASH)], [50, 380]],
  ['a bigger note for it', CASH, [method(CASH), method(CASH), keys('400')], [50, 400]],
  ['what another guest has left', CASH, [method(CARD), keys('80'), method(CASH), note(500)], [50, 500]],
  ['a bigger note for "Rest in cash"', CASH, [payRestInCash, note(500)], [50, 500]],
  ['all of it on credit', CREDIT, [method(CREDIT)], [430]],
  ['more on credit, though the card had covered the rest', CREDIT, [method(CARD), method(CREDIT), keys('100')], [100]],
])('an earlier part payment stays, and the same payment type then pays %s', (_, id, steps, amounts) => {
  const paidBefore = partPayments(after([method(id), keys('50')]));
  const tender = steps.reduce<Tender>((before, step) => step(before, { ...bill, paidBefore }), tenderWith(paidBefore));
  expect(tender.lines.filter(({ methodId }) => methodId === id).map(({ amount }) => amount)).toEqual(amounts);
});

test('the rest in cash is put on the line of an earlier part payment that was cleared', () => {
  const { lines } = after([keys('50')]);
  const steps = [line(0), keys('clear'), payRestInCash];
  const tender = steps.reduce<Tender>((before, step) => step(before, { ...bill, paidBefore: lines }), tenderWith(lines));
  expect(paidIn(tender)).toEqual([[CASH, 430]]); // an empty line beside it would stop the sale
});

test('an earlier part payment stays when the bill shrinks to its amount', () => {
  const paidBefore = partPayments(after([method(CASH), keys('50')]));
  expect(partPayments(line(0)(tenderWith(paidBefore), { ...bill, total: 50, paidBefore }))).toEqual(paidBefore);
});

test.each<[string, Step]>([
  ['Cash', method(CASH)],
  ['Card', method(CARD)],
  ['Rest in cash', payRestInCash],
])('going back to the bill keeps an earlier part payment, but not the rest that "%s" covered', (_, step) => {
  const { lines } = after([method(CASH), keys('50')]);
  const settled = step(tenderWith(lines), { ...bill, paidBefore: lines });
  expect(tenderFiguresOf(settled.lines, basis).canValidatePayment).toBe(true);
  expect(partPayments(settled)).toEqual(lines);
});

test.each<[string, Step[], unknown[]]>([
  [
    'by card, and the rest in cash',
    [method(CARD), keys('100'), payRestInCash],
    [
      [CASH, 50],
      [CARD, 100],
    ],
  ],
  ['on the same line, and the rest by card', [line(0), keys('150'), method(CARD)], [[CASH, 150]]],
])('going back to the bill keeps an earlier part payment and another one, paid %s', (_, steps, paid) => {
  const { lines } = after([method(CASH), keys('50')]);
  const settled = steps.reduce<Tender>((tender, step) => step(tender, { ...bill, paidBefore: lines }), tenderWith(lines));
  expect(paidIn({ ...settled, lines: partPayments(settled) })).toEqual(paid);
});

test('points and credit are removed with their customer, and can’t be restored for the next one', () => {
  const paid = after([points(130), method(CASH)]);
  expect(paidIn(forgetCustomer(paid))).toEqual([[CASH, 300]]);
  expect(paidIn(forgetCustomer(after([points(130), method(CREDIT)])))).toEqual([]);
  expect(paidIn(undoRemovedLine(forgetCustomer(removePaymentLine(paid, 0))))).toEqual([[CASH, 300]]);
});

test('on a paid bill keys, notes and other methods do nothing', () => {
  const paid: Tender = { ...after([method(CARD)]), active: null };
  expect(paidIn([keys('5'), note(100), method(UPI)].reduce<Tender>((tender, step) => step(tender, bill), paid))).toEqual([
    [CARD, 430],
  ]);
});

test('removing a payment line keeps the active one active, and undo restores the line at its place', () => {
  const three = after([keys('100'), method(CARD), keys('200'), method(UPI)]);
  const without = removePaymentLine(three, 0);
  expect(without.lines[without.active!]?.methodId).toBe(UPI);
  expect(paidIn(undoRemovedLine(without))).toEqual(paidIn(three));
  expect(new Set(selectPaymentMethod(without, bill, CASH).lines.map(({ id }) => id)).has(without.removed!.line.id)).toBe(false);
});

test('selecting a payment line shows its amount, and the first digit replaces it', () => {
  const picked = after([keys('100'), method(CARD), line(0)]);
  expect(picked.entry).toBe('100.00');
  expect(paidIn(keys('7')(picked, bill))[0]).toEqual([CASH, 7]);
});

test.each([
  ['more than the bill by card', [[CARD, 431]], { nonCashOverBill: true }],
  [
    'a part without a payment type',
    [
      [CARD, 400],
      [null, 30],
    ],
    { remaining: 0, untyped: 30 },
  ],
  ['too little', [[CASH, 429.99]], { remaining: 0.01 }],
  [
    'points whose balance nobody could read',
    [
      [100, 10],
      [CASH, 420],
    ],
    { loyaltyProblem: 'payment.loyaltyBelowMinimum' },
  ],
])('%s does not settle the bill', (_, parts, expected) => {
  const lines = parts.map(([methodId = null, amount], id) => ({
    id,
    methodId,
    method: '',
    label: '',
    amount: amount!,
    note: '',
  }));
  const figures = tenderFiguresOf(lines, { ...basis, loyaltyBalance: null });
  expect(figures).toMatchObject({ canValidatePayment: false, ...expected });
});

test.each([
  ['nothing on credit', [[CASH, 60]], 'fullyPaid', 100, 0],
  [
    'a part on credit',
    [
      [CREDIT, 40],
      [CASH, 60],
    ],
    'paidAndCredit',
    60,
    40,
  ],
  ['more on credit than the bill', [[CREDIT, 150]], 'allCredit', 0, 100],
])('the bill is divided into paid and credit: %s', (_, parts, kind, paid, credit) => {
  const lines = parts.map(([methodId, amount], id) => ({
    id,
    methodId: methodId!,
    method: '',
    label: '',
    amount: amount!,
    note: '',
  }));
  expect(tenderFiguresOf(lines, { ...basis, total: 100 }).creditSplit).toEqual({ kind, paid, credit });
});
