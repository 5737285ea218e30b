// Sales by what was sold, and by how it was paid.

import type { BillLine } from '../../../src/contracts/records.ts';
import { roundMoney } from '../../../src/rules/rounding.ts';
import { STATUS_SALE } from '../../../src/rules/shop/billing/billBody.ts';
import { linesOf, paymentsOf } from '../../../src/rules/shop/billing/billParts.ts';
import { numberOf } from '../../../src/rules/values.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { Business } from '../../state/records.ts';
import { decimalsOf } from '../../trade/bills.ts';
import { idOf, sum, textOf } from '../../values.ts';
import type { DatedBill } from './billsByDay.ts';

export interface SoldGoods {
  readonly name: string;
  readonly quantity: number;
  readonly netSale: number;
}

const OTHER = 'Other';

/** Sold lines minus refunded ones, by product or by the product's present category. */
export function soldGoods(
  cloud: Cloud,
  business: Business,
  bills: readonly DatedBill[],
  by: 'product' | 'category',
): SoldGoods[] {
  const { businessId } = business;
  const { product: products, category: categories } = cloud.tables;
  const nameOf = (line: BillLine) => {
    const product = products.byUuid(businessId, textOf(line.productUUID));
    if (by === 'product') return product?.fields.title ?? textOf(line.itemName);
    return categories.byUuid(businessId, product?.fields.categoryUuid ?? '')?.fields.name ?? OTHER;
  };
  const lines = bills.flatMap(({ bill }) => {
    const sign = bill.status === STATUS_SALE ? 1 : -1;
    return linesOf(bill.body).map((line) => ({ line, sign }));
  });
  return [...Map.groupBy(lines, ({ line }) => nameOf(line))].map(([name, of]) => {
    const total = (field: keyof BillLine) => sum(of.map(({ line, sign }) => sign * numberOf(line[field])));
    return { name, quantity: roundMoney(total('quantity'), 3), netSale: roundMoney(total('netPrice'), decimalsOf(business)) };
  });
}

export interface PaymentRow {
  readonly paymentType: string;
  readonly paymentTypeId: number;
  readonly totalTransactionCount: number;
  readonly totalTransactionSale: number;
  readonly totalTransactionRefund: number;
  readonly netSale: number;
}

/** The largest amount first. */
export function paymentTotals(cloud: Cloud, business: Business, bills: readonly DatedBill[]): PaymentRow[] {
  const rounded = (value: number) => roundMoney(value, decimalsOf(business));
  const payments = bills.flatMap(({ bill }) =>
    paymentsOf(bill.body).map((payment) => ({
      id: idOf(payment.paymentTypeId),
      paid: numberOf(payment.paymentTotal),
      isSale: bill.status === STATUS_SALE,
    })),
  );
  return [...Map.groupBy(payments, ({ id }) => id)]
    .map(([paymentTypeId, of]) => {
      const sold = of.filter(({ isSale }) => isSale);
      const sale = sum(sold.map(({ paid }) => paid));
      const refund = sum(of.map(({ paid }) => paid)) - sale;
      return {
        paymentType: cloud.tables.paymentType.byId(business.businessId, paymentTypeId)?.fields.name ?? '',
        paymentTypeId,
        totalTransactionCount: sold.length,
        totalTransactionSale: rounded(sale),
        totalTransactionRefund: rounded(refund),
        netSale: rounded(sale - refund),
      };
    })
    .sort((a, b) => b.netSale - a.netSale);
}
