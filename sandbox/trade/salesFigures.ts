// Totals over bills. Dashboard and reports all use them, so that two of them never differ.

import type { BillBody, BillLine } from '../../src/contracts/records.ts';
import { roundMoney } from '../../src/rules/rounding.ts';
import { creditAmountOf, STATUS_REFUND, STATUS_SALE } from '../../src/rules/shop/billing/billBody.ts';
import { linesOf } from '../../src/rules/shop/billing/billParts.ts';
import { numberOf } from '../../src/rules/values.ts';
import type { Bill } from '../state/records.ts';
import { sum } from '../values.ts';

/** Amounts are not rounded. Refunds count on the day on which they are made. */
export interface SalesFigures {
  /** Number of sales. */
  readonly bills: number;
  /** Price × quantity of sold bills, before discounts and taxes on top. */
  readonly gross: number;
  readonly discount: number;
  /** Taxes on top of the prices. */
  readonly tax: number;
  readonly charges: number;
  readonly roundOff: number;
  /** The total amount of all sales. */
  readonly sales: number;
  readonly credit: number;
  readonly refunds: number;
  readonly refundTax: number;
  /** Without any tax. */
  readonly salesExTax: number;
  readonly refundsExTax: number;
  /** Quantity sold minus quantity refunded. */
  readonly items: number;
  readonly cost: number;
  readonly pointsUsed: number;
  readonly pointsReturned: number;
}

export const exTaxOf = (line: BillLine) => numberOf(line.netPrice) - numberOf(line.totaltaxableValue);

/** The cost of 0.505 kg is not a whole cent. It is rounded per line, so that the sums by day, by product and in total agree. */
export const costOf = (line: BillLine, decimals: number) => roundMoney(line.totalBuyingPrice, decimals);

export function salesFigures(bills: Iterable<Bill>, decimals: number): SalesFigures {
  const all = [...bills];
  const sold = all.filter(({ status }) => status === STATUS_SALE);
  const back = all.filter(({ status }) => status === STATUS_REFUND);
  const total = (from: readonly Bill[], name: keyof BillBody) => sum(from.map(({ body }) => numberOf(body[name])));
  const lines = (from: readonly Bill[], amountOf: (line: BillLine) => number) =>
    sum(from.flatMap(({ body }) => linesOf(body).map(amountOf)));
  const net = (amountOf: (line: BillLine) => number) => lines(sold, amountOf) - lines(back, amountOf);
  return {
    bills: sold.length,
    gross: total(sold, 'grossPrice'),
    discount: total(sold, 'totalDiscount'),
    tax: total(sold, 'totalTax'),
    charges: total(sold, 'totalOtherCharges'),
    roundOff: total(sold, 'roundOff'),
    sales: total(sold, 'netPrice'),
    credit: sum(sold.map(({ body }) => creditAmountOf(body))),
    refunds: total(back, 'netPrice'),
    refundTax: total(back, 'totalTax'),
    salesExTax: lines(sold, exTaxOf),
    refundsExTax: lines(back, exTaxOf),
    items: net((line) => numberOf(line.quantity)),
    cost: net((line) => costOf(line, decimals)),
    pointsUsed: sum(sold.map(({ pointsUsed }) => pointsUsed)),
    pointsReturned: -sum(back.map(({ pointsUsed }) => pointsUsed)),
  };
}

export const netSalesOf = ({ sales, refunds }: SalesFigures) => sales - refunds;

/** Taxes included in prices are lowered by a discount on the whole bill; this is the difference. */
export function inclTaxAdjustOf({ sales, gross, discount, tax, charges, roundOff }: SalesFigures): number {
  return sales - (gross - discount + tax + charges) - roundOff;
}

/** Loyalty points are a cost of the shop; charges, taxes and rounding are not income. */
export function profitOf({ salesExTax, refundsExTax, cost, pointsUsed, pointsReturned }: SalesFigures): number {
  return salesExTax - refundsExTax - cost - (pointsUsed - pointsReturned);
}
