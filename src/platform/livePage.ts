// A page of ours while it lives: loading, leaving, dying. The browser asks before it closes a window or leaves a page; the
// question is always answered at once, and a wish to close is handed on, so that the program can ask in its own words.

import { setTimeout } from 'node:timers/promises';
import type { Addresses } from './addresses.ts';
import { within } from './browserProcess.ts';
import { startHeartbeat } from './heartbeat.ts';
import type { Client, EventData } from './pipeClient.ts';
import { guardRequests, type RequestOptions } from './requests.ts';
import type { Attached } from './targets.ts';

export interface LivePage {
  /** Its process died, and no document has come since. */
  readonly dead: boolean;
  /** Settles when the page stands; fails when it is not allowed, gives way to another one, or dies. */
  load(url: string): Promise<void>;
  /** Also brings a dead or stuck page back. */
  reload(): Promise<void>;
  /** Asks nobody, but lets the page write its last words. */
  close(): Promise<void>;
}

export interface LivePageDeps {
  readonly client: Client;
  /** Still paused. */
  readonly page: Attached;
  readonly addresses: Addresses;
  readonly headless: boolean;
  readonly requests: Omit<RequestOptions, 'mainFrameId'> & Required<Pick<RequestOptions, 'navigate'>>;
  readonly emit: (e: 'closeRequest' | 'loaded' | 'crashed' | 'hung') => void;
  /** One of our pages stands in the window now, or another part of it; outer form. */
  readonly moved: (url: string) => void;
}

interface Load {
  readonly isIt: (loaderId: string) => boolean;
  readonly resolve: () => void;
  readonly reject: (error: Error) => void;
  /** Its document stands in the window: the next one replaces it. */
  committed: boolean;
}

const CLOSE_MS = 3000; // for the last words; then the page is closed without them
const PING_MS = 500; // a healthy page answers within 1 ms
const DEATH_MS = 1000; // on a busy computer a dead process is noticed that late
const DISCARD_EVERY_MS = 60_000; // until then the browser keeps every object alive that the page has logged

const withoutHash = (url: string) => url.replace(/#.*$/s, '');

/** The promise settles when the page is prepared; it must not run before. */
export async function preparePage(deps: LivePageDeps): Promise<LivePage> {
  const { client, page, addresses, headless, requests, emit, moved } = deps;
  const { log } = requests;
  let address = 'about:blank';
  let crashed = false;
  let ownLeaves = 0; // loads, reloads and closings of ours under way: the page is not asked about them
  let wanted = ''; // what we last loaded; outer form
  let ownAddress: string | null = null; // what we are loading: no rule is asked about it
  let standing = ''; // the document that was last loaded to its end
  let loads: Load[] = [];

  const isOurs = () => addresses.toOuter(address) !== address;
  const url = () => addresses.toOuter(address);
  const arrive = (at: string) => {
    address = at;
    if (isOurs()) moved(url());
  };

  // ── What the browser tells ──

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
    page.send('DeviceAccess.cancelPrompt', { id }).catch(() => {}); // the page has given it up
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
      // A page counts as used only after a gesture, and only a used page may hold its closing or make a sound.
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
    if (!headless) return; // the user answers
    log('page.dialogDismissed', { type, message });
    answer(false);
  }

  // ── What we do ──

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

  /** A page that dies on its way breaks off the load first, and only then is its death told. */
  async function newsOfDeath(): Promise<void> {
    const until = performance.now() + DEATH_MS;
    while (!crashed && performance.now() < until) await setTimeout(20);
  }

  /** Frees a page that is stuck in a loop: it would take no other order. */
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
    reload: () => (isOurs() ? reload() : load(wanted)), // it died before it could take the start page's place
    close: () =>
      leave(async () => {
        const force = () => client.send('Target.closeTarget', { targetId: page.targetId }).catch(() => {}); // gone by itself
        if (crashed) force();
        else page.send('Page.close').catch(() => {}); // its answer may be cut off by its end
        await within(CLOSE_MS, page.gone).catch(force);
        await page.gone;
      }),
  });
}
