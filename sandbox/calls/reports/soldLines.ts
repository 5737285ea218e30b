// The sold lines of bills; refunded lines are subtracted.

import type { BillLine } from '../../../src/contracts/records.ts';
import { roundMoney } from '../../../src/rules/rounding.ts';
import { STATUS_SALE } from '../../../src/rules/shop/billing/billBody.ts';
import { linesOf } from '../../../src/rules/shop/billing/billParts.ts';
import { numberOf } from '../../../src/rules/values.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { Business } from '../../state/records.ts';
import { decimalsOf } from '../../trade/bills.ts';
import { costOf, exTaxOf } from '../../trade/salesFigures.ts';
import { sum, textOf } from '../../values.ts';
import type { DatedBill } from './billsByDay.ts';

export interface SoldLine {
  readonly line: BillLine;
  readonly isSale: boolean;
}

export const soldLines = (bills: readonly DatedBill[]): SoldLine[] =>
  bills.flatMap(({ bill }) => linesOf(bill.body).map((line) => ({ line, isSale: bill.status === STATUS_SALE })));

/** Sold amounts minus refunded ones. */
export const netOf = (lines: readonly SoldLine[], amountOf: (line: BillLine) => number): number =>
  sum(lines.map(({ line, isSale }) => (isSale ? amountOf(line) : -amountOf(line))));

/**
 * What the shop earned with these lines. Loyalty points are not subtracted, because they pay for a whole bill, not for single
 * lines.
 */
export function earningsOf(business: Business, lines: readonly SoldLine[]) {
  const decimals = decimalsOf(business);
  const rounded = (value: number) => roundMoney(value, decimals);
  const exTax = netOf(lines, exTaxOf);
  const cost = netOf(lines, (line) => costOf(line, decimals));
  return {
    quantity: roundMoney(
      netOf(lines, (line) => numberOf(line.quantity)),
      3,
    ),
    exTax: rounded(exTax),
    cost: rounded(cost),
    profit: rounded(exTax - cost),
  };
}

/** Goods have their present names; those deleted from the catalog have the name on the bill. */
export function goodsNames(cloud: Cloud) {
  const { product: products, category: categories } = cloud.tables;
  const productOf = ({ businessId }: Business, line: BillLine) => products.byUuid(businessId, textOf(line.productUUID));
  return {
    titleOf: (business: Business, line: BillLine) => productOf(business, line)?.fields.title ?? textOf(line.itemName),
    categoryOf: (business: Business, line: BillLine) =>
      categories.byUuid(business.businessId, productOf(business, line)?.fields.categoryUuid ?? '')?.fields.name ?? 'Other',
  };
}
