// Sales as a till makes them, from the first line in the cart to the record that the receipt is printed from.

import { linesOf } from '../../../src/rules/shop/billing/billParts.ts';
import { type TaxEntry, totalOf } from '../../../src/rules/shop/billing/linePricing.ts';
import { changeFromCash, type PaymentLine, paymentsToSave } from '../../../src/rules/shop/billing/payment/tender.ts';
import type { SalesOrderPayload } from '../../../src/rules/shop/billing/writeBill.ts';
import { readCustomer } from '../../../src/rules/shop/customers/customerRecord.ts';
import { readBill } from '../../../src/rules/shop/receipts/billRecord.ts';
import type { ReceiptOrder } from '../../../src/rules/shop/receipts/receiptOrder.ts';
import { receiptOrderFromStoredOrder } from '../../../src/rules/shop/receipts/storedReceipt.ts';
import { computeRefund } from '../../../src/rules/shop/refunds/refundComputation.ts';
import type { JsonRecord } from '../../../src/rules/values.ts';
import type { ItemModifier } from '../../../src/ui/base/bills/storedBills.ts';
import type { Shop } from '../../../src/ui/base/shop.ts';
import { type Cart, createCart } from '../../../src/ui/shop/billing/cart/cart.ts';
import { receiptOrderOf } from '../../../src/ui/shop/billing/payment/receiptOrder.ts';
import { included, onTop } from '../cart.ts';
import { type Goods, toSell } from '../toSell.ts';
import type { ShopTexts } from './shopTexts.ts';

/** `everything`: discounts, two taxes, charges, round-off, points, a split payment, a rest on credit, a table, a note. `big`: amounts of many digits. */
export type SaleKind = 'plain' | 'everything' | 'credit' | 'refund' | 'cancelled' | 'big';
export const SALE_KINDS: readonly SaleKind[] = ['plain', 'everything', 'credit', 'refund', 'cancelled', 'big'];

export interface Selling {
  readonly shop: Shop;
  readonly texts: ShopTexts;
  /** The taxes in the shop's country that together make this percentage. */
  taxes(percent: number, isIncluded: boolean): readonly TaxEntry[];
}

export interface Sold {
  readonly product: Goods;
  readonly quantity: number;
  readonly modifiers?: readonly ItemModifier[];
  readonly comment?: string;
}

/** A payment without an amount pays the rest. */
type Paid = readonly (readonly [methodId: number, label: string, amount?: number])[];

const [CREDIT, CASH, UPI] = [1, 2, 5]; // the ids of the demo shop's payment types
const [UNPAID, PAID, PARTLY_PAID] = [10, 11, 12];
export const CUSTOMER = '5b0c4e3a-3d0e-4c51-9f5e-2f1b7c9d1a10';
const CANCELLED = 3;

export const productUuidOf = (at: number): string => `5b0c4e3a-3d0e-4c51-9f5e-2f1b7c9d1b${10 + at}`;
const NUMBER = { receiptNumber: '10494' };
const SOLD_AT = Date.UTC(2026, 11, 30, 8, 17);

export const indianTaxes: Selling['taxes'] = (percent, isIncluded) => {
  const tax = isIncluded ? included : onTop;
  return [tax('CGST', percent / 2), tax('SGST', percent / 2)];
};
export const vat: Selling['taxes'] = (_, isIncluded) => [(isIncluded ? included : onTop)('VAT', 5)];

function fillCart({ shop, texts }: Selling, lines: readonly Sold[]): Cart {
  const cart = createCart({ shop, draftTag: 'paper', backupTag: '' });
  cart.clearCart();
  cart.setDiningOption({ id: 1, name: texts.dineIn });
  lines.forEach(({ product, quantity, modifiers, comment = '' }, at) => {
    cart.addProduct(toSell({ serverId: at + 1, uuid: productUuidOf(at), ...product }), modifiers, quantity);
    const { id } = cart.view().items.at(-1)!;
    if (!product.soldBy) cart.updateItemQuantity(id, quantity);
    cart.updateItemComment(id, comment);
  });
  return cart;
}

export interface PaidSale {
  /** The record that the receipt is printed from. */
  readonly order: ReceiptOrder;
  /** The bill as it is uploaded, and as the server returns it. */
  readonly bill: SalesOrderPayload;
  readonly saved: JsonRecord;
}

function pay({ shop }: Selling, cart: Cart, paid: Paid, server: JsonRecord): PaidSale {
  const view = cart.view();
  const total = view.totals.netPrice;
  const decimals = shop.money.getMoneyDecimals();
  let left = total;
  const lines = paid.map(([methodId, label, amount = left], id): PaymentLine => {
    left = shop.money.roundAtDecimals(left - amount);
    return { id, method: label, methodId, label, amount, note: '' };
  });
  const changeDue = changeFromCash(lines, total, decimals);
  const bill = cart.buildOrderPayload(paymentsToSave(lines, changeDue, decimals));
  const saved = { ...bill, paymentStatus: PAID, channelType: 102, ...server };
  const order = receiptOrderOf({ saved: readBill(saved), lines, changeDue, cart: view });
  return { order, bill, saved };
}

/** A sale of these lines, paid in cash. */
export const sellLines = (selling: Selling, lines: readonly Sold[]): ReceiptOrder =>
  pay(selling, fillCart(selling, lines), [[CASH, selling.texts.cash]], NUMBER).order;

