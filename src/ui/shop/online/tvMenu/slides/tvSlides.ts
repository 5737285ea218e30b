// Which products the television shows, in the order of the menu.

import type { StorePreview } from '../../../../../rules/shop/online/store/storePreview.ts';
import type { TvRecord } from '../../../../../rules/shop/online/store/tvRecord.ts';
import { formatTvMoney, tvAmount } from './tvMoney.ts';

/** The store's data as the television gets it. */
export interface TvModel extends StorePreview {
  readonly currency: string;
}

export interface TvSlide {
  readonly id: string;
  readonly name: string;
  readonly desc: string;
  /** The category's name. */
  readonly cat: string;
  readonly img: string | null;
  /** "₹ 25.00" */
  readonly price: string;
  /** "25.00" */
  readonly amount: string;
  readonly currency: string;
  /** The price before a discount; null without one. */
  readonly was: string | null;
  readonly soldOut: boolean;
  readonly left: number | null;
}

type Choice = Pick<TvRecord, 'categoryIds' | 'skipSoldOut' | 'skipNoPhoto'>;

export function buildTvSlides(model: TvModel, { categoryIds, skipSoldOut, skipNoPhoto }: Choice): readonly TvSlide[] {
  const { currency } = model;
  const chosen = model.categories.filter(({ categoryId }) => !categoryIds?.length || categoryIds.includes(categoryId));
  const byCategory = Map.groupBy(model.products, ({ categoryId }) => categoryId);
  return chosen.flatMap(({ categoryId, name: cat }) =>
    (byCategory.get(categoryId) ?? [])
      .filter(({ soldOut, imageUrl }) => !(skipSoldOut && soldOut) && !(skipNoPhoto && imageUrl === ''))
      .map(({ productId, name, description, imageUrl, price, compareAtPrice, soldOut, stockLeft }) => ({
        id: productId,
        name,
        desc: description,
        cat,
        img: imageUrl || null,
        price: formatTvMoney(price, currency),
        amount: tvAmount(price, currency),
        currency,
        was: compareAtPrice > price ? formatTvMoney(compareAtPrice, currency) : null,
        soldOut,
        left: stockLeft,
      })),
  );
}
