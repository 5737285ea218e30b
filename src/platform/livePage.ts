// The life of one of our pages: loading, leaving, crashing. The browser asks before it closes a window or leaves a page; that
// question is always answered at once, and a wish to close is reported to the program, which can then ask in its own words.

import { setTimeout } from 'node:timers/promises';
import type { Addresses } from './addresses.ts';
import { within } from './browserProcess.ts';
import { startHeartbeat } from './heartbeat.ts';
import type { Client, EventData } from './pipeClient.ts';
import { guardRequests, type RequestOptions } from './requests.ts';
import type { Attached } from './targets.ts';

export interface LivePage {
  /** The page's process has crashed, and no document was loaded since. */
  readonly dead: boolean;
  /**
   * Resolves when the page has loaded; rejects when the address is not allowed, another load replaces it, or the page crashes.
   */
  load(url: string): Promise<void>;
  /** Also recovers a page that crashed or hangs. */
  reload(): Promise<void>;
  /** Closes without asking the page, but lets it run its last handlers (for saving). */
  close(): Promise<void>;
}

export interface LivePageDeps {
  readonly client: Client;
  /** Must still be paused. */
  readonly page: Attached;
  readonly addresses: Addresses;
  readonly headless: boolean;
  readonly requests: Omit<RequestOptions, 'mainFrameId'> & Required<Pick<RequestOptions, 'navigate'>>;
  readonly emit: (e: 'closeRequest' | 'loaded' | 'crashed' | 'hung') => void;
  /** Called with the outer address whenever the window shows another of our pages, or another part of the same one. */
  readonly moved: (url: string) => void;
}

interface Load {
  readonly isIt: (loaderId: string) => boolean;
  readonly resolve: () => void;
  readonly reject: (error: Error) => void;
  /** The document is shown in the window; a later document replaces it. */
  committed: boolean;
}

const CLOSE_MS = 3000; // for the page's last handlers; then it is closed without them
const PING_MS = 500; // a healthy page answers within 1 ms
const DEATH_MS = 1000; // on a busy computer a crash is reported that late
const DISCARD_EVERY_MS = 60_000; // until then the browser keeps every object alive that the page has logged

