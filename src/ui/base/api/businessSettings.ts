// Loads and saves the settings of the whole business.

import type { Timers } from '../../../contracts/clock.ts';
import type { Log } from '../../../contracts/log.ts';
import { readLoyaltyConfig } from '../../../rules/shop/customers/loyaltySettings.ts';
import { receiptSettingsWithPrefix } from '../../../rules/shop/receipts/invoiceNumbering.ts';
import { type JsonRecord, recordsOf } from '../../../rules/values.ts';
import type { PageStore } from '../pageStore.ts';
import type { BusinessSettings } from '../settings/businessSettings.ts';
import { type GeneralSettings, generalSettingsPayload } from '../settings/generalSettings.ts';
import { type LayoutCopies, receiptSettingsPayload } from '../settings/layoutCopies.ts';
import {
  isReceiptLayoutOnServer,
  type ReceiptContent,
  type ReceiptLayout,
  type ReceiptPreferences,
} from '../settings/receiptLayout.ts';
import { StorageKey } from '../storageKeys.ts';
import { type ApiClient, KEPT_AT } from './apiClient.ts';
import { isUnanswered } from './refusal.ts';

export interface SettingsCallsDeps {
  readonly api: ApiClient;
  readonly store: PageStore;
  readonly settings: BusinessSettings;
  readonly copies: LayoutCopies;
  readonly receipt: ReceiptPreferences;
  readonly timers: Timers;
  readonly log: Log;
}

/** The changes to the business's receipts. The logo is sent as a picture; null removes it. */
export type ReceiptChanges = Partial<ReceiptContent & Omit<ReceiptLayout, 'businessLogo'>> & {
  readonly billLogo?: string | null;
};

/** The field names are the server's. */
export interface LoyaltySettingsPayload {
  /** How much of a purchase is given back in points. */
  readonly loyaltyPercentage: number;
  readonly loyaltyMinRedeem: number;
  readonly loyaltyMaxRedeemPercent: number;
}

/**
 * The server takes each kind of settings only as a whole. So an edit loads them again right before it saves, or a till with an old copy
 * would undo another till's changes. Edits run one after the other, in the order in which they were made.
 */
export interface SettingsCalls {
  /** Loads and stores the settings; money and dates follow at once. */
  fetchBusinessSettings(): Promise<Readonly<JsonRecord>>;
  /** Also uploads what an older version kept on this computer alone. Null when the settings could not be loaded: the stored ones stay. */
  refreshBusinessSettings(): Promise<Readonly<JsonRecord> | null>;
  /**
   * Loads the settings after the server has accepted a change, since a cached answer doesn't hold it. While the server can't be reached, it
   * is asked again.
   */
  renewBusinessSettings(): Promise<void>;
  /**
   * For a screen that can't wait for a slow connection: after a few seconds it gets the stored settings. Edits that are still being saved
   * come first.
   */
  businessSettingsWithin(ms?: number): Promise<{ readonly settings: Readonly<JsonRecord>; readonly fresh: boolean }>;
  editReceiptSettings(changes: ReceiptChanges): Promise<void>;
  editGeneralSettings(changes: Partial<GeneralSettings>): Promise<void>;
  /** The server takes parts of the layout. `recordOf` is called when this edit's turn has come. */
  editBillingLayout(recordOf: () => JsonRecord): Promise<void>;
  editLoyaltySettings(changes: Partial<LoyaltySettingsPayload>): Promise<void>;
  /** Sets the text before the number of every new invoice. */
  editInvoicePrefix(prefix: string): Promise<void>;
}

type Save = (record: JsonRecord) => Promise<JsonRecord>;

interface Loaded {
  readonly loaded: Readonly<JsonRecord>;
  /** True when the settings come from this computer, because the server has not answered. */
  readonly isKept: boolean;
}

