// What the screen after a payment shows of a sale, whichever of its designs the shop has chosen.

import { roundQuantity } from '../../../../rules/rounding.ts';
import { sumOf } from '../../../../rules/shop/billing/linePricing.ts';
import { customerIn } from '../../../../rules/shop/customers/customerRecord.ts';
import { loyaltyEarnInfo, loyaltyPointsEarned } from '../../../../rules/shop/customers/orderLoyalty.ts';
import { type Receipt, type ReceiptItem, type ReceiptOrder, readReceipt } from '../../../../rules/shop/receipts/receiptOrder.ts';
import { type JsonRecord, numberOf, recordsOf } from '../../../../rules/values.ts';

export interface SoldLine extends ReceiptItem {
  /** With its own discount, and the taxes that come on top. */
  readonly net: number;
}

export interface SoldPayment {
  readonly typeId: unknown;
  /** As the shop named the way to pay; empty when nobody did. */
  readonly name: string;
  readonly amount: number;
}

export interface SoldBill extends Omit<Receipt, 'payments' | 'points'> {
  readonly lines: readonly SoldLine[];
  readonly quantity: number;
  readonly payments: readonly SoldPayment[];
  /** Null when there is nothing to tell. */
  readonly pointsEarned: number | null;
  /** That the customer has by now. */
  readonly pointsHeld: number | null;
}

export function soldBillOf(order: ReceiptOrder, settings: Readonly<JsonRecord>): SoldBill {
  const { payments, points: _, ...receipt } = readReceipt(order);
  const items = recordsOf(order.items);
  const customer = customerIn(order.customer);
  return {
    ...receipt,
    lines: receipt.items.map((item, at) => ({
      ...item,
      net: numberOf(items[at]?.lineTotal ?? items[at]?.netPrice, item.amount),
    })),
    quantity: roundQuantity(sumOf(items.map(({ quantity }) => numberOf(quantity, 1)))),
    payments: payments.map(({ typeId, label, amount }) => ({ typeId, name: label, amount })),
    pointsEarned: loyaltyPointsEarned(order),
    pointsHeld: loyaltyEarnInfo(customer?.loyaltyPoints, settings),
  };
}
