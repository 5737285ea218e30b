// The store's page in the form in which it is saved. The server replaces its whole record, so what has no field here is sent back as it came.

import { ApiErrorType } from '../../../../contracts/requests.ts';
import { hourLinesOf, type Storefront } from '../../../../rules/shop/online/store/storefrontRecord.ts';
import { type JsonRecord, numberOf, trimmedTextOf } from '../../../../rules/values.ts';
import { ApiError } from '../../../base/api/apiError.ts';
import type { TextKey } from '../../../locales/english/dictionary.ts';

export const tidyStorefront = (store: Storefront): Storefront => ({
  ...store,
  slug: store.slug.trim(),
  whatsappNumber: store.whatsappNumber.trim(),
  tags: store.tags.trim(),
  about: store.about.trim(),
  hours: hourLinesOf(store.hours).join('\n'),
});

const amountOf = (value: unknown) => (value === undefined || value === null || value === '' ? null : Number(value));

/** `record`: what the server has now. */
export function storefrontBody(store: Storefront, record: JsonRecord) {
  const { slug, isEnabled, whatsappNumber, themeColor, tags, about, hours, storePageLabel } = tidyStorefront(store);
  return {
    slug,
    isEnabled,
    orderMode: trimmedTextOf(record.orderMode) || 'whatsapp',
    orderHandling: trimmedTextOf(record.orderHandling) || 'whatsapp-only',
    whatsappNumber,
    themeColor,
    tags,
    about,
    deliveryTime: trimmedTextOf(record.deliveryTime),
    deliveryFee: amountOf(record.deliveryFee),
    minOrder: amountOf(record.minOrder),
    hoursJson: JSON.stringify(hourLinesOf(hours)),
    messageFooter: trimmedTextOf(record.messageFooter),
    messageStyle: numberOf(record.messageStyle) || 1,
    qrDesignJson: record.qrDesignJson ?? null,
    storePageLabel,
  };
}

const MISSING = /field is required|please enter\s(the )?valid inputs/i;
const NOT_SAVED = /failed to save store settings|page label must be/i;

/** Null when the server's own words are the best message. */
export function storeSaveErrorKey(error: unknown): TextKey | null {
  if (!(error instanceof ApiError)) return null;
  const { type, message, code } = error;
  if (type === ApiErrorType.VALIDATION_ERROR || MISSING.test(message)) return 'settings.storeSaveCheckDetails';
  if (/already taken/i.test(message)) return 'settings.storeLinkTaken';
  return NOT_SAVED.test(message) || code === '100' ? 'settings.storeSaveFailed' : null;
}
