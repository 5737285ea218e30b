// A page of ours in a real browser, with its real content policy, guards, bridge and storage. The test acts as the data worker
// behind it: it keeps an account's storage, records every call in order, and answers as the test has set.

import { mkdir, mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium, type Page } from 'playwright-core';
import { DesktopChannel, HandoverChannel, IpcChannel, PrintIpcChannel } from '../../src/contracts/channels.ts';
import type { StorageDelta, StorageSnapshot } from '../../src/contracts/pageStorage.ts';
import type { Profile } from '../../src/contracts/profile.ts';
import { backgroundTimers } from '../../src/core/clock/backgroundTimers.ts';
import { RpcType } from '../../src/core/rpc.ts';
import {
  type FakePlatform,
  openFake,
  openPlatform,
  type PageWindow,
  type Platform,
  type PrintPopup,
} from '../../src/platform/index.ts';
import { serveStorageChannels } from '../../src/shell/channels/otherChannels.ts';
import { createTrustedCalls } from '../../src/shell/channels/trustedCalls.ts';
import { cspFor } from '../../src/shell/guards/contentPolicy.ts';
import { createDownloads } from '../../src/shell/guards/downloads.ts';
import { externalConfig, imageOriginsOf, windowHardening, withExternal } from '../../src/shell/guards/guardProfile.ts';
import { createOutsideLinks } from '../../src/shell/guards/outsideLinks.ts';
import { createPageRules } from '../../src/shell/guards/pageRules.ts';
import { createPaymentReturn, type PaymentReturn } from '../../src/shell/guards/paymentReturn.ts';
import { PAGE_SCRIPT } from '../../src/shell/pageScript.ts';
import { applyDelta } from '../../src/shell/pageStorage.ts';
import { createAppScheme, createImageScheme } from '../../src/shell/schemes.ts';
import { look } from '../../src/shell/start/look.ts';
import { createAccountStorage } from '../../src/shell/worker/accountStorage.ts';

export interface GuardedPage {
  readonly page: Page;
  readonly window: PageWindow;
  readonly platform: Platform;
  readonly payments: PaymentReturn;
  /** Acts as the message boxes and the system's browser. */
  readonly desk: FakePlatform;
  /** Messages from the page in order: the channel and the value. */
  readonly heard: [channel: string, value: unknown][];
  /** By channel; when missing, the answer is null. */
  readonly answers: Map<string, (value: unknown) => unknown>;
  /** The storage of the open account. */
  stored(): StorageSnapshot;
  /** Opens another account with this storage, as a sign-in does. */
  openAccount(values: StorageSnapshot): Promise<void>;
  /** Requests for the program's own pictures. */
  readonly pictures: string[];
  readonly popups: PrintPopup[];
  readonly folder: string;
  close(): Promise<void>;
}

const PIXEL = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
);

