// A bill out of the history, as the receipt that was printed when it was made. Of bills whose lines carry their share of the bill discount
// every figure can be read back; of older ones, each line prints at what it came to.

import type { BillLine, BillRecord, BillTax } from '../../../contracts/records.ts';
import { roundMoney } from '../../rounding.ts';
import { numberOf, text } from '../../values.ts';
import { linesOf, paymentsOf, taxesOf } from '../billing/billParts.ts';
import { type TaxEntry, totalOf } from '../billing/linePricing.ts';
import { hasBillDiscountShares, storedOrderMoneySummary } from '../billing/storedSummary.ts';
import { taxRateLabel } from './receiptLine.ts';
import type { ReceiptOrder } from './receiptOrder.ts';

const taxOf = ({ taxName, taxPercentage, approachType }: BillTax): TaxEntry => ({
  taxName: text(taxName),
  taxPercentage: numberOf(taxPercentage),
  approachType: numberOf(approachType),
});

function itemOf(line: BillLine) {
  const hasShare = line.billDiscountShare != null;
  const totalDiscount = hasShare ? numberOf(line.totalDiscount) : 0;
  return {
    itemName: line.itemName,
    skuCode: line.skuCode,
    barCode: line.barCode,
    quantity: line.quantity,
    price: line.price,
    totalPrice: hasShare ? line.grossPrice : line.netPrice,
    totalDiscount,
    discountAmount: totalDiscount,
    discountPercent: line.discountPercentage,
    taxPercent: numberOf(line.totaltaxPercentage),
    taxLabel: taxRateLabel(taxesOf(line).map(taxOf)),
    listOrderItemModifier: line.listOrderItemModifier ?? [],
    comment: line.comment ?? '',
  };
}

function totalsOf(bill: BillRecord, decimals: unknown) {
  const included = numberOf(bill.totaltaxIncludedInPrice);
  const shown = {
    subtotal: bill.grossPrice,
    discountAmount: bill.totalDiscount,
    taxAmount: numberOf(bill.totaltaxExcludedInPrice) + included,
    chargesAmount: bill.totalOtherCharges,
    roundOff: bill.roundOff ?? 0,
    grandTotal: bill.netPrice,
  };
  const summary = hasBillDiscountShares(linesOf(bill)) ? storedOrderMoneySummary(bill, decimals) : null;
  if (!summary) return shown;
  const { discountProduct, discountExtra, totalDiscount, totalTax, inclTaxAdjustment, gstSummary, taxSummary } = summary;
  return {
    ...shown,
    discountProduct,
    totalExtraDiscount: discountExtra,
    discountAmount: totalDiscount,
    taxAmount: totalTax,
    inclTaxAdjustment,
    gstSummary,
    taxSummary,
    totalTaxIncluded: roundMoney(included, decimals),
  };
}

/** The customer comes by name only. */
export function receiptOrderFromStoredOrder(bill: BillRecord, decimals: unknown = 2): ReceiptOrder {
  const customerName = text(bill.customerName);
  return {
    orderNumber: bill.receiptNumber ?? bill.salesOrderId,
    paidAt: bill.orderedDate,
    diningOption: { name: bill.diningOption ?? '' },
    customer: customerName === null ? null : { name: customerName },
    items: linesOf(bill).map(itemOf),
    totals: totalsOf(bill, decimals),
    paymentLines: paymentsOf(bill).map(
      ({ paymentTypeId, name, paymentTypeName, paymentAmountTendered, paymentTotal, paymentChange }) => ({
        paymentTypeId,
        name,
        method: name ?? paymentTypeName,
        paymentTypeName: name ?? paymentTypeName,
        amount: paymentAmountTendered,
        paymentTotal,
        paymentChange,
      }),
    ),
    changeDue: totalOf(paymentsOf(bill), 'paymentChange'),
    note: bill.note ?? '',
    loyaltyPointUsed: bill.loyaltyPointUsed,
    loyaltyPointEarned: bill.loyaltyPointEarned,
    loyaltyBalance: bill.loyaltyBalance,
    status: bill.status,
    invoiceNo: bill.invoiceNo ?? null,
    refundedInvoiceNo: bill.refundedInvoiceNo ?? null,
    paymentStatus: bill.paymentStatus,
    channelType: bill.channelType ?? null,
  };
}
