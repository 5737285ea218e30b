// Adds the effect of sales and refunds to the stock shown. The server's stock lags behind the counter, so bills that it hasn't
// counted yet are included here: while they wait for their upload, and after it until a later pull has brought a new figure.

import { EntityType, Op, type OutboxRow, OutboxStatus } from '../../../contracts/outbox.ts';
import type { Fields, ProductRecord, RefundItem, RefundRequest } from '../../../contracts/records.ts';
import { roundQuantity } from '../../rounding.ts';
import { isRecord, numberOf, parse, recordsOf } from '../../values.ts';
import { STATUS_SALE } from '../billing/billBody.ts';
import { linesOf } from '../billing/billParts.ts';

export type StockRow = Pick<OutboxRow, 'entityType' | 'entityUuid' | 'op' | 'status' | 'updatedAt' | 'payloadJson'>;

export interface OrderLine {
  readonly uuid: string;
  readonly productUUID: string;
  readonly quantity: number;
}

export interface StockMovement {
  readonly productUuid: string;
  /** Below 0 for a sale. */
  readonly change: number;
}

/** By product uuid: the change that the server's stock doesn't include yet. */
export type StockDeltas = ReadonlyMap<string, number>;

export interface OverlayOptions {
  /** When the last stock pull started, in epoch ms; missing before the first pull. */
  readonly lastPullStartedAt?: number | null;
  /** The lines of a stored bill, for refunds whose bill is not among the rows. */
  readonly orderLinesOf?: (billUuid: string) => readonly OrderLine[];
}

/** Whether the server's stock may not include this row yet. */
export function rowCounts(row: Pick<StockRow, 'status' | 'updatedAt'>, lastPullStartedAt: number | null | undefined): boolean {
  return row.status !== OutboxStatus.Done || lastPullStartedAt == null || lastPullStartedAt <= row.updatedAt;
}

export function orderLinesOfPayload(body: unknown): OrderLine[] {
  if (!isRecord(body)) return [];
  return linesOf(body).flatMap(({ uuid, productUUID, quantity }) =>
    typeof productUUID === 'string' && productUUID !== ''
      ? [{ uuid: String(uuid ?? ''), productUUID, quantity: numberOf(quantity) }]
      : [],
  );
}

export function movementsOf(row: StockRow, linesOf: (billUuid: string) => readonly OrderLine[]): StockMovement[] {
  const payload = row.op === Op.Create ? parse(row.payloadJson) : null;
  if (!isRecord(payload)) return [];
  let movements: StockMovement[] = [];
  if (row.entityType === EntityType.Order) {
    const isSale = payload.status === undefined || Number(payload.status) === STATUS_SALE;
    const lines = isSale ? orderLinesOfPayload(payload) : [];
    movements = lines.map(({ productUUID, quantity }) => ({ productUuid: productUUID, change: -quantity }));
  } else if (row.entityType === EntityType.Refund) {
    const refund: RefundRequest = isRecord(payload.request) ? payload.request : payload;
    const lines = typeof refund.originalOrderUUID === 'string' ? linesOf(refund.originalOrderUUID) : [];
    movements = recordsOf(refund.items).flatMap((item: RefundItem) => {
      const line = lines.find(({ uuid }) => uuid === item.orderItemUUID);
      return line ? [{ productUuid: line.productUUID, change: numberOf(item.refundQuantity) }] : [];
    });
  }
  return movements.filter(({ change }) => change !== 0);
}

export function addMovements(deltas: Map<string, number>, movements: readonly StockMovement[]): void {
  for (const { productUuid, change } of movements) deltas.set(productUuid, (deltas.get(productUuid) ?? 0) + change);
}

/** Computes the changes of all rows at once; the stock view keeps the same figures up to date row by row. */
export function stockDeltas(rows: readonly StockRow[], options: OverlayOptions = {}): StockDeltas {
  const linesInRows = new Map(
    rows
      .filter((row) => row.entityType === EntityType.Order && row.op === Op.Create)
      .map((row) => [row.entityUuid, orderLinesOfPayload(parse(row.payloadJson))]),
  );
  const linesOf = (billUuid: string) => linesInRows.get(billUuid) ?? options.orderLinesOf?.(billUuid) ?? [];
  const deltas = new Map<string, number>();
  for (const row of rows) if (rowCounts(row, options.lastPullStartedAt)) addMovements(deltas, movementsOf(row, linesOf));
  return deltas;
}

/** The server's stock plus the product's change; without a uuid, the server's stock alone. */
export function stockWith(stockInHand: unknown, productUuid: unknown, changeOf: (productUuid: string) => number): number {
  const base = numberOf(stockInHand);
  return typeof productUuid === 'string' && productUuid !== '' ? roundQuantity(base + changeOf(productUuid)) : base;
}

export function shownStock(
  product: ProductRecord & Fields<'productUUID'>,
  rows: readonly StockRow[],
  options?: OverlayOptions,
): number {
  const uuid = product.uuid ?? product.productUUID;
  return stockWith(product.stockInHand, uuid, (productUuid) => stockDeltas(rows, options).get(productUuid) ?? 0);
}
