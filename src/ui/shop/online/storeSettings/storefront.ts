// What customers find of the shop on the internet, as its record on the server has it. The server takes the record whole; what no field
// here asks for goes back as it came.

import { ApiErrorType } from '../../../../contracts/requests.ts';
import { type JsonRecord, numberOf, parse } from '../../../../rules/values.ts';
import { ApiError } from '../../../base/api/apiError.ts';
import type { TextKey } from '../../../locales/english/dictionary.ts';

/** The word at the top of the page; their texts are `addons.label0` and so on. */
export const STORE_PAGE_LABELS = Object.freeze([0, 1, 2] as const);
export type StorePageLabel = (typeof STORE_PAGE_LABELS)[number];

export interface Storefront {
  readonly isEnabled: boolean;
  /** The store's own part of its address. */
  readonly slug: string;
  readonly whatsappNumber: string;
  readonly themeColor: string;
  readonly tags: string;
  readonly about: string;
  /** A line for each entry. */
  readonly hours: string;
  readonly storePageLabel: StorePageLabel;
}

const USUAL_COLOUR = '#111827';

/** Null for whatever is none. */
export function storePageLabelOf(value: unknown): StorePageLabel | null {
  if (value === null || value === '' || typeof value === 'boolean') return null;
  return STORE_PAGE_LABELS.find((label) => label === Number(value)) ?? null;
}

const words = (value: unknown) => String(value ?? '').trim();
const linesOf = (hours: string) =>
  hours
    .split('\n')
    .map((line) => line.trim())
    .filter((line) => line !== '');

function hoursOf(hoursJson: unknown): string {
  const lines = parse(hoursJson);
  return Array.isArray(lines) ? linesOf(lines.join('\n')).join('\n') : '';
}

export const storefrontOf = (record: JsonRecord): Storefront => ({
  isEnabled: Boolean(record.isEnabled),
  slug: words(record.slug),
  whatsappNumber: words(record.whatsappNumber),
  themeColor: words(record.themeColor) || USUAL_COLOUR,
  tags: words(record.tags),
  about: words(record.about),
  hours: hoursOf(record.hoursJson),
  storePageLabel: storePageLabelOf(record.storePageLabel) ?? 0,
});

export const tidyStorefront = (store: Storefront): Storefront => ({
  ...store,
  slug: store.slug.trim(),
  whatsappNumber: store.whatsappNumber.trim(),
  tags: store.tags.trim(),
  about: store.about.trim(),
  hours: linesOf(store.hours).join('\n'),
});

const amountOf = (value: unknown) => (value === undefined || value === null || value === '' ? null : Number(value));

/** `record`: what the server has. */
export function storefrontBody(store: Storefront, record: JsonRecord) {
  const { slug, isEnabled, whatsappNumber, themeColor, tags, about, hours, storePageLabel } = tidyStorefront(store);
  return {
    slug,
    isEnabled,
    orderMode: words(record.orderMode) || 'whatsapp',
    orderHandling: words(record.orderHandling) || 'whatsapp-only',
    whatsappNumber,
    themeColor,
    tags,
    about,
    deliveryTime: words(record.deliveryTime),
    deliveryFee: amountOf(record.deliveryFee),
    minOrder: amountOf(record.minOrder),
    hoursJson: JSON.stringify(linesOf(hours)),
    messageFooter: words(record.messageFooter),
    messageStyle: numberOf(record.messageStyle) || 1,
    qrDesignJson: record.qrDesignJson ?? null,
    storePageLabel,
  };
}

const MISSING = /field is required|please enter\s(the )?valid inputs/i;
const NOT_SAVED = /failed to save store settings|page label must be/i;

/** Null when the server's own words are the best. */
export function storeSaveErrorKey(error: unknown): TextKey | null {
  if (!(error instanceof ApiError)) return null;
  const { type, message, code } = error;
  if (type === ApiErrorType.VALIDATION_ERROR || MISSING.test(message)) return 'settings.storeSaveCheckDetails';
  if (/already taken/i.test(message)) return 'settings.storeLinkTaken';
  return NOT_SAVED.test(message) || code === '100' ? 'settings.storeSaveFailed' : null;
}
