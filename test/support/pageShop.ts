// The shared functions of the pages (`ui/base`) without a page: the test answers the requests, time stands still, and the page's
// storage is in memory.

import type { DesktopBridge, PageSyncStatus } from '../../src/contracts/desktopBridge.ts';
import {
  ApiErrorType,
  type DesktopRequest,
  makeApiErrorShape,
  RESULT_UNKNOWN_CODE,
  type ReplyMeta,
  type RouterReply,
} from '../../src/contracts/requests.ts';
import { readBuildSettings } from '../../src/ui/base/buildSettings.ts';
import { answeringOn, type PageEventDetails, type PageEvents } from '../../src/ui/base/pageEvents.ts';
import { createShop } from '../../src/ui/base/shop.ts';
import { createSyncStatusStore } from '../../src/ui/base/status/syncStatusStore.ts';
import type { LanguageCode } from '../../src/ui/locales/languages.ts';
import { createTaxWord } from '../../src/ui/locales/taxWording.ts';
import type { RunningTime } from './fastTime.ts';
import { createManualTime } from './manualTime.ts';
import { memoryPageStore } from './memoryPageStore.ts';

export type Answer = (request: DesktopRequest) => RouterReply | Promise<RouterReply>;

export interface PageShopOptions {
  readonly answer?: Answer;
  readonly stored?: Readonly<Record<string, string>>;
  readonly settings?: Readonly<Record<string, unknown>>;
  readonly lang?: LanguageCode;
  readonly bridge?: Partial<DesktopBridge>;
  /** A running clock, in place of the one that stands still. */
  readonly running?: Pick<RunningTime, 'clock' | 'timers'>;
}

export const accepted = (body: object = {}, meta?: ReplyMeta): RouterReply => ({
  ok: true,
  data: { code: '0', ...body },
  ...(meta && { meta }),
});
export const offline: RouterReply = Object.freeze({ ok: false, error: makeApiErrorShape('', 'NEEDS_INTERNET') });
/** The reply to a change that the server has accepted, or may have. */
export const unanswered: RouterReply = Object.freeze({
  ok: false,
  error: makeApiErrorShape('May be saved', ApiErrorType.API_ERROR, { code: RESULT_UNKNOWN_CODE }),
});

/** Makes the code that reads it throw, with an error text in the browser's English. */
export const unreadable: RouterReply = Object.freeze({
  ok: true,
  data: {
    code: '0',
    get data() {
      throw new TypeError('x is undefined');
    },
  },
});

const NOTHING_WAITS: PageSyncStatus = Object.freeze({
  state: 'Idle',
  unsent: 0,
  conflicts: 0,
  oldestUnsentAt: null,
  nextRetryAt: null,
  lastUploadAt: null,
  pushEnabled: true,
  apiOrigin: '',
  pendingBills: [],
  connectivity: 'Online',
  unsentKinds: null,
  catalogChangedAt: null,
  sessionEnded: null,
});

const nothing = async () => null;
const unsubscribe = () => () => undefined;

/** A bridge to a program that never sends an event. */
function quietBridge(request: DesktopBridge['request']): DesktopBridge {
  return {
    request,
    onSync: unsubscribe,
    syncNow: nothing,
    info: async () => ({ version: '2.0.0', profile: 'dev', apiOrigin: '', pushEnabled: true, signedIn: true }),
    unsentCount: () => 0,
    isPendingUpload: () => false,
    isPendingUploadReceipt: () => false,
    flushStorage: () => false,
    print: { printers: async () => [], print: async () => ({ ok: true, jobIds: [] }), action: nothing, onStatus: unsubscribe },
    update: {
      check: nothing,
      get: nothing,
      whatsNew: nothing,
      markSeen: async () => ({ ok: true }),
      download: async () => ({ ok: true }),
      about: async () => ({ version: '2.0.0', profile: 'dev', bundled: false }),
      checkNow: async () => ({ kind: 'latest', version: null, current: '2.0.0', percent: null, must: false }),
      onStatus: unsubscribe,
    },
    handover: {
      state: nothing,
      upload: async () => accepted(),
      cancel: nothing,
      exportCopy: async () => ({ ok: true, saved: true }),
      discard: async () => ({ ok: true }),
    },
  };
}

export function openPageShop({
  answer = () => accepted(),
  stored = {},
  settings,
  lang = 'en',
  bridge: given,
  running,
}: PageShopOptions = {}) {
  const sent: DesktopRequest[] = [];
  const heard: [name: keyof PageEventDetails, detail: unknown][] = [];
  const logged: string[] = [];
  let push: (status: PageSyncStatus) => void = () => undefined;
  const time = createManualTime();
  const place = { screen: '' };
  const emit: PageEvents['emit'] = (name, detail) => void heard.push([name, detail]);
  const bridge: DesktopBridge = {
    ...quietBridge(async (request) => {
      sent.push(request);
      return answer(request);
    }),
    onSync(listener) {
      push = listener;
      return () => undefined;
    },
    ...given,
  };
  const page = {
    zelmarDesktop: bridge,
    navigator: { onLine: true },
    addEventListener: () => undefined,
    dispatchEvent: () => true,
    open: () => null,
  };
  let uuids = 0;
  const shop = createShop({
    store: memoryPageStore({ ...stored, ...(settings && { businessSettings: JSON.stringify(settings) }) }),
    session: memoryPageStore(),
    bridge: () => bridge,
    status: createSyncStatusStore(page),
    events: { emit, on: unsubscribe, answering: answeringOn(() => place.screen, emit) },
    language: () => ({ lang, dir: lang === 'ar' ? 'rtl' : 'ltr' }),
    taxWord: createTaxWord(),
    build: readBuildSettings('2.0.0', {}),
    clock: running?.clock ?? time.clock,
    timers: running?.timers ?? time.timers,
    inputQuiet: async () => undefined,
    mark: () => undefined,
    newUuid: () => `00000000-0000-4000-8000-${String(uuids++).padStart(12, '0')}`,
    log: (event) => void logged.push(event),
  });
  const tell = (part: Partial<PageSyncStatus>) => push({ ...NOTHING_WAITS, ...part });
  const pulled = (catalogChangedAt: number) => tell({ catalogChangedAt });
  return { shop, sent, heard, logged, time, tell, pulled, place };
}
