// The settings of the whole business, with names and values as the server sends them. They are kept in the page's storage, so that a till
// without internet still knows its currency. Every amount on the screen reads them, so the stored text is parsed once and then only
// compared.

import { type RoundOffMode, roundOffModeOf } from '../../../rules/shop/billing/roundOff.ts';
import { businessTypeIdOf } from '../../../rules/shop/receipts/businessHeader.ts';
import { digitsOf, isRecord, type JsonRecord, trimmedTextOrNull } from '../../../rules/values.ts';
import { type PageStore, readStoredJson } from '../pageStore.ts';
import { StorageKey } from '../storageKeys.ts';
import { settingFlag } from './settingFlag.ts';

export interface BusinessSettings {
  /** Returns the same object until a setting changes; an empty one when nothing is stored. */
  businessSettingsOrEmpty(): Readonly<JsonRecord>;
  /** Null until the settings were loaded once. */
  readBusinessSettings(): Readonly<JsonRecord> | null;
  /** An empty text counts as a value; `fallback` is for a missing one. */
  readBusinessSetting(name: string, fallback?: unknown): unknown;
  settingFlag(name: string, fallback?: boolean): boolean;
  /** The value that the business has saved for every till; null when each till decides by itself. */
  savedLayoutSetting(name: string): string | null;
  getCountryPhoneCode(): string;
  /** The billing screen that the shop uses. */
  homeLayoutType(): HomeLayoutType;
  isRestaurantBusiness(): boolean;
  isSaveOrderEnabled(): boolean;
  isDiningOptionEnabled(): boolean;
  isNegativeStockAlertOn(): boolean;
  roundOffSetting(): RoundOffMode;
  storeBusinessSettings(settings: Readonly<JsonRecord>): void;
  /** Stores the type of a new business until the server's settings have loaded. */
  storeBusinessType(id: unknown): void;
  clearBusinessSettings(): void;
  /** Like `clearBusinessSettings`, but keeps a copy for the bills that are still open in that business. */
  leaveBusiness(id: string): void;
  /** Calls `changed` after every change made here. */
  subscribe(changed: () => void): () => void;
}

export const BillingLayoutKey = Object.freeze({
  IN_DB: 'GENERAL.BILLINGLAYOUTINDB',
  SAVED: 'GENERAL.BILLINGLAYOUTSAVED',
  SALES_LAYOUT: 'GENERAL.HOMESCREENLAYOUTTYPE',
  AUTO_REDIRECT_SECONDS: 'GENERAL.AUTOREDIRECTSECONDS',
  CHANGE_DUE_DISPLAY: 'GENERAL.CHANGEDUEDISPLAY',
  SHOW_PAYMENT_SUCCESS: 'GENERAL.SHOWPAYMENTSUCCESS',
  PAYMENT_SUCCESS_DESIGN: 'GENERAL.PAYMENTSUCCESSDESIGN',
  SHOW_PRICE_ON_CARD: 'GENERAL.SHOWPRICEONCARD',
  SHOW_STOCK_ON_CARD: 'GENERAL.SHOWSTOCKONCARD',
  SHOW_BARCODE_ON_CARD: 'GENERAL.SHOWBARCODEONCARD',
  CART_SHOW_UNIT: 'GENERAL.CARTSHOWUNIT',
  CART_SHOW_SKU: 'GENERAL.CARTSHOWSKU',
  CART_SHOW_BARCODE: 'GENERAL.CARTSHOWBARCODE',
});

/** GRID shows pictures to tap, LIST a table to scan into. */
export const HomeLayoutType = Object.freeze({ GRID: 1, LIST: 2 });
export type HomeLayoutType = (typeof HomeLayoutType)[keyof typeof HomeLayoutType];

export const DEFAULT_PHONE_CODE = '91';

const BUSINESS_TYPE = 'BUSINESS.TYPEID';
export const RESTAURANT = 1;
const NOTHING: Readonly<JsonRecord> = Object.freeze({});

