import { expect, test } from 'vitest';
import { type Answer, accepted, offline, openPageShop } from '../../../../test/support/pageShop.ts';
import { makeApiErrorShape } from '../../../contracts/requests.ts';
import type { JsonRecord } from '../../../rules/values.ts';
import { paymentNameOf } from './paymentName.ts';
import { createRefundDesk } from './refundDesk.ts';
import { isFullRefund } from './refundLines.ts';
import { refundPreviewOf } from './refundPreview.ts';

const piece = (uuid: string, quantity: number, more: JsonRecord = {}) => ({
  uuid,
  quantity,
  price: 10,
  netPrice: quantity * 10,
  ...more,
});
const SALE = {
  salesOrderId: 7,
  uuid: 'sale',
  status: 1,
  netPrice: 90,
  totalDiscount: 10,
  listOrderItems: [
    piece('tea', 3, { refundedQuantity: 1 }),
    piece('fish', 2, { soldBy: 1 }),
    piece('soap', 1, { refundedQuantity: 1 }),
    piece('rice', 4),
  ],
  listOrderPayments: [
    { paymentTypeId: 2, paymentTotal: 60 },
    { paymentTypeId: 3, name: 'UPI', paymentAmountTendered: 30 },
  ],
};

async function openDesk(answer: Answer = () => accepted({ salesOrder: SALE }), orderId: number | null = 7) {
  const { shop, sent, time } = openPageShop({ answer });
  let done = 0;
  const onDone = () => (done += 1);
  const desk = createRefundDesk({ ...shop, orderId, onDone });
  const close = desk.open?.();
  while (desk.view().isLoading) await Promise.resolve();
  return { desk, sent, time, close, timesDone: () => done, catalog: shop.calls.catalog };
}

test('a refund can be started and booked while the server leaves other requests unanswered', async () => {
  const answered = ['/v3/Sales/Order/Get/7', '/v3/Sales/Order/Refund'];
  const answer: Answer = ({ url }) => (answered.includes(url) ? accepted({ salesOrder: SALE }) : new Promise(() => undefined));
  const { shop, time } = openPageShop({ answer });
  const desk = createRefundDesk({ ...shop, orderId: 7, onDone: () => undefined });
  desk.open?.();
  await time.advance(0);
  expect(desk.view().isLoading).toBe(false);
  answered.shift();
  desk.tick(0);
  desk.write('Torn');
  const booked = desk.submitRefund();
  await time.advance(2000);
  expect(await booked).toBe(true);
});

test('items are picked by the piece up to what is left, and weighed ones as a whole', async () => {
  const { desk } = await openDesk();
  const picked = () => desk.view().lines.map(({ selected, quantity }) => (selected ? quantity : null));
  desk.tick(0);
  desk.tick(1);
  desk.tick(2); // nothing is left of this line
  for (const at of [0, 0, 1, 3]) desk.count(at, -1);
  expect(picked()).toEqual([1, 2, null, null]);
  desk.count(0, 1);
  desk.count(0, 1); // one of three was refunded before
  expect(picked()).toEqual([2, 2, null, null]);
  desk.tickAll();
  expect([picked(), isFullRefund(desk.view().lines)]).toEqual([[2, 2, null, 4], true]);
  desk.count(3, -1);
  expect(isFullRefund(desk.view().lines)).toBe(false);
  desk.tickAll(); // a line counts as picked whatever its quantity
  expect(picked()).toEqual([null, null, null, null]);
});

test('items that another till has just refunded can’t be picked', async () => {
  const asItIsNow = { ...SALE, listOrderItems: [piece('tea', 3, { refundedQuantity: 3 })] };
  const { desk } = await openDesk(({ params }) => accepted({ salesOrder: params?.whole ? asItIsNow : SALE })); // else a stored copy may answer
  desk.tickAll();
  expect(desk.view().lines.filter(({ selected }) => selected)).toEqual([]);
});

