// A product as a billing screen hands it to the cart, with its taxes, its discount and its unit looked up.

import type { ProductRecord } from '../../src/contracts/records.ts';
import type { TaxEntry } from '../../src/rules/shop/billing/linePricing.ts';
import { readProduct } from '../../src/rules/shop/products/productRecord.ts';
import { readItem } from '../../src/ui/base/bills/storedBills.ts';
import type { ProductToSell } from '../../src/ui/shop/billing/cart/cartItem.ts';

export type Goods = Omit<ProductRecord, 'taxes' | 'discountPercent' | 'unitName'> & {
  readonly taxes?: readonly TaxEntry[];
  readonly discountPercent?: number;
  readonly unitName?: string;
};

export const toSell = ({ taxes, discountPercent = 0, unitName = 'PCS', ...record }: Goods): ProductToSell => ({
  ...readProduct(record),
  taxes: readItem({ taxes }).taxes,
  discountPercent,
  unitName,
});
