// The services that all screens share (settings, money, dates, held bills, calls to the server), made once and wired to each other here.

import type { Clock, Timers } from '../../contracts/clock.ts';
import type { DesktopBridge } from '../../contracts/desktopBridge.ts';
import type { Log } from '../../contracts/log.ts';
import { createProductSearch, type ProductSearch } from '../../rules/shop/products/productSearch.ts';
import type { LanguageView } from '../locales/language.ts';
import type { TaxWord } from '../locales/taxWording.ts';
import { type AccountCalls, createAccountCalls } from './api/account.ts';
import { type ApiClient, createApiClient } from './api/apiClient.ts';
import { type AssistantCalls, createAssistantCalls } from './api/assistant.ts';
import { type AuditCalls, createAuditCalls } from './api/audit.ts';
import { createSettingsCalls, type SettingsCalls } from './api/businessSettings.ts';
import { type CatalogCalls, createCatalogCalls } from './api/catalog.ts';
import { type CustomerCalls, createCustomerCalls } from './api/customers.ts';
import { createDashboardCalls, type DashboardCalls } from './api/dashboard.ts';
import { createOnlineOrderCalls, type OnlineOrderCalls } from './api/onlineOrders.ts';
import { createOrderCalls, type OrderCalls } from './api/orders.ts';
import { createReportCalls, type ReportCalls } from './api/reports.ts';
import { createRequestAdapter, type RequestAdapter } from './api/requestAdapter.ts';
import { createRequestScheduler, type RequestScheduler } from './api/requestScheduler.ts';
import type { TimingMark } from './api/road/timings.ts';
import { createShiftCalls, type ShiftCalls } from './api/shifts.ts';
import { createStaffCalls, type StaffCalls } from './api/staff.ts';
import { createStorefrontCalls, type StorefrontCalls } from './api/storefront.ts';
import { createSupportCalls, type SupportCalls } from './api/support.ts';
import { createWhatsAppCalls, type WhatsAppCalls } from './api/whatsApp.ts';
import { type BusinessKeys, createBusinessKeys } from './bills/businessKeys.ts';
import { createHeldBills, type HeldBills } from './bills/heldBills.ts';
import type { BuildSettings } from './buildSettings.ts';
import { createDates, type ShopDates } from './dates.ts';
import { createStoreLinks, type StoreLinkBook } from './links/storeLinks.ts';
import { createMoney, type ShopMoney } from './money.ts';
import { createBidiIsolate } from './numbers/bidi.ts';
import type { PageEvents } from './pageEvents.ts';
import type { PageStore } from './pageStore.ts';
import { createPaymentReturns, type PaymentReturns } from './paymentReturn.ts';
import { createKeptProducts, type KeptProducts } from './products/keptProducts.ts';
import { createStock, type ShopStock } from './products/stock.ts';
import {
  type BusinessSettings,
  createBusinessSettings,
  DEFAULT_PHONE_CODE,
  settingsLeftIn,
} from './settings/businessSettings.ts';
import { createDisplayPreferences, type DisplayPreferences } from './settings/displayPreferences.ts';
import { createLayoutCopies } from './settings/layoutCopies.ts';
import { createReceiptPreferences, type ReceiptPreferences } from './settings/receiptLayout.ts';
import { createTaxWordLoader, type LoadTaxWord } from './settings/taxWordLoader.ts';
import { createOnlineOrderCountStore, type OnlineOrderCountStore } from './status/onlineOrderCounts.ts';
import type { SyncStatusStore } from './status/syncStatusStore.ts';

export interface ShopDeps {
  /** Kept with the account that is open. */
  readonly store: PageStore;
  /** Kept until the window closes. */
  readonly session: PageStore;
  /** Read afresh at each use; null outside the desktop application. */
  readonly bridge: () => DesktopBridge | null;
  readonly status: SyncStatusStore;
  readonly events: PageEvents;
  readonly language: () => Pick<LanguageView, 'lang' | 'dir'>;
  readonly taxWord: TaxWord;
  readonly build: BuildSettings;
  readonly clock: Clock;
  readonly timers: Timers;
  readonly inputQuiet: () => Promise<void>;
  readonly mark: TimingMark;
  readonly newUuid: () => string;
  readonly log: Log;
}

/** The calls to the server, grouped by subject. */
export interface ShopCalls {
  readonly account: AccountCalls;
  readonly assistant: AssistantCalls;
  readonly audit: AuditCalls;
  readonly settings: SettingsCalls;
  readonly orders: OrderCalls;
  readonly onlineOrders: OnlineOrderCalls;
  readonly catalog: CatalogCalls;
  readonly customers: CustomerCalls;
  readonly dashboard: DashboardCalls;
  readonly shifts: ShiftCalls;
  readonly reports: ReportCalls;
  readonly staff: StaffCalls;
  readonly storefront: StorefrontCalls;
  readonly support: SupportCalls;
  readonly whatsApp: WhatsAppCalls;
}

