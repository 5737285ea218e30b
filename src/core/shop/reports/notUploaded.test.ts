import { randomUUID } from 'node:crypto';
import { expect, it } from 'vitest';
import { BUSINESS, openTestShop } from '../../../../test/support/openTestShop.ts';
import { ConflictKind, EntityType, Op } from '../../../contracts/outbox.ts';
import type { RouterReply } from '../../../contracts/requests.ts';
import { notUploadedOf, withStrip } from './notUploaded.ts';

it('adds up the sales and refunds that the server lacks', async () => {
  const shop = await openTestShop();
  const { outbox } = shop.repositories;
  const nothing = { bills: 0, amount: 0, refunds: 0, refundAmount: 0, oldestAt: null };
  shop.deliver(shop.sell());
  shop.queue(EntityType.Order, Op.Update, randomUUID(), { netPrice: 7 });
  expect(notUploadedOf(outbox, BUSINESS)).toEqual(nothing);

  const oldestAt = shop.time.clock.now();
  const parked = shop.sell({ netPrice: 100.005 });
  outbox.markConflict(outbox.rowsOfEntity(parked)[0]!.id, { kind: ConflictKind.Validation, message: 'no' });
  await shop.time.advance(1000);
  shop.sell({ netPrice: 50 });
  shop.sell({ netPrice: 9, status: 2 });
  shop.queue(EntityType.Order, Op.Create, randomUUID(), { netPrice: 'broken' });
  shop.queue(EntityType.Refund, Op.Create, randomUUID(), { request: { netPrice: 1 }, localNetPrice: -20 });
  shop.queue(EntityType.Refund, Op.Create, randomUUID(), { request: { totalRefund: 3 } });
  expect(notUploadedOf(outbox, BUSINESS)).toEqual({ bills: 3, amount: 150.01, refunds: 2, refundAmount: 23, oldestAt });
  expect(notUploadedOf(outbox, BUSINESS, 3)).toMatchObject({ amount: 150.005 });
  expect(notUploadedOf(outbox, BUSINESS + 1)).toEqual(nothing);
  shop.close();
  expect(notUploadedOf(outbox, BUSINESS)).toEqual(nothing); // no read succeeds any more
});

it('the sums of unsent bills are added to successful answers only, and only while something waits', () => {
  const notUploaded = { bills: 0, amount: 0, refunds: 1, refundAmount: 5, oldestAt: 1 };
  const unchanged: RouterReply[] = [
    { ok: true, data: { code: -1 } },
    { ok: true, data: [] },
    { ok: true, data: null },
    { ok: false, error: { message: '', type: 'FORBIDDEN', errorList: null, code: '0' } },
  ];
  for (const reply of unchanged) expect(withStrip(reply, notUploaded)).toBe(reply);
  const reply: RouterReply = { ok: true, data: { responseCode: 0, data: 1 } };
  expect(withStrip(reply, { ...notUploaded, refunds: 0 })).toBe(reply);
  expect(withStrip(reply, notUploaded)).toEqual({
    ok: true,
    data: { responseCode: 0, data: 1, desktopNotUploaded: notUploaded },
    meta: { source: 'network', notUploaded },
  });
});
