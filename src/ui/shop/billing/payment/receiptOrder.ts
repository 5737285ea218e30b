// Makes the receipt of a sale that was just saved: from the cart as it was paid, and from the saved bill.

import type { CartTotals } from '../../../../rules/shop/billing/cartTotals.ts';
import type { PaymentLine } from '../../../../rules/shop/billing/payment/tender.ts';
import type { Customer } from '../../../../rules/shop/customers/customerRecord.ts';
import { loyaltyOfOrder } from '../../../../rules/shop/customers/orderLoyalty.ts';
import { splitDeliverTo } from '../../../../rules/shop/online/orderNotes.ts';
import type { Bill } from '../../../../rules/shop/receipts/billRecord.ts';
import {
  type ReceiptItem,
  type ReceiptOrder,
  type ReceiptTotals,
  receiptPaymentsOf,
  taxesOnReceipt,
} from '../../../../rules/shop/receipts/receiptOrder.ts';
import { taxRateLabel } from '../../../../rules/shop/receipts/taxRateLabel.ts';
import type { CartItem } from '../cart/cartItem.ts';

export interface SoldCart {
  readonly items: readonly CartItem[];
  readonly totals: CartTotals<unknown, unknown>;
  readonly customer: Customer | null;
  readonly diningOption: { readonly name: string } | null;
  readonly orderNote: string;
}

export interface PaidSale {
  readonly saved: Bill;
  readonly lines: readonly PaymentLine[];
  readonly changeDue: number;
  readonly cart: SoldCart;
}

const itemOf = (item: CartItem): ReceiptItem => ({
  name: item.name.trim() || '—',
  quantity: item.quantity,
  price: item.sellingPrice,
  amount: item.grossPrice,
  net: item.lineTotal,
  discount: item.totalDiscount,
  discountPercent: item.discountPercent,
  tax: taxRateLabel(item.calculatedTaxes),
  sku: item.skuCode,
  barcode: item.barCode,
  modifiers: item.modifiers,
  comment: item.comment.trim(),
});

const totalsOf = (totals: SoldCart['totals']): ReceiptTotals => ({
  subtotal: totals.grossPrice,
  discount: totals.totalDiscount,
  discounts: { items: totals.discountProduct, bill: totals.discountExtra },
  taxIncluded: totals.totalTaxIncluded,
  tax: totals.totalTax,
  inclTaxAdjustment: totals.inclTaxAdjustment,
  charges: totals.totalOtherCharges,
  roundOff: totals.roundOff,
  grandTotal: totals.netPrice,
  taxableValue: totals.taxableValue,
  byRate: totals.gstSummary,
  byTax: taxesOnReceipt(totals.taxSummary),
  breakdown: totals.taxBreakdown.map(({ name, value }) => ({ name, amount: value })),
});

export function receiptOrderOf({ saved, lines, changeDue, cart }: PaidSale): ReceiptOrder {
  const { customer, totals } = cart;
  const given = lines.map(({ methodId, method, label, amount }) => ({ typeId: methodId, label: method || label, amount }));
  return {
    bill: saved,
    number: saved.receiptNumber,
    paidAt: saved.orderedDate,
    diningOption: cart.diningOption?.name ?? '',
    customer: customer && { name: customer.displayName, phone: customer.mobileNumber, address: customer.address ?? '' },
    items: cart.items.map(itemOf),
    totals: totalsOf(totals),
    ...receiptPaymentsOf(given, { bill: saved, grandTotal: totals.netPrice, change: changeDue }),
    points: loyaltyOfOrder(saved, given),
    ...splitDeliverTo({ note: cart.orderNote }),
  };
}
