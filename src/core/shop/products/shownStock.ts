// The stock column of a product. The server's figure lags behind the counter, so this computer's unsent sales are laid over
// it wherever a product is shown.

import type { ProductDetail } from '../../../contracts/records.ts';
import type { HandlerDeps } from '../../routes/handlerTypes.ts';

export function withShownStock(product: ProductDetail, uuid: string, stockOf: HandlerDeps['stockOf']): ProductDetail {
  return { ...product, stockInHand: stockOf(product, uuid) };
}
