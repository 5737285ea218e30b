// Adding one more piece to the cart: totals, discounts, taxes and storing. From the scan to the painted line, 50 ms are allowed;
// this measures the cart's part of them.

import type { Bench } from '../../scripts/runBenches.ts';
import { createCart } from '../../src/ui/shop/billing/cart/cart.ts';
import { included } from '../support/cart.ts';
import { openPageShop } from '../support/pageShop.ts';
import { toSell } from '../support/toSell.ts';

const WITHIN_MS = 20;
const taxes = [included('CGST', 9), included('SGST', 9)];

/** Scans a product that is already in the middle of a bill with this many lines. */
function scanInto(lines: number): () => void {
  const cart = createCart({ shop: openPageShop().shop, draftTag: 'cart', backupTag: 'shop' });
  const products = Array.from({ length: lines }, (_, index) =>
    toSell({
      serverId: index + 1,
      title: `Product ${index} with a name of usual length`,
      sellingPrice: 10.05 + index,
      taxes,
    }),
  );
  for (const product of products) cart.addProduct(product);
  cart.setOrderDiscount({ type: 'percentage', value: 10 });
  const scanned = products[Math.floor(lines / 2)]!;
  return () => void cart.addProduct(scanned);
}

export default async function cart(bench: Bench): Promise<void> {
  await bench.compare({
    figure: 'One more piece on a bill of 300 lines',
    run: scanInto(300),
    limit: 'on a bill of 10 lines',
    runLimit: scanInto(10),
    withinMs: WITHIN_MS,
  });
}
