// The stock column of a product. The server's figure lags behind the counter, so this computer's unsent sales are laid over
// it wherever a product is shown.

import type { ProductDetail } from '../../../contracts/records.ts';
import type { stockFnFor } from './stockView.ts';

export type StockFunction = ReturnType<typeof stockFnFor>;

/** The stored figure stands when nothing better is known. */
export function withShownStock(product: ProductDetail, uuid: string, stockOf: StockFunction | undefined): ProductDetail {
  const stockInHand = stockOf?.(product, uuid);
  return Number.isFinite(stockInHand) ? { ...product, stockInHand } : product;
}
