// Loading and saving what is set for the whole business.

import type { Timers } from '../../../contracts/clock.ts';
import type { Log } from '../../../contracts/log.ts';
import { type JsonRecord, recordsOf } from '../../../rules/values.ts';
import type { PageStore } from '../pageStore.ts';
import type { BusinessSettings } from '../settings/businessSettings.ts';
import type { LayoutCopies } from '../settings/layoutCopies.ts';
import { StorageKey } from '../storageKeys.ts';
import type { ApiClient } from './apiClient.ts';

export interface SettingsCallsDeps {
  readonly api: ApiClient;
  readonly store: PageStore;
  readonly settings: BusinessSettings;
  readonly copies: LayoutCopies;
  readonly timers: Timers;
  readonly log: Log;
}

export interface SettingsCalls {
  /** Loads and stores them; money and dates follow at once. */
  fetchBusinessSettings(): Promise<Readonly<JsonRecord>>;
  /** The same, and hands over what an older version kept on this computer alone. Null when they could not be loaded: those stored stay. */
  refreshBusinessSettings(): Promise<Readonly<JsonRecord> | null>;
  /** For a screen that can't wait for a slow line: after a few seconds the stored ones serve. */
  businessSettingsWithin(ms?: number): Promise<{ readonly settings: Readonly<JsonRecord>; readonly fresh: boolean }>;
  saveReceiptSetting(record: JsonRecord): Promise<JsonRecord>;
  saveBillingLayoutSetting(record: JsonRecord): Promise<JsonRecord>;
}

const WAIT_MS = 6000;

export function createSettingsCalls({ api, store, settings, copies, timers, log }: SettingsCallsDeps): SettingsCalls {
  const saveReceiptSetting = (record: JsonRecord) => api.apiPut('/v3/Manage/EditReceiptSetting', record);
  const saveBillingLayoutSetting = (record: JsonRecord) => api.apiPut('/v3/Manage/EditBillingLayoutSetting', record);

  async function fetchBusinessSettings(): Promise<Readonly<JsonRecord>> {
    const token = store.get(StorageKey.AUTH_TOKEN);
    const { data } = await api.apiGet('/v1/Business/Setting');
    if (!Array.isArray(data)) throw new Error('The answer holds no settings'); // and those stored would be lost
    const loaded = Object.fromEntries(recordsOf(data).map(({ name, value }) => [String(name), value]));
    // Another shop was opened while these were on their way: its prices must not show in this one's currency.
    if (store.get(StorageKey.AUTH_TOKEN) === token) settings.storeBusinessSettings(loaded);
    return loaded;
  }

  return Object.freeze<SettingsCalls>({
    fetchBusinessSettings,
    async refreshBusinessSettings() {
      const token = store.get(StorageKey.AUTH_TOKEN);
      /** What one shop has set must not be saved for another that was opened meanwhile. */
      const inThisShop = (save: (record: JsonRecord) => Promise<JsonRecord>) => async (record: JsonRecord) => {
        if (store.get(StorageKey.AUTH_TOKEN) !== token) throw new Error('Another shop is open by now');
        return save(record);
      };
      try {
        const loaded = await fetchBusinessSettings();
        const receipt = await copies.copyReceiptLayoutToServer(loaded, inThisShop(saveReceiptSetting));
        const billing = await copies.copyBillingLayoutToServer(loaded, inThisShop(saveBillingLayoutSetting));
        return receipt || billing ? await fetchBusinessSettings() : loaded;
      } catch (error) {
        log('settings.notLoaded', { error: String(error) });
        return null;
      }
    },
    async businessSettingsWithin(ms = WAIT_MS) {
      let timer: unknown;
      const late = new Promise<null>((done) => {
        timer = timers.setTimeout(() => done(null), ms);
      });
      const loaded = await Promise.race([fetchBusinessSettings().catch(() => null), late]);
      timers.clearTimeout(timer);
      return loaded ? { settings: loaded, fresh: true } : { settings: settings.businessSettingsOrEmpty(), fresh: false };
    },
    saveReceiptSetting,
    saveBillingLayoutSetting,
  });
}
