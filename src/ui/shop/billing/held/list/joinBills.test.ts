import { expect, test } from 'vitest';
import { orderTotals } from '../../../../../rules/shop/billing/billTotals.ts';
import { readHeldBill } from '../../../../base/bills/storedBills.ts';
import { type BillParts, joinBills } from './joinBills.ts';

const totalsOf = ({ items, orderDiscount, extraCharges }: BillParts) => orderTotals(items, orderDiscount, extraCharges, 0, 2);
function join(one: object, other: object) {
  const [own, others] = [readHeldBill({ ...one }), readHeldBill({ ...other })];
  const joined = joinBills(own, others, [...own.items, ...others.items], { totalsOf, decimals: 2 });
  return { ...joined, apart: totalsOf(own).netPrice + totalsOf(others).netPrice, together: totalsOf(joined).netPrice };
}

const goods = (sellingPrice: number, taxPercentage = 0, approachType = 1) => [
  { sellingPrice, taxes: [{ name: 'GST', taxPercentage, approachType }] },
];
const percent = (value: number) => ({ orderDiscount: { type: 'percentage', value } });
const amount = (value: number) => ({ orderDiscount: { type: 'fixed', value } });
const SERVICE = { uuid: 'service', name: 'Service', type: 0, value: 10 };
const PACKING = { uuid: 'packing', name: 'Packing', type: 1, value: 20 };

test.each<[string, object, object, object | null, number]>([
  ['on one of them', { items: goods(240) }, { items: goods(60), ...percent(20) }, amount(12), 288],
  ['on both', { items: goods(240), ...percent(10) }, { items: goods(60), ...amount(6) }, amount(30), 270],
  [
    'alike on both, as on the parts of a split bill',
    { items: goods(240), ...percent(10) },
    { items: goods(60), ...percent(10) },
    percent(10),
    270,
  ],
  ['on neither', { items: goods(240) }, { items: goods(60) }, null, 300],
  ['and taxes of another rate on top', { items: goods(240, 5) }, { items: goods(60, 18), ...percent(20) }, amount(13.16), 308.64],
  [
    'and taxes of another rate in the price',
    { items: goods(240, 5, 0) },
    { items: goods(60, 18, 0), ...percent(20) },
    amount(12),
    288,
  ],
  [
    'and a service charge that both ask',
    { items: goods(240, 5), extraCharges: [SERVICE] },
    { items: goods(60, 18), ...percent(20), extraCharges: [SERVICE] },
    amount(13.06),
    337.44,
  ],
])('two tables with a discount %s pay together what they would have paid apart', (_, one, other, discount, due) => {
  const { orderDiscount, apart, together } = join(one, other);
  expect({ orderDiscount }).toEqual(discount ?? { orderDiscount: null });
  expect(apart).toBeCloseTo(due, 2);
  expect(Math.abs(together - due)).toBeLessThan(0.011); // a paisa off may take two from the total
});

test('a percentage charge of one table isn’t applied to the other’s goods, and a fixed charge of both is asked once', () => {
  const one = { items: goods(240), extraCharges: [SERVICE, PACKING] };
  const { extraCharges, together } = join(one, { items: goods(60), extraCharges: [PACKING] });
  expect(extraCharges).toMatchObject([{ uuid: 'service', type: 1, value: 24 }, PACKING]);
  expect(together).toBe(344);
  expect(join(one, { items: goods(60), extraCharges: [SERVICE] })).toMatchObject({
    extraCharges: [SERVICE, PACKING],
    together: 350,
  });
});

test('a third table adds only its own service charge, in whatever order the bills are joined', () => {
  const charged = (price: number) => ({ items: goods(price), extraCharges: [SERVICE, PACKING] });
  const two = join({ items: goods(200) }, charged(100)); // 200 + 110 + 20
  expect(join(two, charged(300)).together).toBe(660);
  expect(join(charged(300), two).together).toBe(660);
  expect(join(two, join(charged(300), { items: goods(50) })).together).toBe(710);
});

test('two bills that cost nothing cost nothing when they are joined', () => {
  const free = goods(60).map((line) => ({ ...line, discountPercent: 100 }));
  expect(join({ items: goods(240), ...percent(100) }, { items: free })).toMatchObject({ ...percent(100), together: 0 });
  expect(join({ items: goods(0), ...percent(10) }, { items: free }).orderDiscount).toBeNull(); // and what they order next isn't free
});
