// Receipts and reminders by WhatsApp: whether the shop sends them, and how many prepaid messages are left.

import type { Log } from '../../../contracts/log.ts';
import { readPack, readPayment, readPurchase } from '../../../rules/shop/online/messageCredits.ts';
import { type JsonRecord, numberOf, recordOf, text } from '../../../rules/values.ts';
import { listIn } from './answer.ts';
import type { ApiClient } from './apiClient.ts';
import { mayHaveArrived } from './apiError.ts';

export interface WhatsAppSetting {
  readonly enabled: boolean;
  readonly billReceipt: boolean;
  readonly dueReminder: boolean;
  readonly dueReminderDays: number;
}

export interface WhatsAppSettingState {
  readonly setting: WhatsAppSetting;
  readonly canEdit: boolean;
  readonly isConfigured: boolean;
}

export type WhatsAppCalls = ReturnType<typeof createWhatsAppCalls>;

/** Asked by many screens, so it is loaded once. */
export interface WhatsAppSettingsStore {
  load(): Promise<WhatsAppSettingState>;
  /** Loads the settings again and changes only this part, since another till may have changed the others. */
  save(part: Partial<WhatsAppSetting>): Promise<WhatsAppSettingState>;
  /** Returns the known settings; callers share one load while they are unknown. After a failure nothing is sent to customers. */
  get(): Promise<WhatsAppSettingState>;
  current(): WhatsAppSettingState | null;
  subscribe(changed: () => void): () => void;
  /** At a sign-out. */
  forget(): void;
}

const UNKNOWN: WhatsAppSettingState = Object.freeze({
  setting: Object.freeze({ enabled: false, billReceipt: true, dueReminder: false, dueReminderDays: 7 }),
  canEdit: false,
  isConfigured: false,
});

function settingsIn({ setting, canEdit, isConfigured }: JsonRecord): WhatsAppSettingState {
  const { enabled, billReceipt, dueReminder, dueReminderDays } = recordOf(setting);
  const usual = UNKNOWN.setting;
  return Object.freeze({
    setting: Object.freeze({
      enabled: Boolean(enabled ?? usual.enabled),
      billReceipt: Boolean(billReceipt ?? usual.billReceipt),
      dueReminder: Boolean(dueReminder ?? usual.dueReminder),
      dueReminderDays: numberOf(dueReminderDays, usual.dueReminderDays),
    }),
    canEdit: Boolean(canEdit),
    isConfigured: Boolean(isConfigured),
  });
}

export const createWhatsAppCalls = ({ apiGet, apiGetNow, apiPost }: ApiClient, log: Log) =>
  Object.freeze({
    /** How many messages are left. */
    getWhatsAppBalance: async () => numberOf((await apiGet('/v1/WhatsApp/Balance')).balance),
    listWhatsAppPacks: async () => listIn(await apiGet('/v1/WhatsApp/Packs'), readPack),
    listWhatsAppHistory: async () => listIn(await apiGet('/v1/WhatsApp/History'), readPurchase),
    /** `returnURL` is the page to which the bank returns. Gives the address of the bank's page, or the reason why there is none. */
    async startWhatsAppRecharge(packageId: number, returnURL: string) {
      const { paymentUrl, message } = await apiPost('/v1/Pay/WhatsAppRecharge', { packageId, returnURL });
      return { paymentUrl: text(paymentUrl), message: text(message) };
    },
    getPaymentStatus: async (paymentId: string) => readPayment(await apiGet(`/v1/Pay/Status/${encodeURIComponent(paymentId)}`)),
    settings: createSettingsStore({ apiGet, apiGetNow, apiPost }, log),
  });

function createSettingsStore(
  { apiGet, apiGetNow, apiPost }: Pick<ApiClient, 'apiGet' | 'apiGetNow' | 'apiPost'>,
  log: Log,
): WhatsAppSettingsStore {
  const listeners = new Set<() => void>();
  let known: WhatsAppSettingState | null = null;
  let loading: Promise<WhatsAppSettingState> | null = null; // shared by all who ask meanwhile
  let account = 0; // rises with every `forget`, so that an answer for the previous account is ignored

  async function keep(reply: Promise<JsonRecord>): Promise<WhatsAppSettingState> {
    const asked = account;
    const settings = settingsIn(await reply);
    if (asked === account) {
      known = settings;
      for (const changed of listeners) changed();
    }
    return settings;
  }
  const load = () => keep(apiGet('/v1/WhatsApp/Setting'));

  function notLoaded(error: unknown): WhatsAppSettingState {
    log('whatsApp.notLoaded', { error: String(error) });
    return UNKNOWN;
  }

  return Object.freeze<WhatsAppSettingsStore>({
    load,
    async save(part) {
      const { setting } = settingsIn(await apiGetNow('/v1/WhatsApp/Setting'));
      return keep(apiPost('/v1/WhatsApp/Setting/Save', { ...setting, ...part })).catch((error: unknown) => {
        if (mayHaveArrived(error)) keep(apiGetNow('/v1/WhatsApp/Setting')).catch(notLoaded);
        throw error;
      });
    },
    async get() {
      if (known) return known;
      loading ??= load().catch(notLoaded);
      const asked = loading;
      const settings = await asked;
      if (loading === asked) loading = null;
      return settings;
    },
    current: () => known,
    subscribe(changed) {
      listeners.add(changed);
      return () => void listeners.delete(changed);
    },
    forget() {
      known = null;
      loading = null;
      account += 1;
    },
  });
}
