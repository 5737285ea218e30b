// A bill has one total, to the last minor unit and whatever was sold: in the cart, on receipt and reprint, here and in the cloud.

import { expect, test } from 'vitest';
import { Entity } from '../../src/contracts/entities.ts';
import { roundMoney } from '../../src/rules/rounding.ts';
import { checkOrderTotals } from '../../src/rules/shop/billing/billTotals.ts';
import { sumOf, type TaxEntry } from '../../src/rules/shop/billing/linePricing.ts';
import type { SalesOrderPayload } from '../../src/rules/shop/billing/writeBill.ts';
import { readBill } from '../../src/rules/shop/receipts/billRecord.ts';
import { receiptOrderFromStoredOrder } from '../../src/rules/shop/receipts/storedReceipt.ts';
import { parseRecord, recordOf } from '../../src/rules/values.ts';
import { type Cart, createCart } from '../../src/ui/shop/billing/cart/cart.ts';
import { receiptOrderOf } from '../../src/ui/shop/billing/payment/receiptOrder.ts';
import { included, onTop } from '../support/cart.ts';
import { openPaperShop, type PaperShop, TEMPLATES } from '../support/papers/papers.ts';
import { toSell } from '../support/toSell.ts';
import { openUploadingTill } from '../support/uploadingTill.ts';

const CARTS = 2000;
const PATIENCE_MS = 5 * 60_000; // for a busy computer
const PRINTED = 20; // only every 20th receipt is drawn, because that takes longer than a sale
const CASH = 2;

const TAXES: readonly (readonly TaxEntry[])[] = [
  [],
  [included('CGST', 9), included('SGST', 9)],
  [onTop('CGST', 2.5), onTop('UTGST', 2.5)],
  [included('VAT', 20)],
  [included('GST', 28), onTop('Cess', 1)],
  [onTop('VAT', 7.5), { ...included('Old', 4), enabled: false }],
];

/** Random numbers that are the same in every run. */
function createDice(seed: number) {
  let last = seed;
  const below = (limit: number) => {
    last = (last * 48_271) % 2_147_483_647;
    return last % limit;
  };
  return { below, oneOf: <Side>(sides: readonly Side[]) => sides[below(sides.length)]! };
}
type Dice = ReturnType<typeof createDice>;

function fill(cart: Cart, { below, oneOf }: Dice, decimals: number): void {
  const amount = (most: number) => below(most * 10 ** decimals) / 10 ** decimals;
  const lines = 1 + below(8);
  for (let serverId = 1; serverId <= lines; serverId += 1) {
    const isWeighed = below(3) === 0;
    const modifiers = below(4) === 0 ? [{ uuid: 'm', name: 'Extra', price: amount(20) }] : [];
    const price = { sellingPrice: amount(1000), discountPercent: oneOf([0, 0, 5, 12.5, 33.33]) };
    cart.addProduct(
      toSell({ serverId, soldBy: isWeighed ? 1 : 0, taxes: oneOf(TAXES), ...price }),
      modifiers,
      (1 + below(5000)) / 1000,
    );
    const { id } = cart.view().items.at(-1)!;
    if (!isWeighed) cart.updateItemQuantity(id, 1 + below(12));
  }
  cart.setOrderDiscount(oneOf([null, { type: 'percentage', value: below(1010) / 10 }, { type: 'fixed', value: amount(300) }]));
  const service = { uuid: 'service', name: 'Service', type: 0, percentage: below(150) / 10 };
  const packing = { uuid: 'packing', name: 'Packing', type: 1, value: amount(30) };
  cart.setExtraCharges(oneOf([[], [], [service], [service, packing]]));
}

/** By how many minor units the parts of a bill miss its total. With charges, which are rounded separately, one unit is allowed. */
function missOf(bill: SalesOrderPayload, decimals: number): number {
  const minor = (value: number) => Math.round(value * 10 ** decimals);
  const lines = sumOf(bill.listOrderItems.map(({ netPrice }) => minor(netPrice)));
  const miss = Math.abs(lines + minor(bill.totalOtherCharges) + minor(bill.roundOff) - minor(bill.netPrice));
  return Math.max(0, miss - (bill.listOrderOtherCharges.length > 0 ? 1 : 0));
}

/** The total as it stands on the receipt after the sale, and on one that is printed from the stored bill. */
function printedTotals({ draw }: PaperShop, cart: Cart, bill: SalesOrderPayload, round: number, decimals: number): string[] {
  const saved = readBill(bill);
  const template = TEMPLATES[(round / PRINTED) % TEMPLATES.length]!;
  return [
    receiptOrderOf({ saved, lines: [], changeDue: 0, cart: cart.view() }),
    receiptOrderFromStoredOrder(saved, decimals),
  ].map((order) => {
    const [, total = 'no total'] = /"receipt-grand".*?"money">([^<]+)</.exec(draw({ order, template })) ?? [];
    return total;
  });
}

test(`each of ${CARTS} random bills has one total in the cart, on this computer and in the cloud`, {
  timeout: PATIENCE_MS,
}, async () => {
  const till = await openUploadingTill();
  const paper = await openPaperShop();
  const { shop } = paper;
  const cart = createCart({ shop: { ...shop, newUuid: () => crypto.randomUUID() }, draftTag: 'cart', backupTag: '' });
  const dice = createDice(20_261_230);
  const shown = new Map<string, number>();
  const wrong: SalesOrderPayload[] = [];
  for (let round = 0; round < CARTS; round += 1) {
    const decimals = dice.oneOf([0, 2, 3]);
    const roundOff = dice.below(5);
    shop.settings.storeBusinessSettings({ 'GENERAL.DECIMALPLACES': `${decimals}`, 'GENERAL.ROUNDOFF': `${roundOff}` });
    cart.clearCart();
    fill(cart, dice, decimals);
    const { netPrice } = cart.view().totals;
    const bill = cart.buildOrderPayload(netPrice > 0 ? [{ paymentTypeId: CASH, paymentAmountTendered: netPrice }] : []);
    if (missOf(bill, decimals) > 0 || checkOrderTotals(bill, decimals).length > 0) wrong.push(bill);
    shown.set(bill.uuid, netPrice);
    if (round % PRINTED === 0) {
      const total = shop.money.formatMoney(netPrice);
      expect(printedTotals(paper, cart, bill, round, decimals)).toEqual([total, total]);
    }
    await till.counter.ask('POST', '/v3/Sales/Order/Create', bill);
  }
  expect(wrong).toEqual([]);

  const { entities } = till.shop.repositories;
  const savedOf = (uuid: string) => parseRecord(entities.getByUuid(Entity.SalesOrder, uuid)?.json).netPrice;
  expect(new Map([...shown.keys()].map((uuid) => [uuid, savedOf(uuid)]))).toEqual(shown);

  await till.uploadAll();
  const onCloud = new Map<string, unknown>();
  for (const uuid of shown.keys()) onCloud.set(uuid, recordOf((await till.onCloud('bill', uuid))?.fields.body).netPrice);
  expect(onCloud).toEqual(shown);
  const { raw } = await till.transport.send({ method: 'GET', path: '/v1/Dashboard/Summary', purpose: 'online' });
  expect(recordOf(recordOf(recordOf(raw).data).today).netSales).toBe(roundMoney(sumOf([...shown.values()]), 2));
  await till.close();
});
