import { randomUUID } from 'node:crypto';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { BUSINESS, openTestShop, type TestShop } from '../../../../test/support/openTestShop.ts';
import { Entity } from '../../../contracts/entities.ts';
import { ConflictKind } from '../../../contracts/outbox.ts';
import { type JsonRecord, parseRecord } from '../../../rules/values.ts';
import { onlineOrderBillRefusal } from '../online/onlineOrderBill.ts';
import { createOrderUpdate } from './orderUpdate.ts';

let shop: TestShop;
beforeEach(async () => {
  shop = await openTestShop();
});
afterEach(() => shop.close());

const update = (body: unknown, deps = shop.deps) => createOrderUpdate(deps)(shop.ask({ body }));
const stored = (uuid: string) => {
  const { json, ...row } = shop.repositories.entities.getByUuid(Entity.SalesOrder, uuid)!;
  return { ...row, json: parseRecord(json) };
};
const waiting = (uuid: string) => shop.repositories.outbox.rowsOfEntity(uuid);
const refusal = (message: string) => ({ data: { code: -1, message } });
const cash = (amount: number) => [{ paymentTypeId: 2, paymentTotal: amount }];
const credit = (amount: number) => [{ paymentTypeId: 1, paymentTotal: amount }];

it('edits of a held bill change its one waiting upload', async () => {
  const shift = randomUUID();
  const customer = shop.addCustomer({ displayName: 'Ann' });
  const uuid = shop.sell({ customerUUID: customer, shiftUUID: shift, channelType: 101, receiptNumber: 'R1', title: 'Table 4' });
  const [before] = waiting(uuid);
  await shop.time.advance(60_000);

  const first = await update({ uuid: ` ${uuid} `, netPrice: 25, listOrderPayments: credit(25), receiptNumber: ' ' });
  expect(first).toMatchObject({
    data: { code: '0', salesOrder: { uuid, receiptNumber: 'R1', netPrice: 25, paymentStatus: 10, customerName: 'Ann' } },
  });
  expect(stored(uuid)).toMatchObject({ localOnly: 1, invoiceState: 'awaiting_payment' });

  await update({ uuid, listOrderPayments: cash(25), customerUUID: null });
  expect(stored(uuid)).toMatchObject({ invoiceState: 'pending_upload', json: { channelType: 102, title: 'Table 4', userId: 5 } });
  const [after, ...others] = waiting(uuid);
  expect(others).toEqual([]);
  expect(after).toMatchObject({ id: before!.id, createdAt: before!.createdAt, dependsOnUuids: shift, status: 'Pending' });
  const payload = parseRecord(after!.payloadJson);
  expect(payload).toMatchObject({ netPrice: 25, channelType: 102, title: 'Table 4', customerUUID: null, receiptNumber: 'R1' });
  expect(payload).not.toHaveProperty('paymentStatus');
});

it('an uploaded or unknown bill is left to the server', async () => {
  const uuid = shop.sell();
  shop.deliver(uuid);
  for (const bill of [uuid, randomUUID()])
    expect(await update({ uuid: bill })).toMatchObject({ passThrough: true, kind: 'online' });
});

it.each([
  ['no record', () => [], { data: { code: 101, errorList: [{ field: 'body' }] } }],
  ['no uuid', () => ({ uuid: 'x' }), { data: { code: 101, errorList: [{ field: 'uuid' }] } }],
  ['a refund', () => ({ status: 2 }), refusal('Only sales can be saved on this computer without the internet.')],
  ['no lines', () => ({ listOrderItems: [] }), { data: { code: 101, errorList: [{ field: 'orderItem' }] } }],
  [
    'credit without a customer',
    () => ({ listOrderPayments: credit(10) }),
    refusal('Credit Sale requires a customer. Please select a customer first.'),
  ],
  [
    'credit above the limit',
    () => ({ listOrderPayments: credit(10), customerUUID: shop.addCustomer({ enableCreditLimit: true, creditLimit: 9 }) }),
    refusal("This customer's credit limit would be passed"),
  ],
  [
    'an online order that is billed',
    () => {
      shop.sell({ onlineOrderId: 12, receiptNumber: 'R9', note: 'Online #3 · Ann' });
      return { onlineOrderId: 12 };
    },
    {
      data: {
        code: -1,
        message: 'Online order #3 is already billed. This bill was NOT saved. Clear the cart to start a new bill.',
        reason: 'onlineOrderBilled',
        data: { onlineOrderId: 12, orderNo: 3, status: 'Completed', statusId: 50, billedBy: 'R9' },
      },
    },
  ],
])('an update with %s is refused and changes nothing', async (_, change: () => JsonRecord | unknown[], answer) => {
  const uuid = shop.sell();
  const before = [stored(uuid), waiting(uuid)];
  const body = change();
  expect(await update(Array.isArray(body) ? body : { uuid, ...body })).toMatchObject(answer);
  expect([stored(uuid), waiting(uuid)]).toEqual(before);
});

it('an update is refused while the bill is uploading or in sync problems, and for a bill of another business', async () => {
  const uuid = shop.sell();
  const [row] = waiting(uuid);
  const { outbox } = shop.repositories;
  outbox.markInFlight(row!.id);
  expect(await update({ uuid })).toMatchObject(refusal('This bill is uploading now. Please try again in a moment.'));
  outbox.markConflict(row!.id, { kind: ConflictKind.Validation, message: 'no' });
  expect(await update({ uuid })).toMatchObject(refusal('This bill is in Sync problems. Retry it there first, then change it.'));
  shop.database.driver.run('UPDATE outbox SET businessId = 2');
  expect(await update({ uuid })).toMatchObject(refusal('This bill belongs to another business.'));
});

it('the stored bill stays unchanged when its upload starts during the update', async () => {
  const uuid = shop.sell();
  const before = stored(uuid);
  const outbox = { ...shop.repositories.outbox, updatePayloadIfWaiting: () => false };
  expect(await update({ uuid, netPrice: 99 }, { ...shop.deps, outbox })).toMatchObject(
    refusal('This bill is uploading now. Please try again in a moment.'),
  );
  expect(stored(uuid)).toEqual(before);
});

it('an online order counts as billed by another sale only, not by the same bill, a refund or a deleted bill', async () => {
  const uuid = shop.sell({ onlineOrderId: 12 });
  shop.sell({ onlineOrderId: 12, status: 2 });
  shop.sell({ onlineOrderId: 13 });
  shop.repositories.entities.markDeleted(Entity.SalesOrder, shop.sell({ onlineOrderId: 12 }));
  expect(onlineOrderBillRefusal(shop.deps, BUSINESS, { uuid: uuid.toUpperCase(), status: 1, onlineOrderId: 12 })).toBeNull();
  expect(await update({ uuid, onlineOrderId: '12' })).toMatchObject({ data: { code: '0' } });
});