export const isLayoutSavedInDb = (settings: Readonly<JsonRecord>): boolean =>
  String(settings[BillingLayoutKey.IN_DB]) === '1' && String(settings[BillingLayoutKey.SAVED]) === '1';

const leftIn = (id: string) => `${StorageKey.BUSINESS_SETTINGS}:${id}`;

/** The settings of another business of the account, as they were when the user left it. */
export const settingsLeftIn = (store: PageStore, id: string): BusinessSettings =>
  createBusinessSettings({ ...store, get: (key) => store.get(leftIn(id)) ?? store.get(key) });

export function createBusinessSettings(store: PageStore): BusinessSettings {
  const listeners = new Set<() => void>();
  let parsedText: string | null = null;
  let parsed: Readonly<JsonRecord> | null = null;

  function readBusinessSettings(): Readonly<JsonRecord> | null {
    const stored = store.get(StorageKey.BUSINESS_SETTINGS);
    if (stored !== parsedText) {
      parsedText = stored;
      const value = readStoredJson({ get: () => stored }, StorageKey.BUSINESS_SETTINGS);
      parsed = isRecord(value) ? Object.freeze(value) : null;
    }
    return parsed;
  }

  const businessSettingsOrEmpty = () => readBusinessSettings() ?? NOTHING;
  const readBusinessSetting = (name: string, fallback: unknown = null) => businessSettingsOrEmpty()[name] ?? fallback;
  const flag = (name: string, fallback?: boolean) => settingFlag(readBusinessSetting(name), fallback);
  const isRestaurantBusiness = () => businessTypeIdOf(readBusinessSetting(BUSINESS_TYPE)) === RESTAURANT;

  function tell(): void {
    for (const changed of listeners) changed();
  }

  function storeBusinessSettings(settings: Readonly<JsonRecord>): void {
    store.set(StorageKey.BUSINESS_SETTINGS, JSON.stringify(settings));
    tell();
  }

  function clearBusinessSettings(): void {
    store.remove(StorageKey.BUSINESS_SETTINGS);
    tell();
  }

  return Object.freeze<BusinessSettings>({
    businessSettingsOrEmpty,
    readBusinessSettings,
    readBusinessSetting,
    settingFlag: flag,
    savedLayoutSetting(name) {
      const settings = businessSettingsOrEmpty();
      return isLayoutSavedInDb(settings) ? trimmedTextOrNull(settings[name]) : null;
    },
    getCountryPhoneCode: () => digitsOf(readBusinessSetting('GENERAL.COUNTRYPHONECODE', '')) || DEFAULT_PHONE_CODE,
    homeLayoutType: () =>
      Number(readBusinessSetting(BillingLayoutKey.SALES_LAYOUT)) === HomeLayoutType.LIST
        ? HomeLayoutType.LIST
        : HomeLayoutType.GRID,
    isRestaurantBusiness,
    isSaveOrderEnabled: () => flag('GENERAL.ENABLESAVEORDER', true),
    isDiningOptionEnabled: () => isRestaurantBusiness() && flag('GENERAL.ENABLEDININGOPTION'),
    isNegativeStockAlertOn: () => flag('GENERAL.ENABLENEGATIVESTOCKALERT', true),
    roundOffSetting: () => roundOffModeOf(readBusinessSetting('GENERAL.ROUNDOFF')),
    storeBusinessSettings,
    storeBusinessType: (id) =>
      storeBusinessSettings({ ...businessSettingsOrEmpty(), [BUSINESS_TYPE]: String(businessTypeIdOf(id) ?? '') }),
    clearBusinessSettings,
    leaveBusiness(id) {
      const stored = store.get(StorageKey.BUSINESS_SETTINGS);
      if (stored !== null) store.set(leftIn(id), stored);
      clearBusinessSettings();
    },
    subscribe(changed) {
      listeners.add(changed);
      return () => void listeners.delete(changed);
    },
  });
}
