// The stock that is shown for a product. The server's figure doesn't contain the last sales at this counter yet, so they are
// taken into account wherever a product is shown.

import type { ProductDetail } from '../../../contracts/records.ts';
import type { HandlerDeps } from '../../routes/handlerTypes.ts';

export function withShownStock(product: ProductDetail, uuid: string, stockOf: HandlerDeps['stockOf']): ProductDetail {
  return { ...product, stockInHand: stockOf(product, uuid) };
}
