// A customer who has lost his receipt gets the same one again, out of what this computer keeps.

import { randomUUID } from 'node:crypto';
import { expect, test } from 'vitest';
import { Entity } from '../../src/contracts/entities.ts';
import { snapshotKey } from '../../src/core/db/pullSnapshots.ts';
import { receiptOrderFromStoredOrder } from '../../src/rules/shop/receipts/storedReceipt.ts';
import { isRecord } from '../../src/rules/values.ts';
import { cartBody } from '../support/cart.ts';
import { openPaperShop, TEMPLATES } from '../support/papers/papers.ts';
import { CUSTOMER, sellEverything } from '../support/papers/sales.ts';
import { openUploadingTill } from '../support/uploadingTill.ts';

const WAYS_TO_PAY = ['Credit', 'Cash', 'UPI'];

test('a reprint without the internet is the first print, in every form', async () => {
  const till = await openUploadingTill();
  for (const [at, name] of WAYS_TO_PAY.entries()) {
    const serverId = [1, 2, 7][at]!;
    const json = { paymentTypeId: serverId, name };
    till.shop.repositories.entities.upsertFromServer(Entity.PaymentType, {
      uuid: name,
      serverId,
      businessId: till.session!.businessId,
      json,
    });
  }
  const paper = await openPaperShop('en', { 'GENERAL.ENABLEDININGOPTION': '0' }); // its name is the server's to tell
  const { order, bill } = sellEverything(paper);
  const { ask } = till.counter;
  await ask('POST', '/v3/Customer/Create', { uuid: CUSTOMER, displayName: paper.texts.customer });
  await ask('POST', '/v3/Sales/Order/Create', bill);
  const { salesOrder } = await ask('GET', `/v3/Sales/Order/Get/${bill.uuid}`);
  const stored = receiptOrderFromStoredOrder(isRecord(salesOrder) ? salesOrder : {});

  const settings = { showCustomerName: true, showOrderComment: true, showBalanceAmount: true, showOrderBarCode: 1 };
  for (const template of TEMPLATES) {
    const [again, first] = [stored, order].map((printed) =>
      paper.draw({ order: printed, template, settings }).split(/(?=<div|<tr)/),
    );
    expect(again).toEqual(first);
  }
  await till.close();
});

test('a refund made without the internet says on its paper that it is one, and who has made it', async () => {
  const till = await openUploadingTill();
  const { userId, businessId } = till.session!;
  till.shop.deps.kv?.set(snapshotKey(businessId, 'employee'), JSON.stringify([{ employeeId: userId, displayName: 'Meena' }]));
  const { ask } = till.counter;
  const sale = cartBody({ lines: [{ sellingPrice: 40, quantity: 2 }] });
  await ask('POST', '/v3/Sales/Order/Create', sale);
  const items = sale.listOrderItems.map((line) => ({ orderItemUUID: line.uuid, refundQuantity: 2 }));
  const uuid = randomUUID();
  await ask('POST', '/v3/Sales/Order/Refund', { uuid, originalOrderUUID: sale.uuid, reason: 'Sour', items });

  const paper = await openPaperShop();
  const saysRefund = async (id: string) => {
    const { salesOrder } = await ask('GET', `/v3/Sales/Order/Get/${id}`);
    expect(salesOrder).toMatchObject({ createdBy: 'Meena' });
    const order = receiptOrderFromStoredOrder(isRecord(salesOrder) ? salesOrder : {});
    return TEMPLATES.map((template) => paper.draw({ order, template }).includes('class="mark">Refund<'));
  };
  expect(await saysRefund(uuid)).toEqual(TEMPLATES.map(() => true));
  expect(await saysRefund(sale.uuid)).toEqual(TEMPLATES.map(() => false));
  await till.close();
});
