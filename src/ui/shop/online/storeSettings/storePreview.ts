import type { StorePreview, StoreProduct } from '../../../../rules/shop/online/store/storePreview.ts';

export interface PreviewGroup {
  readonly id: string;
  /** Empty where no product has a category. */
  readonly name: string;
  readonly products: readonly StoreProduct[];
}

const MOST_SHOWN = 30; // products of each group

/** The first products of each category, for a short preview of the store. */
export function previewGroupsOf({ categories, products }: StorePreview): readonly PreviewGroup[] {
  const byCategory = Map.groupBy(products, ({ categoryId }) => categoryId);
  const groups = categories
    .map(({ categoryId: id, name }) => ({ id, name, products: (byCategory.get(id) ?? []).slice(0, MOST_SHOWN) }))
    .filter((group) => group.products.length > 0);
  return groups.length > 0 ? groups : [{ id: '', name: '', products: products.slice(0, MOST_SHOWN) }];
}