test('items that another till refunds meanwhile are not refunded again, and a refund whose answer was lost can be retried', async () => {
  let refundedQuantity = 0;
  const answers: Answer[] = [() => offline, () => accepted()];
  const { desk, sent } = await openDesk((request) =>
    request.url.endsWith('/Refund')
      ? answers.shift()!(request)
      : accepted({ salesOrder: { ...SALE, listOrderItems: [piece('tea', 3, { refundedQuantity })] } }),
  );
  const press = () => {
    desk.write('Torn');
    return desk.submitRefund();
  };
  desk.tickAll();
  refundedQuantity = 1;
  expect(await press()).toBe(false);
  expect(desk.view()).toMatchObject({
    problem: { key: 'orders.previousRefundExists' },
    lines: [{ availableQty: 2, selected: false }],
  });
  expect(sent.filter(({ method }) => method === 'POST')).toEqual([]);
  desk.tickAll();
  expect(await press()).toBe(false);
  refundedQuantity = 3; // the refund was booked, but its answer got lost
  expect(await press()).toBe(true);
});

test('a partial refund takes off its share of the sale’s discount, and is paid back in the ways the sale was paid', async () => {
  const { desk } = await openDesk();
  desk.tick(0);
  const { sold, lines } = desk.view();
  const preview = (roundOffMode: number) => refundPreviewOf(sold!, lines, { roundOffMode, decimals: 2 });
  expect(preview(0)).toMatchObject({ subtotal: 20, net: 20, orderDiscountShare: 2, total: 18, roundOff: 0, totalQty: 2 });
  expect(preview(0).payments).toMatchObject([{ amount: 12 }, { amount: 6, payment: { name: 'UPI' } }]);
  expect(preview(0).lineAmounts).toEqual([20, null, null, null]);
});

test.each([
  [null, '', 'orders.cash'],
  [2, '', 'payNames.cash'],
  [7, 'UPI', 'UPI'],
  [7, '', 'shift.otherType'], // a type that the shop has deleted since
])('money paid back by payment type %j, "%s", is labelled %s', (paymentTypeId, name, shown) => {
  expect(paymentNameOf((key) => key, { paymentTypeId, name })).toBe(shown);
});

const refused = (errorList: unknown, message = 'No') => ({
  ok: false as const,
  error: { ...makeApiErrorShape(message, 'BUSINESS_ERROR'), errorList },
});

test.each<[string, Answer | undefined, number | null, object]>([
  ['no sale', undefined, null, { key: 'orders.noOrderId' }],
  ['a refund', () => accepted({ salesOrder: { ...SALE, status: 2 } }), 7, { key: 'orders.onlyCompletedRefund' }],
  ['an unreachable sale', () => offline, 7, { words: expect.stringContaining('internet') }],
])('the screen says why %s can’t be refunded', async (_, answer, orderId, problem) => {
  const { desk } = await openDesk(answer, orderId);
  expect(desk.view()).toMatchObject({ sold: null, problem });
});

test('a refused refund keeps what was picked, and a successful one returns to the bills after a moment', async () => {
  const answers = [refused(['Till closed', { errors: ['Too late', 'Too much'] }, { errors: [] }]), accepted()];
  const { desk, sent, time, timesDone, catalog } = await openDesk(({ url }) =>
    url.endsWith('/Refund') ? answers.shift()! : accepted({ salesOrder: SALE }),
  );
  desk.tick(3);
  desk.write('  ');
  expect(await desk.submitRefund()).toBe(false);
  expect(sent.filter(({ method }) => method !== 'GET')).toEqual([]); // a blank is no reason
  desk.write(' Torn ');
  expect(await desk.submitRefund()).toBe(false);
  expect(desk.view()).toMatchObject({ reason: ' Torn ', problem: { words: 'Till closed. Too late, Too much' } });
  const productsRead = catalog.catalogVersion();
  expect(await desk.submitRefund()).toBe(true);
  expect(catalog.catalogVersion()).toBeGreaterThan(productsRead); // the goods are back in stock
  expect(sent.at(-1)?.data).toMatchObject({
    originalOrderUUID: 'sale',
    reason: ' Torn ',
    items: [{ orderItemUUID: 'rice', refundQuantity: 4 }],
    channelType: 101,
  });
  await time.advance(1499);
  expect(timesDone()).toBe(0);
  await time.advance(1);
  expect(timesDone()).toBe(1);
});

test('a user who has left the refund is not taken to the bills', async () => {
  const { desk, time, close, timesDone } = await openDesk();
  desk.tick(3);
  desk.write('Torn');
  expect(await desk.submitRefund()).toBe(true);
  close?.();
  await time.advance(5000);
  expect(timesDone()).toBe(0);
});
