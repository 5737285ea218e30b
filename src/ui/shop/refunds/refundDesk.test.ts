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

test('who gives money back waits for no slow server: the rounding of today may come while he picks', async () => {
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

test('picks what is left, by the piece, and what was weighed whole', async () => {
  const { desk } = await openDesk();
  const picked = () => desk.view().lines.map(({ selected, quantity }) => (selected ? quantity : null));
  desk.tick(0);
  desk.tick(1);
  desk.tick(2); // nothing is left of it
  for (const at of [0, 0, 1, 3]) desk.count(at, -1);
  expect(picked()).toEqual([1, 2, null, null]);
  desk.count(0, 1);
  desk.count(0, 1); // one of three came back before
  expect(picked()).toEqual([2, 2, null, null]);
  desk.tickAll();
  expect([picked(), isFullRefund(desk.view().lines)]).toEqual([[2, 2, null, 4], true]);
  desk.count(3, -1);
  expect(isFullRefund(desk.view().lines)).toBe(false);
  desk.tickAll(); // all are picked, whatever their number
  expect(picked()).toEqual([null, null, null, null]);
});

test('what another till has just taken back is not taken back again, however slow the line is', async () => {
  const asItIsNow = { ...SALE, listOrderItems: [piece('tea', 3, { refundedQuantity: 3 })] };
  const { desk } = await openDesk(({ params }) => accepted({ salesOrder: params?.whole ? asItIsNow : SALE })); // else what was kept may answer
  desk.tickAll();
  expect(desk.view().lines.filter(({ selected }) => selected)).toEqual([]);
});

test('what another till pays back while the reason is typed is not paid again, and a lost answer stops nobody', async () => {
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
  refundedQuantity = 3; // it was booked, and nobody has said so
  expect(await press()).toBe(true);
});

test('takes the discount of the whole sale off in proportion, and pays back as it was paid', async () => {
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
  [7, '', 'shift.otherType'], // the shop has deleted it since
])('names the way back of payment type %j, "%s", as %s', (paymentTypeId, name, shown) => {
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
])('says why %s can not be refunded', async (_, answer, orderId, problem) => {
  const { desk } = await openDesk(answer, orderId);
  expect(desk.view()).toMatchObject({ sold: null, problem });
});

test('a refusal keeps what was picked, and the next try leads back to the bills once it was read', async () => {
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
  expect(catalog.catalogVersion()).toBeGreaterThan(productsRead); // the goods are on the shelf again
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

test('nobody who has gone elsewhere is led to the bills', async () => {
  const { desk, time, close, timesDone } = await openDesk();
  desk.tick(3);
  desk.write('Torn');
  expect(await desk.submitRefund()).toBe(true);
  close?.();
  await time.advance(5000);
  expect(timesDone()).toBe(0);
});