const WAIT_MS = 6000;
const ASK_AGAIN_MS = 5000;
/** Enough for an outage of two minutes. After that, asking often is no use, and the server counts every request of a till. */
const QUICK_QUESTIONS = 24;
const ASK_SELDOM_MS = 60_000;
/** A server that was too slow to answer may save a change after the settings were read back, so they are read once more after this time. */
const SLOW_SERVER_MS = 120_000;
const SETTINGS = '/v1/Business/Setting';

function settingsIn({ data }: JsonRecord): Readonly<JsonRecord> {
  const rows = recordsOf(data);
  if (rows.length === 0) throw new Error('The answer holds no settings'); // an empty answer would delete the stored settings
  return Object.fromEntries(rows.map(({ name, value }) => [String(name), value]));
}

export function loyaltySettingsOf(settings: Readonly<JsonRecord>): LoyaltySettingsPayload {
  const { earnPercent, minRedeem, maxRedeemPercent } = readLoyaltyConfig(settings);
  return { loyaltyPercentage: earnPercent, loyaltyMinRedeem: minRedeem, loyaltyMaxRedeemPercent: maxRedeemPercent };
}

export function createSettingsCalls({ api, store, settings, copies, receipt, timers, log }: SettingsCallsDeps): SettingsCalls {
  const saveReceiptSetting = (record: JsonRecord) => api.apiPut('/v3/Manage/EditReceiptSetting', record);
  const saveBillingLayoutSetting = (record: JsonRecord) => api.apiPut('/v3/Manage/EditBillingLayoutSetting', record);
  const saveGeneralSetting = (record: JsonRecord) => api.apiPut('/v3/Manage/EditGeneralSetting', record);
  const saveLoyaltySetting = (record: JsonRecord) => api.apiPut('/v1/Business/EditLoyaltySetting', record);

  const settingsNow = async () => settingsIn(await api.apiGetNow(SETTINGS));

  /** Keeps settings of one shop from being saved for another shop that was opened meanwhile. */
  function inThisShop(save: Save): Save {
    const token = store.get(StorageKey.AUTH_TOKEN);
    return async (record) => {
      if (store.get(StorageKey.AUTH_TOKEN) !== token) throw new Error('Another shop is open by now');
      return save(record);
    };
  }

  let asked = 0;
  let answered = 0; // the last question whose answer is stored: the answer to an earlier one may lack a change made since

  async function load(ask: () => Promise<JsonRecord>): Promise<Loaded> {
    const token = store.get(StorageKey.AUTH_TOKEN);
    asked += 1;
    const question = asked;
    const reply = await ask();
    const loaded = settingsIn(reply);
    // Another shop was opened while these settings were loading: its prices must not be shown in this shop's currency.
    if (store.get(StorageKey.AUTH_TOKEN) === token && question > answered) {
      answered = question;
      settings.storeBusinessSettings(loaded);
    }
    return { loaded, isKept: KEPT_AT in reply };
  }

  const fetchBusinessSettings = async () => (await load(() => api.apiGet(SETTINGS))).loaded;

  /** A page without any settings first takes those stored on this computer; then the server is asked until it has answered itself. */
  async function refreshBusinessSettings(): Promise<Readonly<JsonRecord> | null> {
    const [saveReceipt, saveBilling] = [inThisShop(saveReceiptSetting), inThisShop(saveBillingLayoutSetting)];
    if (Object.keys(settings.businessSettingsOrEmpty()).length === 0) {
      await load(() => api.apiGet(SETTINGS, { storedOnly: true })).catch((error) =>
        log('settings.noneHere', { error: String(error) }),
      );
    }
    try {
      const { loaded, isKept } = await load(() => api.apiGet(SETTINGS));
      if (isKept) {
        void renewBusinessSettings();
        return loaded;
      }
      const isReceiptCopied = await copies.copyReceiptLayoutToServer(loaded, saveReceipt);
      const isBillingCopied = await copies.copyBillingLayoutToServer(loaded, saveBilling);
      return isReceiptCopied || isBillingCopied ? await fetchBusinessSettings() : loaded;
    } catch (error) {
      log('settings.notLoaded', { error: String(error) });
      void renewBusinessSettings();
      return null;
    }
  }

  let askingAgain: unknown = null; // a timer, while the last change has not been read back from the server
  let askedInVain = 0; // questions without an answer since the last answer

  function renewIn(ms: number): unknown {
    const token = store.get(StorageKey.AUTH_TOKEN);
    return timers.setTimeout(() => {
      if (store.get(StorageKey.AUTH_TOKEN) === token) void renewBusinessSettings();
    }, ms);
  }

  async function renewBusinessSettings(): Promise<void> {
    try {
      await load(() => api.apiGetNow(SETTINGS));
      timers.clearTimeout(askingAgain);
      askingAgain = null;
      askedInVain = 0;
    } catch (error) {
      if (askingAgain === null) log('settings.notRenewed', { error: String(error) });
      timers.clearTimeout(askingAgain);
      askedInVain += 1;
      askingAgain = renewIn(askedInVain < QUICK_QUESTIONS ? ASK_AGAIN_MS : ASK_SELDOM_MS);
    }
  }

  let editing = Promise.resolve<unknown>(null);

  function inTurn(save: Save, edit: (save: Save) => Promise<unknown>): Promise<void> {
    const here = inThisShop(save); // bound to this shop now: another one may be open when the edit's turn comes
    const edited = editing.then(async () => {
      await edit(here).catch((error: unknown) => {
        if (isUnanswered(error)) {
          // The server may have saved the change although this till got no answer; then the other tills use it already.
          void renewBusinessSettings();
          renewIn(SLOW_SERVER_MS);
        }
        throw error;
      });
      await renewBusinessSettings();
    });
    editing = edited.catch(() => undefined);
    return edited;
  }

  async function editReceipt({ billLogo, ...changes }: ReceiptChanges, save: Save): Promise<void> {
    let held = await settingsNow();
    if (await copies.copyReceiptLayoutToServer(held, save)) held = await settingsNow();
    const layout = { ...receipt.receiptLayoutOf(held), ...changes };
    const logo = billLogo === null ? { removeBillLogo: true } : { billLogo };
    await save({ ...receiptSettingsPayload(held, layout), ...(billLogo !== undefined && logo) });
    if (!isReceiptLayoutOnServer(held)) receipt.saveLocalReceiptLayout(layout);
  }

  return Object.freeze<SettingsCalls>({
    fetchBusinessSettings,
    refreshBusinessSettings,
    renewBusinessSettings,
    async businessSettingsWithin(ms = WAIT_MS) {
      let timer: unknown;
      const late = new Promise<null>((done) => {
        timer = timers.setTimeout(() => done(null), ms);
      });
      const read = await Promise.race([editing.then(() => load(() => api.apiGet(SETTINGS))).catch(() => null), late]);
      timers.clearTimeout(timer);
      return read
        ? { settings: read.loaded, fresh: !read.isKept }
        : { settings: settings.businessSettingsOrEmpty(), fresh: false };
    },
    editReceiptSettings: (changes) => inTurn(saveReceiptSetting, (save) => editReceipt(changes, save)),
    editGeneralSettings: (changes) =>
      inTurn(saveGeneralSetting, async (save) => save(generalSettingsPayload(await settingsNow(), changes))),
    editBillingLayout: (recordOf) => inTurn(saveBillingLayoutSetting, (save) => save(recordOf())),
    editLoyaltySettings: (changes) =>
      inTurn(saveLoyaltySetting, async (save) => save({ ...loyaltySettingsOf(await settingsNow()), ...changes })),
    editInvoicePrefix: (prefix) =>
      inTurn(saveReceiptSetting, async (save) => {
        const held = await settingsNow();
        await save(receiptSettingsWithPrefix(receiptSettingsPayload(held, receipt.receiptLayoutOf(held)), prefix));
      }),
  });
}
