// What the offers screen stores for each business on this computer: the last offer, the shop's name and store, and for whom WhatsApp was
// opened. Whether a message was then sent is not known.

import { isRecord, textOf } from '../../../../rules/values.ts';
import { type PageStore, readStoredJson } from '../../../base/pageStore.ts';
import { isOfferTemplate, type OfferTemplate, type OfferTexts } from './offerTemplates.ts';

type Store = Pick<PageStore, 'get' | 'set'>;

/** The id of a customer → when his chat was opened, in epoch ms. */
export type OpenedMarks = Readonly<Record<string, number>>;

export interface LastOffer extends OfferTexts {
  readonly template: OfferTemplate;
  /** The last day of the offer, "2026-12-25"; empty without one. */
  readonly dateKey: string;
  readonly addLink: boolean;
}

export interface OffersShop {
  readonly shopName: string;
  readonly storeSlug: string;
}

export const OFFER_OPENED_DAYS = 7;
const DAY_MS = 86_400_000;

const openedKey = (businessId: string) => `zelmar:offersOpened:${businessId || 0}`;
const lastKey = (businessId: string) => `zelmar:lastOffer:${businessId || 0}`;
const shopKey = (businessId: string) => `zelmar:offersShop:${businessId || 0}`;

function readRecord(store: Store, key: string) {
  const stored = readStoredJson(store, key);
  return isRecord(stored) ? stored : null;
}

/** The marks of the last days. One from the future was made while the computer's clock was wrong. */
export function readOpenedMarks(store: Store, businessId: string, now: number): OpenedMarks {
  const entries = Object.entries(readRecord(store, openedKey(businessId)) ?? {});
  return Object.fromEntries(
    entries.filter((entry): entry is [string, number] => {
      const [, at] = entry;
      return typeof at === 'number' && now - at < OFFER_OPENED_DAYS * DAY_MS && at <= now + DAY_MS;
    }),
  );
}

export function markOfferOpened(store: Store, businessId: string, customerId: number, now: number): OpenedMarks {
  const marks = { ...readOpenedMarks(store, businessId, now), [customerId]: now };
  store.set(openedKey(businessId), JSON.stringify(marks));
  return marks;
}

export function readLastOffer(store: Store, businessId: string): LastOffer | null {
  const stored = readRecord(store, lastKey(businessId));
  if (!stored || !isOfferTemplate(stored.template)) return null;
  const { template, personal, general, dateKey, addLink } = stored;
  return { template, personal: textOf(personal), general: textOf(general), dateKey: textOf(dateKey), addLink: addLink !== false };
}

export function saveLastOffer(
  store: Store,
  businessId: string,
  { template, personal, general, dateKey, addLink }: LastOffer,
): void {
  store.set(lastKey(businessId), JSON.stringify({ template, personal, general, dateKey, addLink }));
}

export function readOffersShop(store: Store, businessId: string): OffersShop {
  const stored = readRecord(store, shopKey(businessId));
  return { shopName: textOf(stored?.shopName), storeSlug: textOf(stored?.storeSlug) };
}

export function saveOffersShop(store: Store, businessId: string, { shopName, storeSlug }: OffersShop): void {
  store.set(shopKey(businessId), JSON.stringify({ shopName, storeSlug }));
}
