import { expect, test } from 'vitest';
import type { KeypadKey } from '../../../../kit/fields/typing/keypadText.ts';
import { allBy, payingOf } from './paymentChoice.ts';
import * as money from './takeMoney.ts';

const [CREDIT, CASH, CARD] = [1, 2, 7];
const METHODS = [
  { id: CASH, name: 'Cash' },
  { id: CARD, name: 'Card' },
  { id: CREDIT, name: 'Credit' },
];

type Act = (taking: money.Taking, bill: money.BillToPay) => money.Taking;

const keys =
  (text: string): Act =>
  (taking, bill) =>
    [...text].reduce((before, key) => money.pressKey(before, bill, (key === '<' ? 'back' : key) as KeypadKey), taking);
const choose =
  (id: number): Act =>
  (taking, bill) =>
    money.chooseMethod(taking, bill, id);
const note =
  (amount: number): Act =>
  (taking) =>
    money.takeNote(taking, amount);
const split: Act = money.payInParts;
const add: Act = money.addSplitLine;

function take(total: number, acts: readonly Act[], hasCustomer = false) {
  const bill = { total, decimals: 2, methods: METHODS, hasCustomer };
  const taking = acts.reduce((before, act) => act(before, bill), money.startTaking(bill, null));
  return { ...money.takingFigures(taking, bill), ...money.settle(taking, bill) };
}

test.each<[string, readonly Act[], string]>([
  ['digits take the place of the total that nobody typed', [keys('500')], '500'],
  ['a point does too', [keys('.5')], '0.5'],
  ['no more decimals than the money has, and one point', [keys('12.3.45')], '12.34'],
  ['a nought in front counts for nothing', [keys('05')], '5'],
  ['thousands are typed with their comma', [keys('01,250.5')], '1250.5'],
  ['the last character of the total can be taken off', [keys('<')], '43'],
  ['a note twice is one note', [note(100), note(100)], '100'],
  ['digits take the place of a note', [note(100), keys('20')], '20'],
  ['cleared', [(taking, bill) => money.pressKey(taking, bill, 'clear')], ''],
  ['a card takes no amount', [choose(CARD), keys('9')], '430'],
])('entering the money received: %s', (_, acts, entry) => {
  expect(take(430, acts).taking.entry).toBe(entry);
});

const part = (paymentTypeId: number, method: string, amount: number, change = 0) => ({
  ...{ paymentTypeId, method, amount, tendered: amount + change, change },
});

test.each<[string, number, readonly Act[], object]>([
  ['at once: cash, to the last paisa', 430, [], allBy({ id: CASH, name: 'Cash' }, 430)],
  ['a bigger note', 430, [note(500)], { payments: [{ ...part(CASH, 'Cash', 500), change: 70 }], tendered: 500, change: 70 }],
  ['a card', 430, [choose(CARD)], allBy({ id: CARD, name: 'Card' }, 430)],
  ['nothing to pay', 0, [], allBy({ id: CASH, name: 'Cash' }, 0)],
  [
    'a card, and cash with change',
    1000,
    [split, choose(CARD), keys('600'), add, keys('500'), add],
    { payments: [part(CARD, 'Card', 600), part(CASH, 'Cash', 400, 100)], tendered: 1100, change: 100 },
  ],
  [
    'no more of a card than is left',
    0.3,
    [split, keys('.1'), add, choose(CARD), keys('5'), add],
    { payments: [part(CASH, 'Cash', 0.1), part(CARD, 'Card', 0.2)], tendered: 0.3, change: 0 },
  ],
])('%s settles the bill', (_, total, acts, choice) => {
  expect(take(total, acts).choice).toEqual(choice);
});

test.each<[string, readonly Act[], object]>([
  ['too little cash', [keys('42')], { isShort: true }],
  ['no cash', [keys('0')], { isReady: false }],
  ['a part of the bill', [split, keys('100'), add], { remaining: 330, canAdd: false }],
  ['a part that was taken off again', [split, keys('430'), add, (taking) => money.removePart(taking, 0)], { remaining: 430 }],
])('%s does not settle the bill', (_, acts, figures) => {
  expect(take(430, acts)).toMatchObject({ choice: null, ...figures });
});

test('credit needs a customer: without one it can’t be chosen, and the cashier is told', () => {
  const refused = take(430, [choose(CREDIT)]);
  expect([refused.taking.method?.id, refused.taking.needsCustomer]).toEqual([CASH, true]);
  expect(take(430, [choose(CREDIT)], true).choice?.payments).toEqual([part(CREDIT, 'Credit', 430)]);

  const parts = take(430, [split, choose(CREDIT), keys('430'), add], true).taking;
  const afterwards = money.settle(parts, { total: 430, decimals: 2, methods: METHODS, hasCustomer: false }); // the customer was taken off the bill
  expect([afterwards.choice, afterwards.taking.needsCustomer]).toEqual([null, true]);
});

test('changing the payment type of one part keeps the others, and forgets the cash counted for it', () => {
  const [cash, card] = [METHODS[0]!, METHODS[1]!];
  const parts = [part(CREDIT, 'Credit', 130), part(CASH, 'Cash', 300, 200)];
  expect(money.payPartBy(card, parts, 1, 430)).toEqual([parts[0], part(CARD, 'Card', 300)]);
  expect(money.payPartBy(cash, [{ ...part(CASH, 'Cash', 500), change: 70 }], 0, 430)).toEqual([part(CASH, 'Cash', 430)]);
  expect(money.payPartBy(card, [], 0, 430)).toEqual([part(CARD, 'Card', 430)]);
});

test.each<[string, money.Taking['parts'], object]>([
  ['nothing chosen', [], { payments: [part(CASH, 'Cash', 430)], open: 0 }],
  ['counted for this sum', [{ ...part(CASH, 'Cash', 500), change: 70 }], { tendered: 500, change: 70, open: 0 }],
  ['counted for another sum', [{ ...part(CASH, 'Cash', 500), change: 10 }], { payments: [part(CASH, 'Cash', 430)], open: 0 }],
  ['a card, for another sum', [part(CARD, 'Card', 90)], { payments: [part(CARD, 'Card', 430)], open: 0 }],
  ['parts', [part(CARD, 'Card', 200), part(CASH, 'Cash', 230, 20)], { tendered: 450, change: 20, open: 0 }],
  ['parts of less', [part(CARD, 'Card', 200), part(CASH, 'Cash', 185)], { tendered: 385, open: 45 }],
  ['parts of more', [part(CARD, 'Card', 200), part(CASH, 'Cash', 285)], { payments: [part(CARD, 'Card', 200)], open: 230 }],
  ['parts of much more', [part(CARD, 'Card', 500), part(CASH, 'Cash', 85)], { payments: [], open: 430 }],
])('how a bill of 430 is paid: %s', (_, payBy, paying) => {
  expect(payingOf(payBy, { total: 430, decimals: 2, methods: METHODS })).toMatchObject(paying);
});

test('counting the rest of a bill starts with the parts counted before', () => {
  const bill = { total: 430, decimals: 2, methods: METHODS, hasCustomer: false };
  const counted = [part(CARD, 'Card', 200), part(CASH, 'Cash', 185)];
  const taking = money.startTaking(bill, null, counted);
  expect(taking).toMatchObject({ entry: '45', method: { id: CASH } });
  expect(money.settle(add(taking, bill), bill).choice?.payments).toEqual([...counted, part(CASH, 'Cash', 45)]);
});