function plainCart(selling: Selling): Cart {
  const { texts } = selling;
  const taxes = selling.taxes(5, true);
  return fillCart(selling, [
    { product: { title: texts.coffee, sellingPrice: 40, taxes }, quantity: 2 },
    { product: { title: texts.puff, sellingPrice: 30, taxes }, quantity: 1 },
    { product: { title: texts.milk, sellingPrice: 58 }, quantity: 1 },
  ]);
}

function fullCart(selling: Selling): Cart {
  const { texts } = selling;
  const [low, high] = [selling.taxes(5, true), selling.taxes(18, false)];
  const oil = {
    title: texts.oil,
    sellingPrice: 348,
    discountPercent: 10,
    skuCode: 'OL-114',
    barCode: '8901234567894',
    taxes: low,
  };
  const rice = { title: texts.rice, sellingPrice: 640, skuCode: 'RI-005', barCode: '8901234500014', taxes: low };
  const cart = fillCart(selling, [
    {
      product: { title: texts.coffee, sellingPrice: 40, skuCode: 'CF-001', taxes: low },
      quantity: 2,
      modifiers: [
        { uuid: 'm1', name: texts.oatMilk, price: 20 },
        { uuid: 'm2', name: texts.hot, price: 0 },
      ],
      comment: texts.note,
    },
    { product: oil, quantity: 1 },
    { product: rice, quantity: 2 },
    { product: { title: texts.tomatoes, sellingPrice: 32, soldBy: 1, skuCode: 'VG-012' }, quantity: 0.75 },
    { product: { title: texts.soap, sellingPrice: 99, skuCode: 'HM-220', barCode: '8901234511119', taxes: high }, quantity: 1 },
  ]);
  cart.setOrderDiscount({ type: 'fixed', value: 50 });
  cart.setExtraCharges([{ uuid: 'c', serverId: 1, name: 'Delivery', type: 1, percentage: null, value: 40, amount: null }]);
  cart.setCustomer(
    readCustomer({ uuid: CUSTOMER, displayName: texts.customer, mobileNumber: texts.mobile, address: texts.home }),
  );
  cart.setOrderNote(`${texts.note} · Deliver to: ${texts.deliverTo}`);
  return cart;
}

/** A sale without a customer, paid in cash with change. */
export const sellPlain = (selling: Selling, server: JsonRecord = NUMBER): PaidSale =>
  pay(selling, plainCart(selling), [[CASH, selling.texts.cash, 200]], server);

/** With everything that a bill can have; partly on credit. */
export function sellEverything(selling: Selling, server: JsonRecord = {}): PaidSale {
  const { cash, card, credit } = selling.texts;
  const parts = [
    [CASH, cash, 1000],
    [UPI, card, 500],
    [CREDIT, credit],
  ] as const;
  return pay(selling, fullCart(selling), parts, { paymentStatus: PARTLY_PAID, ...server });
}

const SALES: Readonly<Record<SaleKind, (selling: Selling) => ReceiptOrder>> = {
  plain: (selling) => sellPlain(selling, { receiptNumber: '10495', invoiceNo: 'GM-26/02932' }).order,

  everything: (selling) => sellEverything(selling, { ...NUMBER, loyaltyPointEarned: 17.2, loyaltyBalance: 342.5 }).order,

  credit: (selling) =>
    pay(selling, plainCart(selling), [[CREDIT, selling.texts.credit]], { ...NUMBER, paymentStatus: UNPAID }).order,

  refund(selling) {
    const { saved } = pay(selling, plainCart(selling), [[CASH, selling.texts.cash]], {});
    const lines = linesOf(saved);
    const result = computeRefund({
      original: saved,
      items: lines.map(({ uuid, quantity }) => ({ orderItemUUID: uuid, refundQuantity: quantity })),
      priorRefunds: [],
      roundOffMode: 0,
      decimals: selling.shop.money.getMoneyDecimals(),
      newUuid: selling.shop.newUuid,
    });
    if (!result.refund) throw new Error(result.errors.join());
    return stored(selling, { ...result.refund, receiptNumber: '10497', refundedInvoiceNo: 'GM-26/02928' });
  },

  cancelled(selling) {
    const { saved } = sellPlain(selling, { receiptNumber: '10495' });
    return stored(selling, { ...saved, status: CANCELLED, invoiceNo: 'GM-26/02931' });
  },

  big(selling) {
    const { texts } = selling;
    const taxes = selling.taxes(18, false);
    const cart = fillCart(selling, [
      { product: { title: texts.oil, sellingPrice: 104_624.65, taxes }, quantity: 10 },
      { product: { title: texts.tomatoes, sellingPrice: 0.05, soldBy: 1 }, quantity: 0.755 },
    ]);
    return pay(selling, cart, [[CASH, texts.cash]], NUMBER).order;
  },
};

/** The record of a bill that is printed again from the history. */
function stored({ shop, texts }: Selling, bill: JsonRecord): ReceiptOrder {
  const lines = linesOf(bill);
  const order = {
    orderedDate: new Date(SOLD_AT).toISOString(),
    ...bill,
    listOrderPayments: [bill.listOrderPayments].flat().map((payment) => ({ ...(payment as object), name: texts.cash })),
    totaltaxIncludedInPrice: totalOf(lines, 'totaltaxIncludedInPriceValue'),
    totaltaxExcludedInPrice: totalOf(lines, 'totaltaxExcludedInPriceValue'),
  };
  return receiptOrderFromStoredOrder(readBill(order), shop.money.getMoneyDecimals());
}

export const sellOne = (kind: SaleKind, selling: Selling): ReceiptOrder => SALES[kind](selling);
