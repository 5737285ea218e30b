import { afterEach, beforeEach, expect, test } from 'vitest';
import { openTestShop, type TestShop } from '../../../../test/support/openTestShop.ts';
import { parseRecord, utcStamp } from '../../../rules/values.ts';
import { createOnlineOrderUsed, normalizeOrderCode } from './onlineOrderUsed.ts';

const BILL = 'c1f6f3f0-2a54-4a57-9d0c-0a4f6b2d9a11';

let shop: TestShop;
beforeEach(async () => {
  shop = await openTestShop();
});
afterEach(() => shop.close());

const use = (code: string, body: unknown = { orderUuid: BILL, receiptNumber: 1001 }) =>
  createOnlineOrderUsed(shop.deps)(shop.ask({ params: { code }, body }));
const queued = () => shop.deps.outbox.rowsOfEntity(BILL);

test('the code of an online order is reported once, after the upload of its bill', async () => {
  const usedUtc = utcStamp(shop.time.clock.now());
  const first = { used: true, alreadyMarked: false, usedUtc, receiptNumber: '1001', pendingUpload: true };
  expect(use('ab–12 3_x')).toMatchObject({ data: { code: '0', data: first } });
  await shop.time.advance(60_000);
  expect(use('other')).toMatchObject({ data: { data: { alreadyMarked: true, usedUtc } } });
  expect(queued()).toMatchObject([{ dependsOnUuids: BILL, priority: 7 }]);
  expect(parseRecord(queued()[0]?.payloadJson)).toEqual({ code: 'AB123X', orderUuid: BILL, receiptNumber: '1001' });

  shop.deliver(BILL);
  expect(use('other', { orderUUID: BILL })).toMatchObject({ data: { data: { alreadyMarked: false, receiptNumber: '' } } });
  expect(queued()).toHaveLength(1);
});

test.each([
  [' -–—_', { orderUuid: BILL }, 'code'],
  ['x'.repeat(65), { orderUuid: BILL }, 'code'],
  ['x'.repeat(64), { orderUuid: `${BILL}'` }, 'orderUuid'],
  ['x', null, 'orderUuid'],
])('the code "%s" with the bill %o is refused', (code, body, field) => {
  expect(use(code, body)).toMatchObject({ data: { code: 101, errorList: [{ field }] } });
  expect(queued()).toEqual([]);
});

test('a missing code is read as empty', () => expect(normalizeOrderCode(undefined)).toBe(''));
