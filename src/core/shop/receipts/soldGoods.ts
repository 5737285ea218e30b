// Adds to the lines of a bill what only the products know: whether the goods are sold by weight, and the codes that were printed
// on the first receipt.

import { Entity } from '../../../contracts/entities.ts';
import type { CloudBillLine } from '../../../contracts/records.ts';
import type { RouterReply } from '../../../contracts/requests.ts';
import { linesOf } from '../../../rules/shop/billing/billParts.ts';
import { isRecord, type JsonRecord, parseRecord, text } from '../../../rules/values.ts';
import type { HandlerDeps } from '../../routes/handlerTypes.ts';

const PIECE_TOLERANCE = 1e-9; // a quantity this close to a whole number is one
const SOLD_BY_WEIGHT = 1;

type Products = Pick<HandlerDeps, 'repo'>;

function productOf({ repo }: Products, line: CloudBillLine): JsonRecord | null {
  const uuid = text(line.productUUID) ?? text(line.productUUId);
  const product = uuid === null ? undefined : repo.getByUuid(Entity.Product, uuid);
  return product ? parseRecord(product.json) : null;
}

function isWeighed(product: JsonRecord | null, line: CloudBillLine): boolean {
  if (product) {
    const { soldBy, soldByWeight } = product;
    return Number(soldBy) === SOLD_BY_WEIGHT || soldByWeight === true || soldByWeight === 1;
  }
  const quantity = Number(line.quantity) || 0;
  return Math.abs(quantity - Math.round(quantity)) > PIECE_TOLERANCE;
}

export const isSoldByWeight = (deps: Products, line: CloudBillLine): boolean => isWeighed(productOf(deps, line), line);

function withGoods(deps: Products, line: CloudBillLine): CloudBillLine {
  const product = productOf(deps, line);
  return {
    ...line,
    soldBy: line.soldBy ?? (isWeighed(product, line) ? SOLD_BY_WEIGHT : 0),
    skuCode: line.skuCode ?? product?.skuCode ?? null,
    barCode: line.barCode ?? product?.barCode ?? null,
  };
}

/** Adds this to the answer for a sale or refund, from the server or from this computer. */
export function withSoldGoods(deps: Products, reply: RouterReply): RouterReply {
  if (!reply.ok || !isRecord(reply.data) || !isRecord(reply.data.salesOrder)) return reply;
  const { salesOrder } = reply.data;
  const lines = linesOf(salesOrder);
  if (lines.length === 0) return reply;
  const listOrderItems = lines.map((line) => withGoods(deps, line));
  return { ...reply, data: { ...reply.data, salesOrder: { ...salesOrder, listOrderItems } } };
}
