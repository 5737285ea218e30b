// An offer while it is written, and the customers who can get it. The till only opens WhatsApp with the text; a person presses Send there.
// The preview and the text that is opened come from the same function, so that nobody sends words that he has not seen.

import type { Clock, TimerHandle, Timers } from '../../../../contracts/clock.ts';
import type { Log } from '../../../../contracts/log.ts';
import { addDaysToKey } from '../../../../rules/dateKeys.ts';
import type { OffersAudience, OffersAudienceItem } from '../../../../rules/shop/online/offersAudience.ts';
import { isNetworkError } from '../../../base/api/apiError.ts';
import type { CustomerCalls } from '../../../base/api/customers.ts';
import type { ShopDates } from '../../../base/dates.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import { whatsAppChatLink, whatsAppNumberLink } from '../../../base/links/chatLink.ts';
import type { StoreLinkBook } from '../../../base/links/storeLinks.ts';
import { whatsAppDateText } from '../../../base/links/whatsAppDateText.ts';
import type { PageStore } from '../../../base/pageStore.ts';
import { OffersFilter, type OffersListState, offerRowStatus, offersAudienceState } from './offerAudience.ts';
import { hasShareMessage, type OfferProblem, type OfferTemplate, type OfferTexts, offerTextProblem } from './offerTemplates.ts';
import { fillOfferText } from './offerText.ts';
import {
  type LastOffer,
  markOfferOpened,
  type OffersShop,
  type OpenedMarks,
  readLastOffer,
  readOffersShop,
  readOpenedMarks,
  saveLastOffer,
  saveOffersShop,
} from './whatsAppOffersStore.ts';

/** A problem with the text, or the link of a chat that the browser didn't open. */
export type OfferNotice = { readonly problem: OfferProblem } | { readonly link: string; readonly customerId: number | null };

export interface OffersView extends LastOffer {
  readonly shop: OffersShop;
  readonly notice: OfferNotice | null;
  readonly filter: OffersFilter;
  /** The search text as typed. */
  readonly search: string;
  /** The one customer for whom the screen was opened; null for all. */
  readonly customerId: number | null;
  /** Null until the first answer. */
  readonly list: OffersListState | null;
  readonly rows: readonly OffersAudienceItem[];
  readonly audience: OffersAudience | null;
  readonly isLoading: boolean;
  readonly opened: OpenedMarks;
}

/** The texts of the offer with their placeholders filled in. */
export interface OfferMessages {
  /** The link to the online store; empty while the shop has none. */
  readonly link: string;
  /** The text for many customers; empty when the template has none. */
  readonly general: string;
  personalFor(name: string): string;
}

export interface OffersDeps {
  readonly getOffersAudience: CustomerCalls['fetchOffersAudience'];
  readonly store: PageStore;
  readonly storeLinkBook: Pick<StoreLinkBook, 'storeLinks'>;
  readonly dates: Pick<ShopDates, 'todayKey'>;
  readonly businessId: string;
  /** Used until the server has sent the shop's name. */
  readonly businessName: string;
  readonly customerId: number | null;
  /** Used when this business has made no offer yet. */
  readonly firstTexts: OfferTexts;
  /** Returns false when the browser has blocked the tab. */
  readonly openTab: (link: string) => boolean;
  /** For a link that the cashier has pressed himself, which no browser blocks. */
  readonly openLink: (link: string) => void;
  readonly isOnline: () => boolean;
  readonly clock: Pick<Clock, 'now'>;
  readonly timers: Timers;
  readonly log: Log;
}

export interface OffersDesk extends Desk<OffersView> {
  messages(language: string): OfferMessages;
  chooseTemplate(template: OfferTemplate, texts: OfferTexts): void;
  /** Shows the same template in another language, or in the chosen one once it has loaded. A text that somebody has changed stays. */
  retell(texts: OfferTexts): void;
  write(text: Partial<OfferTexts>): void;
  /** An empty day means the usual one. */
  setDate(day: string): void;
  setAddLink(addLink: boolean): void;
  share(language: string): void;
  send(customer: OffersAudienceItem, language: string): void;
  /** Opens the link in the notice. */
  openNotice(): void;
  setFilter(filter: OffersFilter): void;
  typeSearch(search: string): void;
  showAll(): void;
  retry(): void;
  showMore(): void;
}

export const OFFERS_PAGE_SIZE = 50;
const SEARCH_PAUSE_MS = 300; // ms after the last letter
const USUAL_DAYS = 7;

