// The stock column of a product. The server's figure lags behind the counter, so this computer's unsent sales are laid over
// it wherever a product is shown.

import type { JsonRecord } from '../../../rules/values.ts';
import type { stockFnFor } from './stockView.ts';

export type StockFunction = ReturnType<typeof stockFnFor>;

/** The stored figure stands when nothing better is known. */
export function withShownStock(product: JsonRecord, uuid: string, stockOf: StockFunction | undefined): JsonRecord {
  const stockInHand = stockOf?.(product, uuid);
  return Number.isFinite(stockInHand) ? { ...product, stockInHand } : product;
}
