import type { Translate } from '../../../locales/translate.ts';

export interface OutOfStock {
  readonly name: string;
  /** The shop sells nothing that it hasn't; else the product alone says so. */
  readonly isShopsRule: boolean;
}

/** Names the shop's setting only while that is what refuses: its owner looks there. */
export const outOfStockText = (t: Translate, { name, isShopsRule }: OutOfStock): string =>
  isShopsRule ? t('billing.itemOutOfStock', { name }) : `${name}: ${t('billing.stockOut')}`;
