import type { TextKey } from '../../../locales/english/dictionary.ts';
import type { Translate } from '../../../locales/translate.ts';

const STATUSES: ReadonlyMap<string, TextKey> = new Map<string, TextKey>([
  ['out of stock', 'catalog.outOfStock'],
  ['low stock', 'catalog.lowStock'],
  ['in stock', 'catalog.inStock'],
]);

/** The server says it in English, in whatever letters and spaces; what it says beyond that stays as it is. */
export function stockStatusText(t: Translate, status: string): string {
  const key = STATUSES.get(status.replace(/\s+/g, ' ').toLowerCase());
  return key ? t(key) : status;
}
