// All changes of a product's stock, newest first, each with the stock after it.

import { roundMoney } from '../../src/rules/rounding.ts';
import { STATUS_REFUND, STATUS_SALE } from '../../src/rules/shop/billing/billBody.ts';
import { type JsonRecord, numberOf, recordsOf, utcStamp } from '../../src/rules/values.ts';
import { dayFormatter } from '../businessDay.ts';
import type { Cloud } from '../state/cloud.ts';
import { type StockMove, type Stored, Way } from '../state/records.ts';
import { textOf } from '../values.ts';

interface Move {
  readonly at: number;
  /** The change of the stock, negative when goods went out. */
  readonly change: number;
  readonly row: JsonRecord;
}

function billMoves(cloud: Cloud, product: Stored<'product'>): Move[] {
  return cloud.tables.bill.all(product.businessId).flatMap(({ fields }) => {
    if (fields.status !== STATUS_SALE && fields.status !== STATUS_REFUND) return [];
    const isSale = fields.status === STATUS_SALE;
    return recordsOf(fields.body.listOrderItems)
      .filter((line) => textOf(line.productUUID).toLowerCase() === product.uuid.toLowerCase())
      .map((line) => {
        const change = isSale ? -numberOf(line.quantity) : numberOf(line.quantity);
        return {
          at: fields.orderedAt,
          change,
          row: {
            orderNumber: fields.receiptNumber,
            type: isSale ? 'Sales Order' : 'Sales Return',
            quantity: change, // negative for a sale; manual changes are positive and have their own types
            netPrice: numberOf(line.netPrice),
            createdBy: cloud.users.get(fields.userId)?.userName ?? '',
            reason: '',
          },
        };
      });
  });
}

/** A manual change of stock, in the form that all lists use. */
export const stockMoveRow = (cloud: Cloud, { type, quantity, reason, userId }: StockMove) => ({
  type: type === Way.In ? 'Add Stock' : 'Reduce Stock',
  quantity,
  reason,
  createdBy: cloud.users.get(userId)?.userName ?? '',
});

function stockMoves(cloud: Cloud, product: Stored<'product'>): Move[] {
  return cloud.tables.stockMove
    .all(product.businessId)
    .filter(({ fields }) => fields.productId === product.id)
    .map(({ fields }) => ({
      at: fields.movedAt,
      change: fields.type === Way.In ? fields.quantity : -fields.quantity,
      row: { orderNumber: null, netPrice: 0, ...stockMoveRow(cloud, fields) },
    }));
}

/** The changes between two business days; an empty day means no limit. */
export function stockRows(cloud: Cloud, product: Stored<'product'>, fromDay: string, toDay: string): JsonRecord[] {
  const dayOf = dayFormatter(cloud.businesses.get(product.businessId)?.timeZone ?? 'UTC');
  const moves = [...billMoves(cloud, product), ...stockMoves(cloud, product)].sort((a, b) => b.at - a.at);
  let stock = product.fields.stockInHand;
  return moves.flatMap(({ at, change, row }) => {
    const runningQty = stock;
    stock = roundMoney(stock - change, 3);
    const day = dayOf(at);
    const isWanted = (fromDay === '' || day >= fromDay) && (toDay === '' || day <= toDay);
    return isWanted ? [{ ...row, createdDate: utcStamp(at), runningQty }] : [];
  });
}
