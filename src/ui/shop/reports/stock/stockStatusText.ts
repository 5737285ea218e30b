import type { TextKey } from '../../../locales/english/dictionary.ts';
import type { Translate } from '../../../locales/translate.ts';

const STATUSES: ReadonlyMap<string, TextKey> = new Map<string, TextKey>([
  ['out of stock', 'catalog.outOfStock'],
  ['low stock', 'catalog.lowStock'],
  ['in stock', 'catalog.inStock'],
]);

/** Translates the English status that the server sends, whatever its case and spaces; an unknown one stays as it is. */
export function stockStatusText(t: Translate, status: string): string {
  const key = STATUSES.get(status.replace(/\s+/g, ' ').toLowerCase());
  return key ? t(key) : status;
}
