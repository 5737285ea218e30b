import { expect, test } from 'vitest';
import { accepted, openPageShop } from '../../../../test/support/pageShop.ts';
import { makeApiErrorShape, type RouterReply } from '../../../contracts/requests.ts';
import { saidBy } from '../../base/said.ts';
import { createShift } from './shift.ts';
import { needsOpenShift, returnTargetOf } from './shiftGuard.ts';

function openShift(answer: (url: string) => RouterReply | Promise<RouterReply>) {
  const { shop, sent, logged } = openPageShop({ answer: ({ url }) => answer(url) });
  return { shift: createShift({ calls: shop.calls.shifts, money: shop.money, log: shop.log }), sent, logged };
}

test.each([
  [
    'as the till answers',
    { shift: { shiftExist: true, shiftNumber: 4, cashOnStart: 500 } },
    { shiftNumber: 4, cashOnStart: 500 },
  ],
  [
    'with its figures apart',
    { data: { uuid: 'a', summary: { totalNetSale: 9 } } },
    { uuid: 'a', figures: expect.objectContaining({ totalNetSale: 9 }) },
  ],
  [
    'with figures that are not known',
    { shift: { uuid: 'a', totalNetSale: null, desktopFiguresMissing: 'Not here yet.' } },
    { uuid: 'a', figures: null },
  ],
  ['none is open', { shift: { shiftExist: false } }, null],
])('the open shift is read: %s', async (_, reply, expected) => {
  const { shift } = openShift(() => accepted(reply));
  const found = await shift.refreshShiftDetail();
  if (expected) expect(found).toMatchObject(expected);
  else expect(found).toBeNull();
});

test('the answer to the newest request counts, even when an older one comes later', async () => {
  const waiting: ((reply: RouterReply) => void)[] = [];
  const { shift } = openShift(() => new Promise((done) => waiting.push(done)));
  const [first, second] = [shift.refreshShiftDetail(), shift.refreshShiftDetail()];
  waiting[1]?.(accepted({ shift: { uuid: 'new' } }));
  expect(await second).toMatchObject({ uuid: 'new' });
  waiting[0]?.(accepted({ shift: { uuid: 'old' } }));
  expect(await first).toMatchObject({ uuid: 'old' });
  expect(shift.view()).toMatchObject({ activeShift: { uuid: 'new' }, isLoading: false });
});

test('an answer that no shift is open is normal, and any other failure is logged', async () => {
  let message = 'No active shift';
  const { shift, logged } = openShift(() => ({ ok: false, error: makeApiErrorShape(message, 'BUSINESS_ERROR') }));
  expect(await shift.refreshShiftDetail()).toBeNull();
  expect(logged).toEqual([]);
  message = 'The drawer is on fire';
  expect(await shift.refreshShiftDetail()).toBeNull();
  expect(logged).toEqual(['shift.notRead']);
});

test('a refused close keeps the shift open, and cash can be taken out only during a shift', async () => {
  const refused: RouterReply = { ok: false, error: makeApiErrorShape('Not now', 'BUSINESS_ERROR') };
  const { shift, sent } = openShift((url) => (url.endsWith('Close') ? refused : accepted({ shift: { uuid: 'a' } })));
  const said = (error: unknown) => saidBy(error, 'shift.failedCloseShift');
  expect(await shift.handleCashOut({ amount: 5 }).catch(said)).toEqual({ words: 'No active shift for cash out' });
  expect(await shift.handleCloseShift(100).catch(said)).toEqual({ words: 'No active shift to close' });
  expect(sent).toEqual([]);

  await shift.refreshShiftDetail();
  await expect(shift.handleCloseShift(100.004, '  ')).rejects.toThrow('Not now');
  expect(sent.at(-1)).toMatchObject({ data: { uuid: 'a', cashOnEnd: 100, reason: null } });
  expect(shift.view()).toMatchObject({ activeShift: { uuid: 'a' }, isLoading: false });
  await shift.handleCashOut({ amount: 5, comment: ' ' });
  expect(sent.at(-2)).toMatchObject({ data: { shiftUUID: 'a', type: 2, comment: 'Cash Out' } });
});

test('opening a shift never returns to a finished bill, and only some screens need a shift', () => {
  expect(returnTargetOf('paymentSuccess', { orderId: 1 })).toBeNull();
  expect(returnTargetOf('orderDetail')).toEqual({ screen: 'orderDetail', data: {} });
  expect(['refund', 'reports'].map(needsOpenShift)).toEqual([true, false]);
});