type HandedOn =
  'store' | 'session' | 'bridge' | 'status' | 'events' | 'taxWord' | 'build' | 'clock' | 'timers' | 'newUuid' | 'log';

/** What each business of an account has of its own: settings, money, dates and held bills. */
export interface OwnBooks {
  readonly settings: BusinessSettings;
  readonly money: ShopMoney;
  readonly dates: ShopDates;
  readonly heldBills: HeldBills;
}

export interface Shop extends Pick<ShopDeps, HandedOn>, OwnBooks {
  readonly display: DisplayPreferences;
  readonly receipt: ReceiptPreferences;
  readonly businessKeys: BusinessKeys;
  /** The settings, money, dates and held bills of another business, which the user left with bills still open. */
  readonly booksOf: (businessId: string) => OwnBooks;
  readonly loadTaxWord: LoadTaxWord;
  readonly paymentReturns: PaymentReturns;
  readonly onlineOrderCountStore: OnlineOrderCountStore;
  readonly stock: ShopStock;
  readonly productSearch: ProductSearch;
  /** For single questions. The billing screens have lists of their own. */
  readonly keptProducts: KeptProducts;
  readonly storeLinkBook: StoreLinkBook;
  readonly api: ApiClient;
  readonly requestAdapter: RequestAdapter;
  readonly scheduler: RequestScheduler;
  readonly calls: ShopCalls;
}

export function createShop(deps: ShopDeps): Shop {
  const { store, session, bridge, status, events, language, taxWord, clock, timers, inputQuiet, mark, newUuid, log } = deps;
  const settings = createBusinessSettings(store);
  const display = createDisplayPreferences(store, settings);
  const receipt = createReceiptPreferences(store, settings);
  const bidiIsolate = createBidiIsolate(() => language().dir === 'rtl');
  const businessKeys = createBusinessKeys(store);
  const booksBy = (own: BusinessSettings, keys: Pick<BusinessKeys, 'scopedKey'>): OwnBooks => ({
    settings: own,
    money: createMoney({ settings: own, isolate: bidiIsolate }),
    dates: createDates({ settings: own, now: clock.now, isolate: bidiIsolate }),
    heldBills: createHeldBills(store, keys),
  });
  const books = booksBy(settings, businessKeys);
  const { dates } = books;

  const scheduler = createRequestScheduler({
    send: (request) => bridge()?.request(request) ?? Promise.reject(new Error('No desktop application around this page')),
    clock,
    timers,
    events,
    inputQuiet,
    mark,
  });
  const road = { bridge, scheduler, events, language: () => language().lang, log };
  const api = createApiClient({ ...road, status });
  const copies = createLayoutCopies({ display, receipt, log });
  const catalog = createCatalogCalls(api);
  const onlineOrders = createOnlineOrderCalls({ api, store, clock, log });

  return Object.freeze<Shop>({
    ...deps,
    ...books,
    display,
    receipt,
    businessKeys,
    booksOf: (id) => booksBy(settingsLeftIn(store, id), { scopedKey: (base) => `${base}:${id}` }),
    loadTaxWord: createTaxWordLoader({ store, session, settings, taxWord, listTaxes: catalog.listTaxes, log }),
    paymentReturns: createPaymentReturns(session),
    onlineOrderCountStore: createOnlineOrderCountStore(),
    stock: createStock({ getProduct: catalog.getProduct, settings, log }),
    productSearch: createProductSearch(),
    keptProducts: createKeptProducts({ catalog, businessId: businessKeys.currentBusinessId, now: clock.now }),
    storeLinkBook: createStoreLinks(store, deps.build.storeBaseUrl),
    api,
    requestAdapter: createRequestAdapter(road),
    scheduler,
    calls: Object.freeze({
      account: createAccountCalls({ api, store, session, newUuid, log }),
      assistant: createAssistantCalls(api),
      audit: createAuditCalls(api),
      settings: createSettingsCalls({ api, store, settings, copies, receipt, timers, log }),
      orders: createOrderCalls({ api, events, linkSale: onlineOrders.linkSaleInDouble, log }),
      onlineOrders,
      catalog,
      customers: createCustomerCalls({
        api,
        nowUtcStamp: dates.nowUtcStamp,
        isIndia: () => settings.getCountryPhoneCode() === DEFAULT_PHONE_CODE,
        log,
      }),
      dashboard: createDashboardCalls(api),
      shifts: createShiftCalls({ api, now: clock.now, nowUtcStamp: dates.nowUtcStamp, newUuid, log }),
      storefront: createStorefrontCalls(api),
      support: createSupportCalls(api),
      reports: createReportCalls(api),
      staff: createStaffCalls(api),
      whatsApp: createWhatsAppCalls(api, log),
    }),
  });
}
