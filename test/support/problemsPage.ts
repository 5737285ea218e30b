// The Sync problems page in a real browser, over a till with real uploads: the page, its parts in the main process and the data
// worker, and the database. Only the system's boxes are answered by the test.

import { promises } from 'node:fs';
import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type Browser, chromium, type Page } from 'playwright-core';
import type { RouterReply } from '../../src/contracts/requests.ts';
import { createWorkerServices } from '../../src/core/session/workerServices.ts';
import { createSyncProblemsHandlers } from '../../src/core/syncProblems/syncProblemsHandlers.ts';
import { type FakePlatform, openFake, openPlatform } from '../../src/platform/index.ts';
import { validateRequest } from '../../src/rules/routes/pageRequests.ts';
import { cspFor } from '../../src/shell/guards/contentPolicy.ts';
import { createAppScheme } from '../../src/shell/schemes.ts';
import { runMainAction } from '../../src/shell/syncProblems/mainActions.ts';
import { createProblemsWindow } from '../../src/shell/syncProblems/problemsWindow.ts';
import type { UploadingTill } from './uploadingTill.ts';

export interface ProblemsPage {
  readonly page: Page;
  /** Answers for the boxes; when empty, each box is cancelled. */
  readonly boxes: FakePlatform['answers'];
  /** The folder into which the Save box saves. */
  readonly folder: string;
  /** Reports a change of the uploads, as the main process does. */
  tellStatus(): void;
  close(): Promise<void>;
}

const PAGES = join(import.meta.dirname, '../../build/pages');
const CONTINUE = 1;

const BRIDGE = `(port) => {
  const zelmarDesktop = Object.freeze({
    request: (request) => port.call('dsk:request', request),
    onSync: (listener) => port.on('dsk:sync', listener),
  });
  Object.defineProperty(window, 'zelmarDesktop', { value: zelmarDesktop });
}`;

export async function openProblemsPage(till: UploadingTill): Promise<ProblemsPage> {
  const folder = await mkdtemp(join(tmpdir(), 'problems-'));
  const { dialogs, answers } = openFake();
  const { database, repositories, time } = till.shop;
  const services = createWorkerServices({
    ...createSyncProblemsHandlers({
      driver: database.driver,
      outbox: repositories.outbox,
      audit: repositories.audit,
      clock: time.clock,
      moneyDecimals: till.shop.deps.moneyDecimals,
      timeZone: () => 'Asia/Kolkata',
      kick: () => till.engine.drain({ urgent: true }),
    }),
    router: { handle: () => Promise.reject(new Error('not for the router')) },
    kv: repositories.kv,
    outbox: repositories.outbox,
    getSession: () => till.session,
    profile: { name: 'dev', apiOrigin: '', pushEnabled: true },
    routeTable: [],
  });

  process.env.ZELMAR_HEADLESS = '1';
  process.env.ZELMAR_DEVTOOLS_PORT = '0';
  const platform = await openPlatform({
    name: 'zelmar',
    title: 'Zelmar',
    dataDir: folder,
    appId: '',
    outer: 'app://zelmar',
    inner: 'https://zelmar.invalid',
    icon: '',
    permissions: [],
    schemes: { app: createAppScheme({ pagesDir: PAGES, syncProblemsDir: join(PAGES, 'syncProblems'), policy: cspFor() }) },
    rules: {
      request: (url) => ({ action: url.startsWith('app://zelmar/') ? 'allow' : 'cancel' }),
      navigate: () => true,
      open: () => 'none',
      popup: (popup) => popup.destroy(),
      download: () => null,
      downloaded: () => {},
    },
    shortcuts: [],
    devTools: false,
    devPort: true,
    log: () => {},
  });

  platform.messages.call('dsk:request', async (request): Promise<RouterReply> => {
    const checked = validateRequest(request, { routeTable: [] });
    if (!checked.ok) throw new Error(checked.reason);
    const { value, destructive } = checked;
    const confirm = {
      type: 'warning',
      message: destructive?.confirm ?? '',
      buttons: ['Cancel', 'Continue'],
      cancelId: 0,
    } as const;
    if (destructive && (await dialogs.box(null, { ...confirm, buttons: [...confirm.buttons] })) !== CONTINUE) {
      return { ok: false, error: { message: 'Cancelled.', type: 'BUSINESS_ERROR', errorList: null, code: 'NOT_CONFIRMED' } };
    }
    const callWorker = (req: unknown) => services.request({ req, confirmed: true });
    const context = { value, callWorker, dialogs, window: null, fs: promises, exportDir: folder };
    return (await runMainAction(destructive, context)) ?? services.request({ req: value });
  });

  const problems = createProblemsWindow({ windows: platform.windows, page: { pageScript: BRIDGE } });
  await problems.open();
  const [port] = (await readFile(join(folder, 'session/DevToolsActivePort'), 'utf8')).split('\n');
  const browser: Browser = await chromium.connectOverCDP(`http://127.0.0.1:${port}`, { noDefaults: true });
  const page = browser.contexts()[0]?.pages()[0];
  if (!page) throw new Error('The window has no page');

  return {
    page,
    boxes: answers,
    folder,
    tellStatus: () => problems.current()?.push('dsk:sync', { state: 'Idle', unsent: till.open().length }),
    async close() {
      await browser.close();
      await platform.close();
      await rm(folder, { recursive: true, force: true, maxRetries: 5 });
    },
  };
}
