// Rebuilds the receipt of a stored bill as it was first printed. When the lines carry their share of the bill discount, every
// figure can be computed from them; on older bills, each line shows its stored amount.

import { roundMoney } from '../../rounding.ts';
import { sumOf } from '../billing/linePricing.ts';
import { storedOrderMoneySummary } from '../billing/storedSummary.ts';
import { loyaltyOfOrder } from '../customers/orderLoyalty.ts';
import { splitDeliverTo } from '../online/orderNotes.ts';
import { type Bill, type BillItem, billNumberOf } from './billRecord.ts';
import { type ReceiptItem, type ReceiptOrder, type ReceiptTotals, receiptPaymentsOf, taxesOnReceipt } from './receiptOrder.ts';
import { taxRateLabel } from './taxRateLabel.ts';

function itemOf(item: BillItem): ReceiptItem {
  const { itemName, quantity, price, taxPercentage } = item;
  const hasShare = item.billDiscountShare !== null;
  return {
    name: itemName || '—',
    quantity,
    price,
    amount: (hasShare ? item.grossPrice : item.netPrice) || quantity * price,
    net: item.netPrice,
    discount: hasShare ? item.totalDiscount : 0,
    discountPercent: item.discountPercentage,
    tax: taxRateLabel(item.taxes) || (taxPercentage > 0 ? `${taxPercentage}%` : ''),
    sku: item.skuCode,
    barcode: item.barCode,
    modifiers: item.modifiers,
    comment: item.comment,
  };
}

function totalsOf(bill: Bill, decimals: unknown): ReceiptTotals {
  const shown: ReceiptTotals = {
    subtotal: bill.grossPrice,
    discount: bill.totalDiscount,
    discounts: null,
    taxIncluded: 0,
    tax: bill.totalTax + bill.totalTaxIncluded,
    inclTaxAdjustment: 0,
    charges: bill.totalOtherCharges,
    roundOff: bill.roundOff,
    grandTotal: bill.netPrice,
    taxableValue: null,
    byRate: [],
    byTax: null,
    breakdown: [],
  };
  const summary = storedOrderMoneySummary(bill.record, decimals);
  if (!summary) return shown;
  return {
    ...shown,
    discount: summary.totalDiscount,
    discounts: { items: summary.discountProduct, bill: summary.discountExtra },
    taxIncluded: roundMoney(bill.totalTaxIncluded, decimals),
    tax: summary.totalTax,
    inclTaxAdjustment: summary.inclTaxAdjustment,
    byRate: summary.gstSummary,
    byTax: taxesOnReceipt(summary.taxSummary),
  };
}

/** Of the customer, only the name is known. */
export function receiptOrderFromStoredOrder(bill: Bill, decimals: unknown): ReceiptOrder {
  const { customerName, payments } = bill;
  const lines = payments.map(({ paymentTypeId, name, paymentAmountTendered }) => {
    return { typeId: paymentTypeId, label: name, amount: paymentAmountTendered };
  });
  const paid = payments.map(({ paymentTypeId: typeId, paymentTotal: amount }) => ({ typeId, amount }));
  const change = sumOf(payments.map(({ paymentChange }) => paymentChange));
  return {
    bill,
    number: billNumberOf(bill),
    paidAt: bill.orderedDate,
    diningOption: bill.diningOption ?? '',
    customer: customerName === null ? null : { name: customerName, phone: '', address: '' },
    items: bill.items.map(itemOf),
    totals: totalsOf(bill, decimals),
    ...receiptPaymentsOf(lines, { bill, grandTotal: bill.netPrice, change }),
    points: loyaltyOfOrder(bill, paid),
    ...splitDeliverTo(bill),
  };
}
