import { expect, test } from 'vitest';
import { toSell } from '../../../../../test/support/toSell.ts';
import { type Discount, readDiscount, readTax } from '../../../../rules/shop/products/optionRecords.ts';
import { type CartItem, itemOfProduct, itemTaxOf, recalculateItem } from '../cart/cartItem.ts';
import {
  editOf,
  isTooLarge,
  type LineEdit,
  lessOne,
  oneMore,
  summaryOf,
  taxesInOrder,
  updateOf,
  withDiscount,
  withModifier,
  withQuantity,
  withTax,
} from './lineEdit.ts';

const OAT = { uuid: 'oat', name: 'Oat milk', price: 20 };
const GST = itemTaxOf(readTax({ uuid: 'gst', name: 'GST', percentage: 5, type: 0 }));
const SERVICE = itemTaxOf(readTax({ uuid: 'service', name: 'Service', percentage: 5, type: 1 }));
const TAXES = [GST, SERVICE];

const lineWith = (changes: Partial<CartItem> = {}, modifiers = [OAT]): CartItem =>
  recalculateItem(
    { ...itemOfProduct(toSell({ serverId: 1, title: 'Coffee', sellingPrice: 80 }), modifiers, 0), id: 1, ...changes },
    2,
  );

const WEIGHED = { soldBy: 1, modifiers: [], modifierPrice: 0 };

type Step = (edit: LineEdit, item: CartItem) => LineEdit;
const less: Step = (edit, item) => lessOne(edit, item, false);
const lessAllowed: Step = (edit, item) => lessOne(edit, item, true);
const more: Step = (edit) => oneMore(edit);
const type =
  (quantity: number): Step =>
  (edit, item) =>
    withQuantity(edit, item, quantity, false);

test.each<[string, Partial<CartItem>, readonly Step[], number, boolean]>([
  ['less without the right', { quantity: 3 }, [less], 3, true],
  ['one more taken back without it', { quantity: 3 }, [more, less], 3, false],
  ['an allowed step takes the refusal away', { quantity: 3 }, [less, more, less], 3, false],
  ['less typed without it', { quantity: 3 }, [type(2)], 3, true],
  ['as much typed', { quantity: 3 }, [type(3)], 3, false],
  ['more typed', { quantity: 3 }, [type(7)], 7, false],
  ['the last piece stays', { quantity: 1 }, [lessAllowed], 1, false],
  ['less of a weight', { ...WEIGHED, quantity: 2.25 }, [lessAllowed], 1.25, false],
  ['less than there is of it', { ...WEIGHED, quantity: 0.5 }, [lessAllowed], 0.001, false],
])('changing the quantity of a line: %s', (_, changes, steps, quantity, isDenied) => {
  const item = lineWith(changes);
  expect(steps.reduce((edit, step) => step(edit, item), editOf(item))).toMatchObject({ quantity, isDenied });
});

const off = (value: number, type = 1): Discount => readDiscount({ uuid: `${type}-${value}`, name: 'Off', type, value });

test('a fixed discount on a line becomes a percentage, and so grows with the quantity', () => {
  const item = lineWith({ quantity: 2 });
  const edit = withDiscount(editOf(item), item, off(25));
  expect(edit.discountPercent).toBe(12.5);
  expect(summaryOf({ ...edit, quantity: 4 }, item, [], 2).discount).toBe(50);
  const withShot = withModifier(editOf(item), { id: 'shot', name: 'Shot', price: 25 });
  expect(withDiscount(withShot, item, off(25)).discountPercent, 'also of what is added just now').toBe(10);
  expect(withDiscount(editOf(item), item, off(150, 0)).discountPercent).toBe(100);
  expect(withDiscount(edit, item, null)).toMatchObject({ discountUUID: null, discountPercent: 0 });
});

test('a fixed discount above the line’s price can’t be chosen, but stays where it was given before', () => {
  const item = lineWith({ quantity: 2 });
  const edit = editOf(item);
  expect([off(200), off(201), off(201, 0)].map((discount) => isTooLarge(discount, edit, item))).toEqual([false, true, false]);
  expect(isTooLarge(off(201), { ...edit, discountUUID: off(201).uuid }, item)).toBe(false);
});

test.each([
  ['added', 'service', 5, 105],
  ['included', 'gst', 4.76, 100],
])('the summary shows the amount of a tax that is %s', (_, uuid, amount, total) => {
  const item = lineWith();
  const summary = summaryOf(withTax(editOf(item), uuid), item, TAXES, 2);
  expect(summary).toMatchObject({ taxes: [{ uuid, amount }], total });
});

test('the saved line costs what the summary showed', () => {
  const item = lineWith({ quantity: 3, taxes: [{ uuid: 'gone', name: '', taxPercentage: 50, approachType: 1, enabled: true }] });
  const chosen = withModifier(withTax(withDiscount(editOf(item), item, off(33)), 'service'), {
    id: 'shot',
    name: 'Shot',
    price: 7.35,
  });
  const update = updateOf(chosen, TAXES);
  const { total } = summaryOf(chosen, item, TAXES, 2);
  expect(recalculateItem({ ...item, ...update }, 2).lineTotal).toBe(total);
  expect(update.taxes.map(({ uuid, enabled }) => [uuid, enabled])).toEqual([['gst', false], ['service', true]]); // biome-ignore format: a row each
  expect(editOf(recalculateItem({ ...item, ...update }, 2)).taxes).toEqual(new Set(['service']));
});

test('taxes that apply are listed above those that don’t', () => {
  expect(taxesInOrder(TAXES, new Set(['service'])).map(({ uuid }) => uuid)).toEqual(['service', 'gst']);
});
