// The stock of products. Cards, alerts and the reorder list all use these functions, so that they name the same products.

import { STATUS_SALE } from '../../src/rules/shop/billing/billBody.ts';
import { linesOf } from '../../src/rules/shop/billing/billParts.ts';
import { StockStatus, stockStatusOf } from '../../src/rules/shop/products/productFigures.ts';
import type { Cloud } from '../state/cloud.ts';
import type { Stored } from '../state/records.ts';
import { textOf } from '../values.ts';

/** Products that are out of stock or low, the lowest stock first. */
export const productsToBuy = (cloud: Cloud, businessId: number): Stored<'product'>[] =>
  cloud.tables.product
    .all(businessId)
    .filter(({ fields }) => [StockStatus.OUT, StockStatus.LOW].some((status) => status === stockStatusOf(fields)))
    .sort((a, b) => a.fields.stockInHand - b.fields.stockInHand);

/** The time of each product's last sale, by its uuid in lower case. */
export function lastSales(cloud: Cloud, businessId: number): ReadonlyMap<string, number> {
  const last = new Map<string, number>();
  for (const { fields } of cloud.tables.bill.all(businessId)) {
    if (fields.status !== STATUS_SALE) continue;
    for (const line of linesOf(fields.body)) {
      const uuid = textOf(line.productUUID).toLowerCase();
      last.set(uuid, Math.max(last.get(uuid) ?? 0, fields.orderedAt));
    }
  }
  return last;
}
