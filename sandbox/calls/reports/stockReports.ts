// The present stock, changes made by hand, and products that nobody buys.

import { STATUS_SALE } from '../../../src/rules/shop/billing/billBody.ts';
import { linesOf } from '../../../src/rules/shop/billing/billParts.ts';
import { type JsonRecord, utcStamp } from '../../../src/rules/values.ts';
import { DAY_MS, dayFormatter } from '../../businessDay.ts';
import { stockMoveRow } from '../../rows/stockRows.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { Business, Product } from '../../state/records.ts';
import { lastSales, productsToBuy } from '../../trade/shelves.ts';
import { idOf, textOf } from '../../values.ts';
import type { Endpoint } from '../endpoint.ts';
import { billReports } from './billReports.ts';

export function stockReportCalls(cloud: Cloud): Endpoint[] {
  const report = billReports(cloud);
  const { product: products, category: categories, stockMove } = cloud.tables;

  const categoryOf = ({ businessId }: Business, { categoryUuid }: Product) =>
    categories.byUuid(businessId, categoryUuid ?? '')?.fields.name ?? null;

  const outOfStock = report('OutOfStock', ['productName'], (business, _, { body }) => {
    const { businessId } = business;
    const title = textOf(body.title).toLowerCase();
    const categoryId = idOf(body.categoryId);
    const category = categories.byId(businessId, categoryId);
    const soldAt = lastSales(cloud, businessId);
    const rows = productsToBuy(cloud, businessId)
      .filter(({ fields }) => fields.stockInHand <= 0)
      .filter(({ fields }) => [fields.title, fields.skuCode, fields.barCode].some((name) => name?.toLowerCase().includes(title)))
      .filter(({ fields }) => categoryId === 0 || (category !== undefined && fields.categoryUuid === category.uuid))
      .map(({ id, uuid, fields }): JsonRecord => {
        const last = soldAt.get(uuid.toLowerCase());
        return {
          productId: id,
          productName: fields.title,
          category: categoryOf(business, fields),
          skuCode: fields.skuCode,
          barCode: fields.barCode,
          quantity: fields.stockInHand,
          lastSoldDate: last === undefined ? null : utcStamp(last),
        };
      });
    return { rows, total: {} };
  });

  const stockAlert = report('StockAlert', ['productName'], (business) => ({
    rows: productsToBuy(cloud, business.businessId).map(({ fields }) => ({
      productName: fields.title,
      category: categoryOf(business, fields),
      quantity: fields.stockInHand,
      skuCode: fields.skuCode,
      description: fields.stockInHand <= 0 ? 'Out of Stock' : 'Low Stock',
    })),
    total: {},
  }));

  const stockHistory = report('StockHistory', ['productName', 'createdDate'], ({ businessId, timeZone }, _, { body }) => {
    const dayOf = dayFormatter(timeZone);
    const [from, to] = [textOf(body.fromDate), textOf(body.toDate)];
    const rows = stockMove
      .all(businessId)
      .map(({ fields }) => ({ fields, day: dayOf(fields.movedAt) }))
      .filter(({ day }) => day >= from && (to === '' || day <= to))
      .sort((a, b) => b.fields.movedAt - a.fields.movedAt)
      .map(({ fields }) => ({
        productName: products.byId(businessId, fields.productId)?.fields.title ?? '',
        ...stockMoveRow(cloud, fields),
        createdDate: utcStamp(fields.movedAt),
      }));
    return { rows, total: {} };
  });

  const zeroSales = report('ZeroSalesProducts', ['productName'], (business, bills, { at }) => {
    const { businessId, timeZone } = business;
    const dayOf = dayFormatter(timeZone);
    const soldAt = lastSales(cloud, businessId);
    const sold = new Set(
      bills
        .filter(({ bill }) => bill.status === STATUS_SALE)
        .flatMap(({ bill }) => linesOf(bill.body).map((line) => textOf(line.productUUID).toLowerCase())),
    );
    const rows = products
      .all(businessId)
      .filter(({ uuid }) => !sold.has(uuid.toLowerCase()))
      .map(({ uuid, fields }) => ({ fields, last: soldAt.get(uuid.toLowerCase()) }))
      .sort((a, b) => (a.last ?? 0) - (b.last ?? 0))
      .map(({ fields, last }) => ({
        productName: fields.title,
        skuCode: fields.skuCode,
        categoryName: categoryOf(business, fields),
        currentStock: fields.trackStock ? fields.stockInHand : null,
        lastSoldDate: last === undefined ? null : utcStamp(last),
        daysSinceLastSale: last === undefined ? null : (Date.parse(dayOf(at)) - Date.parse(dayOf(last))) / DAY_MS,
      }));
    return { rows, total: {} };
  });

  return [...outOfStock, ...stockAlert, ...stockHistory, ...zeroSales];
}
