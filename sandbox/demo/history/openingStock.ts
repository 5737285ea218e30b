// Fills the stock on the opening day so that today's stock is the one in the catalog, whatever was sold in between.

import { roundMoney } from '../../../src/rules/rounding.ts';
import { type Stored, Way } from '../../state/records.ts';
import { DEMO_DEVICE, MADE_AT } from '../shelf.ts';
import type { OpenShop } from './plan.ts';

/** Sets all stock to zero before the history is written; the returned function sets the opening stock afterwards. */
export function emptyShelves({ cloud, business: { businessId } }: OpenShop): () => void {
  const stocks = new Map<Stored<'product'>, number>();
  for (const product of cloud.tables.product.all(businessId)) {
    if (!product.fields.trackStock) continue;
    stocks.set(product, product.fields.stockInHand);
    product.fields = { ...product.fields, stockInHand: 0 };
  }
  return () => {
    for (const [product, stockInHand] of stocks) {
      const opening = roundMoney(stockInHand - product.fields.stockInHand, 3);
      product.fields = { ...product.fields, stockInHand };
      if (opening === 0) continue;
      const isIn = opening > 0;
      const fields = {
        productId: product.id,
        type: isIn ? Way.In : Way.Out,
        quantity: Math.abs(opening),
        reason: isIn ? 'Opening stock' : 'Count fix',
        userId: 1,
        movedAt: MADE_AT,
      };
      cloud.tables.stockMove.add(
        { id: product.id, uuid: product.uuid, businessId, fields },
        { device: DEMO_DEVICE, at: MADE_AT },
      );
    }
  };
}
