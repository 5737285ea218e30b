// What the customer gets back, while the cashier still picks. It is worked out by the rule that books the refund, so that the amount on the
// key is the amount that leaves the drawer.

import type { BillPayment } from '../../../contracts/records.ts';
import { cleanSum } from '../../../rules/rounding.ts';
import { sumOf } from '../../../rules/shop/billing/linePricing.ts';
import { hasBillDiscountShares, inclTaxAdjustmentOf } from '../../../rules/shop/billing/storedSummary.ts';
import { computeRefund } from '../../../rules/shop/refunds/refundComputation.ts';
import { numberOf } from '../../../rules/values.ts';
import type { RefundableBill } from './refundableBill.ts';
import { type RefundLines, refundItemsOf } from './refundLines.ts';

export interface RefundPreview {
  readonly subtotal: number;
  readonly tax: number;
  readonly discount: number;
  /** Of the lines, before what the whole sale had off. */
  readonly net: number;
  /** The part of a discount that stands beside the lines … */
  readonly orderDiscountShare: number;
  /** … or inside of them. */
  readonly billDiscountShown: number;
  /** By how much that discount has changed the taxes in the prices. */
  readonly inclTaxAdjust: number;
  readonly roundOff: number;
  readonly total: number;
  readonly selectedCount: number;
  readonly totalQty: number;
  /** Of each line of the sale; null where nothing comes back. */
  readonly lineAmounts: readonly (number | null)[];
  readonly payments: readonly PaidBack[];
}

export interface PaidBack {
  readonly payment: BillPayment;
  readonly amount: number;
}

export interface MoneyRules {
  readonly roundOffMode: unknown;
  readonly decimals: number;
}

export function refundPreviewOf(bill: RefundableBill, lines: RefundLines, { roundOffMode, decimals }: MoneyRules): RefundPreview {
  const items = refundItemsOf(bill.lines, lines);
  const { refund } = computeRefund({
    original: bill.sale,
    priorRefunds: bill.refunds,
    refundedNetTotal: bill.refundedNetTotal,
    items,
    isWeight: (line) => lines[bill.lines.indexOf(line)]?.isWeightBased ?? false,
    roundOffMode,
    decimals,
  });
  const taken = refund?.listOrderItems ?? [];
  const sum = (amounts: readonly number[]) => cleanSum(sumOf(amounts), decimals);

  const subtotal = sum(
    taken.map(({ price, modifierPrice, quantity }) => (numberOf(price) + numberOf(modifierPrice)) * numberOf(quantity)),
  );
  const net = sum(taken.map(({ netPrice }) => numberOf(netPrice)));
  const { discountProduct = 0, discountExtra = 0, totalTax = 0, netPrice = 0, roundOff = 0 } = refund ?? {};
  const isShared = hasBillDiscountShares(bill.lines);
  const figures = { grossPrice: subtotal, totalDiscount: discountProduct + discountExtra, totalTax };
  return {
    subtotal,
    tax: totalTax,
    discount: discountProduct,
    net,
    orderDiscountShare: isShared ? 0 : discountExtra,
    billDiscountShown: isShared ? discountExtra : 0,
    inclTaxAdjust: isShared ? inclTaxAdjustmentOf(net, figures, decimals) : 0,
    roundOff,
    total: netPrice,
    selectedCount: items.length,
    totalQty: sumOf(items.map(({ refundQuantity }) => numberOf(refundQuantity))),
    lineAmounts: bill.lines.map(({ uuid }) => {
      const line = taken.find(({ refundedOrderItemUUID }) => refundedOrderItemUUID === uuid);
      return line ? numberOf(line.netPrice) : null;
    }),
    payments: bill.payments
      .map((payment, at) => ({ payment, amount: refund?.listOrderPayments[at]?.paymentTotal ?? 0 }))
      .filter(({ payment }) => numberOf(payment.paymentTotal) > 0),
  };
}
