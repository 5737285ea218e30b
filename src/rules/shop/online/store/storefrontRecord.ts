// The shop's online store, as its record on the server describes it.

import { flagOrNull, type JsonRecord, parse, trimmedTextOf } from '../../../values.ts';
import { normaliseQrDesign } from './qrDesign.ts';
import { normaliseTvRecord } from './tvRecord.ts';

/** The choices for the word at the top of the page; their texts are `addons.label0` and so on. */
export const STORE_PAGE_LABELS = Object.freeze([0, 1, 2] as const);
export type StorePageLabel = (typeof STORE_PAGE_LABELS)[number];

const USUAL_COLOUR = '#111827';

/** Null when the value is not one of the labels. */
export function storePageLabelOf(value: unknown): StorePageLabel | null {
  if (value === null || value === '' || typeof value === 'boolean') return null;
  return STORE_PAGE_LABELS.find((label) => label === Number(value)) ?? null;
}

export const hourLinesOf = (hours: string): readonly string[] =>
  hours
    .split('\n')
    .map((line) => line.trim())
    .filter((line) => line !== '');

function hoursOf(hoursJson: unknown): string {
  const lines = parse(hoursJson);
  return Array.isArray(lines) ? hourLinesOf(lines.join('\n')).join('\n') : '';
}

const readAddress = ({ slug, storeUrl, tvUrl, storeBaseUrl }: JsonRecord) => ({
  /** The part of the URL that names this store. */
  slug: trimmedTextOf(slug),
  storeUrl: trimmedTextOf(storeUrl),
  tvUrl: trimmedTextOf(tvUrl),
  storeBaseUrl: trimmedTextOf(storeBaseUrl),
});
export type StoreAddress = ReturnType<typeof readAddress>;

export const readStorefront = (record: JsonRecord) => ({
  store: {
    isEnabled: Boolean(record.isEnabled),
    slug: trimmedTextOf(record.slug),
    whatsappNumber: trimmedTextOf(record.whatsappNumber),
    themeColor: trimmedTextOf(record.themeColor) || USUAL_COLOUR,
    tags: trimmedTextOf(record.tags),
    about: trimmedTextOf(record.about),
    /** A line for each entry. */
    hours: hoursOf(record.hoursJson),
    storePageLabel: storePageLabelOf(record.storePageLabel) ?? 0,
  },
  /** Null when the server doesn't say. */
  published: flagOrNull(record.isEnabled),
  address: readAddress(record),
  /** The original record. A save sends all of it, with the changed fields. */
  record,
});
export type StorefrontSettings = ReturnType<typeof readStorefront>;
export type Storefront = Readonly<StorefrontSettings['store']>;

export const readSharedStore = (record: JsonRecord) => ({
  ...readAddress(record),
  isLive: record.isLive === true,
  /** Empty for a store without a name of its own. */
  name: trimmedTextOf(record.storeName),
  qr: normaliseQrDesign(record.qr),
});
export type SharedStore = ReturnType<typeof readSharedStore>;

export const readTvDisplay = (record: JsonRecord) => ({
  ...readSharedStore(record),
  /** False when support has to enable the menu first. */
  available: record.available !== false,
  currency: trimmedTextOf(record.currencySymbol) || '₹',
  tv: normaliseTvRecord(record.tv),
});
export type TvDisplay = ReturnType<typeof readTvDisplay>;