/** `script` runs in the page as a file, because the content policy forbids inline scripts. */
export async function openGuardedPage(script: string): Promise<GuardedPage> {
  const folder = await mkdtemp(join(tmpdir(), 'guarded-'));
  const pagesDir = join(folder, 'pages');
  await mkdir(pagesDir);
  await writeFile(join(pagesDir, 'index.html'), '<!doctype html><title>Till</title><script src="/main.js"></script><p>Till');
  await writeFile(join(pagesDir, 'main.js'), script);

  process.env.ZELMAR_HEADLESS = '1';
  process.env.ZELMAR_DEVTOOLS_PORT = '0';
  const env = { ZELMAR_OWNER_ONLINE_OK: '1', ZELMAR_IMAGE_ORIGINS: 'https://photos.example' };
  const profile: Profile = {
    name: 'dev',
    apiOrigin: 'https://api.shop.example',
    apiBasePath: '',
    pushEnabled: false,
    allowedOrigins: ['https://api.shop.example'],
    userDataDir: folder,
  };
  const guardProfile = withExternal(profile, externalConfig(env, profile));
  const origins = imageOriginsOf(guardProfile);
  const desk = openFake();
  const heard: GuardedPage['heard'] = [];
  const answers: GuardedPage['answers'] = new Map();
  let stored: StorageSnapshot = { greeting: 'hello', held: 'bill 1' };
  const pictures: string[] = [];
  const popups: PrintPopup[] = [];
  let window: PageWindow | null = null;

  const clock = { now: Date.now, elapsed: () => performance.now() };
  const shared = { dialogs: desk.dialogs, appWindow: () => window, clock, log: () => {}, profile: guardProfile };
  const payments = createPaymentReturn(shared);
  const links = createOutsideLinks({ ...shared, outside: desk.outside, isOnline: () => true, opened: payments.opened });
  const platform = await openPlatform({
    name: 'zelmar',
    title: 'Zelmar',
    dataDir: join(folder, 'data'),
    appId: '',
    outer: 'app://zelmar',
    inner: 'https://zelmar.invalid',
    icon: '',
    look,
    ...windowHardening(profile),
    schemes: {
      app: createAppScheme({ pagesDir, syncProblemsDir: join(folder, 'problems'), policy: cspFor(origins) }),
      'app-img': createImageScheme({
        origins,
        call: async (_, payload) => {
          pictures.push((payload as { url: string }).url);
          return { bytes: new Uint8Array(PIXEL) };
        },
      }),
    },
    rules: createPageRules({
      profile: guardProfile,
      hasFonts: false,
      links,
      payments,
      downloads: createDownloads({ ...shared, downloadsDir: folder }),
      openProblems: () => heard.push(['window', 'problems']),
      openAppPage: (url) => heard.push(['window', url]),
      adoptPrintWindow: (popup) => popups.push(popup),
    }),
    shortcuts: [],
    log: () => {},
  });

  const callWorker = async (type: string, payload: unknown) => {
    if (type === RpcType.KvLoad) return stored;
    if (type !== RpcType.KvWrite) return null;
    heard.push([IpcChannel.DSK_KV_WRITE, payload]);
    stored = applyDelta(stored, payload as StorageDelta);
    return null;
  };
  const storage = createAccountStorage({ call: callWorker, isGivenUp: () => false, timers: backgroundTimers });
  await storage.load();
  serveStorageChannels({ messages: platform.messages, storage, log: (event) => heard.push(['log', event]) });

  const answerCalls = createTrustedCalls(platform.messages);
  const { DSK_REQUEST, DSK_SYNC_NOW, DSK_INFO } = IpcChannel;
  const calls = [DSK_REQUEST, DSK_SYNC_NOW, DSK_INFO, PrintIpcChannel.DSK_PRINT, ...Object.values(HandoverChannel)];
  for (const channel of [...calls, ...Object.values(DesktopChannel)]) {
    answerCalls(channel, (value) => {
      heard.push([channel, value]);
      return answers.get(channel)?.(value) ?? null;
    });
  }

  window = await platform.windows.open({ url: 'app://zelmar/', title: 'Till', width: 900, height: 600, pageScript: PAGE_SCRIPT });
  const [port] = (await readFile(join(folder, 'data/session/DevToolsActivePort'), 'utf8')).split('\n');
  const browser = await chromium.connectOverCDP(`http://127.0.0.1:${port}`, { noDefaults: true });
  const context = browser.contexts()[0];
  context?.on('page', (other) => other.on('dialog', () => {}));
  const page = context?.pages().find((candidate) => candidate.url().startsWith('https://zelmar.invalid/'));
  if (!page) throw new Error('The window has no page');
  page.on('dialog', () => {}); // the program answers the page's boxes, so the test driver must not

  return {
    page,
    window,
    platform,
    payments,
    desk,
    heard,
    answers,
    stored: () => stored,
    openAccount(values) {
      stored = values;
      storage.accountOpened();
      return storage.accountLoaded();
    },
    pictures,
    popups,
    folder,
    async close() {
      await browser.close();
      await platform.close();
      await rm(folder, { recursive: true, force: true, maxRetries: 5 });
    },
  };
}