const withoutHash = (url: string) => url.replace(/#.*$/s, '');

/** Resolves when the page is prepared. The page must still be paused and only run afterwards. */
export async function preparePage(deps: LivePageDeps): Promise<LivePage> {
  const { client, page, addresses, headless, requests, emit, moved } = deps;
  const { log } = requests;
  let address = 'about:blank';
  let crashed = false;
  let ownLeaves = 0; // number of our own loads, reloads and closings in progress: the page can't object to them
  let wanted = ''; // the address that we last loaded, in its outer form
  let ownAddress: string | null = null; // the address that we are loading: the rules are not asked about it
  let standing = ''; // id of the last document that loaded completely
  let loads: Load[] = [];

  const isOurs = () => addresses.toOuter(address) !== address;
  const url = () => addresses.toOuter(address);
  const arrive = (at: string) => {
    address = at;
    if (isOurs()) moved(url());
  };

  // ── Events from the browser ──

  const heartbeat = startHeartbeat({
    ask: () => page.send('Runtime.evaluate', { expression: '1' }),
    hung: () => {
      if (crashed) return;
      log('page.hung', { url: url() });
      emit('hung');
    },
  });
  const discarding = setInterval(() => page.send('Runtime.discardConsoleEntries').catch(() => {}), DISCARD_EVERY_MS).unref();

  page.on('Page.frameNavigated', ({ frame }) => {
    if (frame.parentId !== undefined) return;
    crashed = false;
    arrive(frame.url + (frame.urlFragment ?? ''));
    for (const load of loads) {
      if (load.isIt(frame.loaderId)) load.committed = true;
      else if (load.committed) load.reject(new Error('another page took its place'));
    }
  });
  page.on('Page.navigatedWithinDocument', (e) => {
    if (e.frameId === page.targetId) arrive(e.url);
  });
  page.on('Page.lifecycleEvent', ({ name, frameId, loaderId }) => {
    if (name !== 'load' || frameId !== page.targetId || !isOurs()) return;
    finishLoad(loaderId).catch((error: unknown) => log('page.loadUnfinished', { url: url(), error: String(error) }));
  });
  page.on('Page.javascriptDialogOpening', answerDialog);
  page.on('Page.javascriptDialogClosed', () => heartbeat.pause(false));
  page.on('DeviceAccess.deviceRequestPrompted', ({ id }) => {
    page.send('DeviceAccess.cancelPrompt', { id }).catch(() => {}); // the page has withdrawn its request
  });
  page.on('Inspector.targetCrashed', () => {
    crashed = true;
    log('page.crashed', { url: url() });
    for (const load of loads) load.reject(new Error('the page died'));
    emit('crashed');
  });
  page.gone.then(() => {
    heartbeat.stop();
    clearInterval(discarding);
    for (const load of loads) load.reject(new Error('the window is gone'));
  });

  async function finishLoad(loaderId: string): Promise<void> {
    await Promise.all([
      page.send('Page.resetNavigationHistory'), // else "back" leads to the start page
      // The browser treats a page as used only after a user gesture, and only a used page may delay its closing or play a sound.
      page.send('Runtime.evaluate', { expression: '1', userGesture: true }),
    ]);
    standing = loaderId;
    for (const load of loads) if (load.isIt(loaderId)) load.resolve();
    emit('loaded');
  }

  function answerDialog({ type, message }: EventData<'Page.javascriptDialogOpening'>): void {
    const answer = (accept: boolean) => page.send('Page.handleJavaScriptDialog', { accept }).catch(() => {}); // closed by itself
    if (type === 'beforeunload') {
      const own = ownLeaves > 0;
      answer(own);
      if (!own) emit('closeRequest');
      return;
    }
    heartbeat.pause(true);
    if (!headless) return; // with a screen, the user answers
    log('page.dialogDismissed', { type, message });
    answer(false);
  }

  // ── Our own actions ──

  async function leave<T>(fn: () => Promise<T>): Promise<T> {
    ownLeaves += 1;
    try {
      return await fn();
    } finally {
      ownLeaves -= 1;
    }
  }

  function loaded(isIt: Load['isIt']): Promise<void> {
    if (isIt(standing)) return Promise.resolve();
    const { promise, resolve, reject } = Promise.withResolvers<void>();
    const load = { isIt, resolve, reject, committed: false };
    loads.push(load);
    return promise.finally(() => {
      loads = loads.filter((l) => l !== load);
    });
  }

  /**
   * When a page crashes during a load, the load is aborted first and the crash is reported only afterwards. This waits for that
   * report.
   */
  async function newsOfDeath(): Promise<void> {
    const until = performance.now() + DEATH_MS;
    while (!crashed && performance.now() < until) await setTimeout(20);
  }

  /** Stops the script of a page that is stuck in a loop, because it would take no other command. */
  async function free(): Promise<void> {
    if (crashed) return;
    await within(PING_MS, page.send('Runtime.evaluate', { expression: '1' })).catch(() =>
      page.send('Runtime.terminateExecution'),
    );
  }

  await Promise.all([
    page.send('Page.enable'),
    page.send('Page.setLifecycleEventsEnabled', { enabled: true }),
    page.send('Inspector.enable'),
    page.send('DeviceAccess.enable'),
    guardRequests(page, {
      ...requests,
      mainFrameId: page.targetId,
      navigate: (to, frameId) => {
        if (frameId === page.targetId && ownAddress === withoutHash(addresses.toInner(to))) return true;
        return requests.navigate(to, frameId);
      },
    }),
  ]);

  const load = (to: string) =>
    leave(async () => {
      wanted = to;
      const target = addresses.toInner(to);
      ownAddress = withoutHash(target);
      const { loaderId, errorText } = await page.send('Page.navigate', { url: target }).finally(() => {
        ownAddress = null;
      });
      if (errorText === 'net::ERR_ABORTED') await newsOfDeath();
      if (errorText) throw new Error(`${to}: ${errorText}`);
      if (loaderId !== undefined) await loaded((id) => id === loaderId); // else only the part behind "#" changed
    });

  const reload = () =>
    leave(async () => {
      await free();
      const before = standing;
      ownAddress = withoutHash(address);
      const done = loaded((id) => id !== before);
      await Promise.all([page.send('Page.reload'), done]).finally(() => {
        ownAddress = null;
      });
    });

  return Object.freeze<LivePage>({
    get dead() {
      return crashed;
    },
    load,
    reload: () => (isOurs() ? reload() : load(wanted)), // the page crashed before it could replace the start page
    close: () =>
      leave(async () => {
        const force = () => client.send('Target.closeTarget', { targetId: page.targetId }).catch(() => {}); // closed already
        if (crashed) force();
        else page.send('Page.close').catch(() => {}); // the page may be gone before its answer arrives
        await within(CLOSE_MS, page.gone).catch(force);
        await page.gone;
      }),
  });
}
