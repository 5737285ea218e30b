// Everything that a screen may ask of the page's base, made once and handed down. The parts know each other here and nowhere else.

import type { Clock, Timers } from '../../contracts/clock.ts';
import type { DesktopBridge } from '../../contracts/desktopBridge.ts';
import type { Log } from '../../contracts/log.ts';
import type { LanguageView } from '../locales/language.ts';
import { type AccountCalls, createAccountCalls } from './api/account.ts';
import { type ApiClient, createApiClient } from './api/apiClient.ts';
import { createSettingsCalls, type SettingsCalls } from './api/businessSettings.ts';
import { createRequestScheduler, type RequestScheduler } from './api/requestScheduler.ts';
import type { TimingMark } from './api/road/timings.ts';
import { createDates, type ShopDates } from './dates.ts';
import { createMoney, type ShopMoney } from './money.ts';
import { createBidiIsolate } from './numbers/bidi.ts';
import type { PageEvents } from './pageEvents.ts';
import type { PageStore } from './pageStore.ts';
import { type BusinessSettings, createBusinessSettings } from './settings/businessSettings.ts';
import { createDisplayPreferences, type DisplayPreferences } from './settings/displayPreferences.ts';
import { createLayoutCopies } from './settings/layoutCopies.ts';
import { createReceiptPreferences, type ReceiptPreferences } from './settings/receiptLayout.ts';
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
  readonly clock: Clock;
  readonly timers: Timers;
  readonly inputQuiet: () => Promise<void>;
  readonly mark: TimingMark;
  readonly newUuid: () => string;
  readonly log: Log;
}

/** What screens ask the server, a subject each. */
export interface ShopCalls {
  readonly account: AccountCalls;
  readonly settings: SettingsCalls;
}

export interface Shop extends Pick<ShopDeps, 'store' | 'session' | 'bridge' | 'status' | 'events' | 'clock' | 'timers' | 'log'> {
  readonly settings: BusinessSettings;
  readonly display: DisplayPreferences;
  readonly receipt: ReceiptPreferences;
  readonly money: ShopMoney;
  readonly dates: ShopDates;
  readonly api: ApiClient;
  readonly scheduler: RequestScheduler;
  readonly calls: ShopCalls;
}

export function createShop(deps: ShopDeps): Shop {
  const { store, session, bridge, status, events, language, clock, timers, inputQuiet, mark, newUuid, log } = deps;
  const settings = createBusinessSettings(store);
  const display = createDisplayPreferences(store, settings);
  const receipt = createReceiptPreferences(store, settings);
  const isolate = createBidiIsolate(() => language().dir === 'rtl');

  const scheduler = createRequestScheduler({
    send: (request) => bridge()?.request(request) ?? Promise.reject(new Error('No desktop application around this page')),
    clock,
    timers,
    events,
    inputQuiet,
    mark,
  });
  const api = createApiClient({ bridge, scheduler, status, events, language: () => language().lang });
  const copies = createLayoutCopies({ display, receipt, log });

  return Object.freeze<Shop>({
    store,
    session,
    bridge,
    status,
    events,
    clock,
    timers,
    log,
    settings,
    display,
    receipt,
    money: createMoney({ settings, isolate }),
    dates: createDates({ settings, now: clock.now, isolate }),
    api,
    scheduler,
    calls: Object.freeze({
      account: createAccountCalls({ api, store, session, newUuid, log }),
      settings: createSettingsCalls({ api, store, settings, copies, timers, log }),
    }),
  });
}
