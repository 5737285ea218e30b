// What customers find of the shop on the internet, as its record on the server has it.

import { type JsonRecord, parse, trimmedTextOf } from '../../../values.ts';
import { normaliseQrDesign, type QrDesign } from './qrDesign.ts';
import { normaliseTvRecord, type TvRecord } from './tvRecord.ts';

/** The word at the top of the page; their texts are `addons.label0` and so on. */
export const STORE_PAGE_LABELS = Object.freeze([0, 1, 2] as const);
export type StorePageLabel = (typeof STORE_PAGE_LABELS)[number];

/** As far as the server tells it; the rest is empty. */
export interface StoreAddress {
  /** The store's own part of its address. */
  readonly slug: string;
  readonly storeUrl: string;
  readonly tvUrl: string;
  readonly storeBaseUrl: string;
}

export interface Storefront {
  readonly isEnabled: boolean;
  readonly slug: string;
  readonly whatsappNumber: string;
  readonly themeColor: string;
  readonly tags: string;
  readonly about: string;
  /** A line for each entry. */
  readonly hours: string;
  readonly storePageLabel: StorePageLabel;
}

export interface StorefrontSettings {
  readonly store: Storefront;
  /** Null when the server doesn't say. */
  readonly published: boolean | null;
  readonly address: StoreAddress;
  /** As it came. A save sends it whole, with what was changed. */
  readonly record: JsonRecord;
}

export interface SharedStore extends StoreAddress {
  readonly isLive: boolean;
  /** Empty for a store without a name of its own. */
  readonly name: string;
  readonly qr: QrDesign;
}

export interface TvDisplay extends SharedStore {
  /** False: support has to turn the menu on first. */
  readonly available: boolean;
  readonly currency: string;
  readonly tv: TvRecord;
}

const USUAL_COLOUR = '#111827';

/** Null for whatever is none. */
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

const readAddress = ({ slug, storeUrl, tvUrl, storeBaseUrl }: JsonRecord): StoreAddress => ({
  slug: trimmedTextOf(slug),
  storeUrl: trimmedTextOf(storeUrl),
  tvUrl: trimmedTextOf(tvUrl),
  storeBaseUrl: trimmedTextOf(storeBaseUrl),
});

export const readStorefront = (record: JsonRecord): StorefrontSettings => ({
  store: {
    isEnabled: Boolean(record.isEnabled),
    slug: trimmedTextOf(record.slug),
    whatsappNumber: trimmedTextOf(record.whatsappNumber),
    themeColor: trimmedTextOf(record.themeColor) || USUAL_COLOUR,
    tags: trimmedTextOf(record.tags),
    about: trimmedTextOf(record.about),
    hours: hoursOf(record.hoursJson),
    storePageLabel: storePageLabelOf(record.storePageLabel) ?? 0,
  },
  published: typeof record.isEnabled === 'boolean' ? record.isEnabled : null,
  address: readAddress(record),
  record,
});

export const readSharedStore = (record: JsonRecord): SharedStore => ({
  ...readAddress(record),
  isLive: record.isLive === true,
  name: trimmedTextOf(record.storeName),
  qr: normaliseQrDesign(record.qr),
});

export const readTvDisplay = (record: JsonRecord): TvDisplay => ({
  ...readSharedStore(record),
  available: record.available !== false,
  currency: trimmedTextOf(record.currencySymbol) || '₹',
  tv: normaliseTvRecord(record.tv),
});