export function createOffersDesk(deps: OffersDeps): OffersDesk {
  const { store, businessId, dates, clock, timers, log, openTab } = deps;
  const usualDay = () => addDaysToKey(dates.todayKey(), USUAL_DAYS);
  const last = readLastOffer(store, businessId);
  let untouched = last ? null : deps.firstTexts; // the template's texts as filled in; null for the last offer, which stays as it is
  const { change, view, subscribe } = createView<OffersView>({
    ...(last ?? { template: 'festival', ...deps.firstTexts, addLink: true }),
    dateKey: last && last.dateKey >= dates.todayKey() ? last.dateKey : usualDay(),
    shop: readOffersShop(store, businessId),
    notice: null,
    filter: OffersFilter.ALL,
    search: '',
    customerId: deps.customerId,
    list: null,
    rows: [],
    audience: null,
    isLoading: true,
    opened: readOpenedMarks(store, businessId, clock.now()),
  });
  let asked = 0; // counts the requests: only the answer to the latest one is used
  let page = 1;
  let settledSearch = '';
  let pause: TimerHandle | null = null;

  async function ask(wanted: number): Promise<Pick<OffersView, 'list' | 'audience'>> {
    const { filter, customerId } = view();
    const question = { filter, search: settledSearch };
    try {
      const audience = await deps.getOffersAudience({ ...question, customerId, page: wanted, pageSize: OFFERS_PAGE_SIZE });
      return { list: offersAudienceState(audience, question), audience };
    } catch (error) {
      log('offers.audienceNotRead', { error: String(error) });
      return { list: isNetworkError(error) || !deps.isOnline() ? 'offline' : 'error', audience: null };
    }
  }

  async function load(wanted: number): Promise<void> {
    asked += 1;
    const question = asked;
    change({ isLoading: true });
    const { list, audience } = await ask(wanted);
    if (question !== asked) return;
    page = wanted;
    const before = wanted === 1 ? [] : view().rows;
    const rows = audience ? [...before, ...audience.items] : [];
    // Known rows are shown even when a further page is empty by now, or when the one customer who was asked for has no number.
    const isListed = rows.length > 0 && (before.length > 0 || view().customerId !== null);
    change({ isLoading: false, list: isListed ? 'ready' : list, rows, audience });
    if (!audience) return;
    const shop = { shopName: audience.shopName, storeSlug: audience.storeSlug };
    saveOffersShop(store, businessId, shop);
    change({ shop });
  }

  function messages(language: string): OfferMessages {
    const { template, personal, general, dateKey, addLink, shop } = view();
    const link = shop.storeSlug.trim() === '' ? '' : deps.storeLinkBook.storeLinks({ slug: shop.storeSlug }).storeUrl;
    const values = { shop: shop.shopName || deps.businessName, dateText: whatsAppDateText(dateKey, language), link, addLink };
    return {
      link,
      general: hasShareMessage(template) ? fillOfferText(general, { ...values, name: '' }) : '',
      personalFor: (name) => fillOfferText(personal, { ...values, name }),
    };
  }

  function open(link: string, problem: OfferProblem | null, customerId: number | null): void {
    if (problem) {
      change({ notice: { problem } });
      return;
    }
    saveLastOffer(store, businessId, view());
    const isOpen = openTab(link);
    change({ notice: isOpen ? null : { link, customerId } });
    if (isOpen) mark(customerId);
  }

  function mark(customerId: number | null): void {
    if (customerId !== null) change({ opened: markOfferOpened(store, businessId, customerId, clock.now()) });
  }

  function stopPause(): void {
    if (pause !== null) timers.clearTimeout(pause);
    pause = null;
  }

  return Object.freeze<OffersDesk>({
    view,
    subscribe,
    open() {
      void load(1);
      return () => {
        asked += 1;
        stopPause();
      };
    },
    messages,
    chooseTemplate(template, texts) {
      untouched = texts;
      change({ template, ...texts, notice: null });
    },
    retell(texts) {
      const { personal, general } = view();
      if (personal !== untouched?.personal || general !== untouched.general) return;
      untouched = texts;
      change(texts);
    },
    write: (text) => change(text),
    setDate: (day) => change({ dateKey: day || usualDay() }),
    setAddLink: (addLink) => change({ addLink }),
    share(language) {
      const { template, general: typed } = view();
      if (!hasShareMessage(template)) return;
      const { general } = messages(language);
      open(whatsAppChatLink(general), offerTextProblem(general, typed), null);
    },
    send(customer, language) {
      if (!offerRowStatus(customer).canSend) return;
      const text = messages(language).personalFor(customer.name);
      open(whatsAppNumberLink(customer.waNumber, text), offerTextProblem(text, null), customer.customerId);
    },
    openNotice() {
      const { notice } = view();
      if (!notice || !('link' in notice)) return;
      deps.openLink(notice.link);
      change({ notice: null });
      mark(notice.customerId);
    },
    setFilter(filter) {
      change({ filter });
      void load(1);
    },
    typeSearch(search) {
      change({ search });
      stopPause();
      pause = timers.setTimeout(() => {
        pause = null;
        if (settledSearch === search.trim()) return;
        settledSearch = search.trim();
        void load(1);
      }, SEARCH_PAUSE_MS);
    },
    showAll() {
      change({ customerId: null });
      void load(1);
    },
    retry: () => void load(1),
    showMore() {
      if (!view().isLoading) void load(page + 1);
    },
  });
}
