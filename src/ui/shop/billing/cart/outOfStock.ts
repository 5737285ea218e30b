import type { Said } from '../../../base/said.ts';

export interface OutOfStock {
  readonly name: string;
  /** The shop sells nothing that it hasn't; else the product alone says so. */
  readonly isShopsRule: boolean;
}

/** Names the shop's setting only while that is what refuses: its owner looks there. */
export const outOfStockSaid = ({ name, isShopsRule }: OutOfStock): Said =>
  isShopsRule ? { key: 'billing.itemOutOfStock', values: { name } } : { key: 'billing.stockOut', of: name };
