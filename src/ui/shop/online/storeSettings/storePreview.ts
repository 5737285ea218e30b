// What customers see on the store's page, in short: its name and its goods in their groups.

import { isRecord, type JsonRecord, numberOf, recordsOf } from '../../../../rules/values.ts';
import { type StorePageLabel, storePageLabelOf } from './storefront.ts';

export interface StorePreview {
  readonly label: StorePageLabel;
  readonly name: string;
  readonly itemCount: number;
  readonly groups: readonly PreviewGroup[];
}

export interface PreviewGroup {
  readonly id: string;
  /** Empty where no product has a category. */
  readonly name: string;
  readonly items: readonly PreviewItem[];
}

export interface PreviewItem {
  readonly id: string;
  readonly title: string;
  readonly price: number;
}

const MOST_SHOWN = 30; // of a group

const words = (value: unknown) => String(value ?? '');
const itemOf = ({ productId, title, price }: JsonRecord): PreviewItem => ({
  id: words(productId),
  title: words(title),
  price: numberOf(price),
});

export function storePreviewOf(data: unknown): StorePreview {
  const { store, features, products, categories } = isRecord(data) ? data : {};
  const all = recordsOf(products);
  const groupOf = (id: string, name: string, goods: readonly JsonRecord[]) => ({
    id,
    name,
    items: goods.slice(0, MOST_SHOWN).map(itemOf),
  });
  const groups = recordsOf(categories)
    .map(({ categoryId, categoryName }) => {
      const own = all.filter((product) => words(product.categoryId) === words(categoryId));
      return groupOf(words(categoryId), words(categoryName), own);
    })
    .filter(({ items }) => items.length > 0);
  return {
    label: storePageLabelOf(isRecord(features) ? features.label : null) ?? 0,
    name: isRecord(store) ? words(store.name) : '',
    itemCount: all.length,
    groups: groups.length > 0 ? groups : [groupOf('', '', all)],
  };
}
