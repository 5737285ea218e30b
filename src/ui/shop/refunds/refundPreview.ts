// What the customer gets back, shown while the cashier still picks. The same rule books the refund, so the amount on the button is the amount
// that leaves the drawer.

import type { CloudBillLine } from '../../../contracts/records.ts';
import { cleanSum } from '../../../rules/rounding.ts';
import { isSoldByWeight } from '../../../rules/shop/billing/billTotals.ts';
import { sumOf, totalOf } from '../../../rules/shop/billing/linePricing.ts';
import { inclTaxAdjustmentOf } from '../../../rules/shop/billing/storedSummary.ts';
import type { PaymentOnBill } from '../../../rules/shop/receipts/billRecord.ts';
import { computeRefund } from '../../../rules/shop/refunds/refundComputation.ts';
import { numberOf } from '../../../rules/values.ts';
import type { SaleWithRefunds } from '../../base/api/orders.ts';
import { type RefundLines, refundItemsOf } from './refundLines.ts';

export interface RefundPreview {
  readonly subtotal: number;
  readonly tax: number;
  readonly discount: number;
  /** Sum of the lines, before a bill discount that is stored beside them. */
  readonly net: number;
  /** The refunded part of a bill discount that is stored beside the lines … */
  readonly orderDiscountShare: number;
  /** … or of one that is shared out among the lines. */
  readonly billDiscountShown: number;
  /** By how much the bill discount changes the taxes contained in the prices. */
  readonly inclTaxAdjust: number;
  readonly roundOff: number;
  readonly total: number;
  readonly selectedCount: number;
  readonly totalQty: number;
  /** One amount for each line of the sale; null where nothing comes back. */
  readonly lineAmounts: readonly (number | null)[];
  readonly payments: readonly PaidBack[];
}

export interface PaidBack {
  readonly payment: PaymentOnBill;
  readonly amount: number;
}

export interface MoneyRules {
  readonly roundOffMode: unknown;
  readonly decimals: number;
}

export function refundPreviewOf(
  sold: SaleWithRefunds,
  lines: RefundLines,
  { roundOffMode, decimals }: MoneyRules,
): RefundPreview {
  const { sale, refunds, refundedNetTotal } = sold;
  const items = refundItemsOf(sale.items, lines);
  const { refund } = computeRefund({
    original: sale.record,
    priorRefunds: refunds,
    refundedNetTotal,
    items,
    isWeight: (line: CloudBillLine) => isSoldByWeight(line),
    roundOffMode,
    decimals,
  });
  const taken = refund?.listOrderItems ?? [];
  const sum = (amounts: readonly number[]) => cleanSum(sumOf(amounts), decimals);

  const subtotal = sum(
    taken.map(({ price, modifierPrice, quantity }) => (numberOf(price) + numberOf(modifierPrice)) * numberOf(quantity)),
  );
  const net = cleanSum(totalOf(taken, 'netPrice'), decimals);
  const { discountProduct = 0, discountExtra = 0, totalTax = 0, netPrice = 0, roundOff = 0 } = refund ?? {};
  const isShared = sale.items.some(({ billDiscountShare }) => billDiscountShare !== null);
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
    totalQty: sumOf(items.map(({ refundQuantity }) => refundQuantity)),
    lineAmounts: sale.items.map(({ uuid }) => {
      const line = taken.find(({ refundedOrderItemUUID }) => refundedOrderItemUUID === uuid);
      return line ? numberOf(line.netPrice) : null;
    }),
    payments: sale.payments
      .map((payment, at) => ({ payment, amount: refund?.listOrderPayments[at]?.paymentTotal ?? 0 }))
      .filter(({ payment }) => payment.paymentTotal > 0),
  };
}
