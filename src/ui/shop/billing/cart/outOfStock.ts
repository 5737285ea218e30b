import type { Said } from '../../../base/said.ts';

export interface OutOfStock {
  readonly name: string;
  /** True when the shop's setting forbids selling without stock; false when only the product's own does. */
  readonly isShopsRule: boolean;
}

/** The text names the shop's setting only when that refused the sale: the owner will look for it there. */
export const outOfStockSaid = ({ name, isShopsRule }: OutOfStock): Said =>
  isShopsRule ? { key: 'billing.itemOutOfStock', values: { name } } : { key: 'billing.stockOut', of: name };
