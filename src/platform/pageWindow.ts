// A window as the program knows it. It survives a crash of its page and even of the browser: when a new browser replaces the dead
// one, the window opens again with the same address.

import type { Addresses } from './addresses.ts';
import { type LivePage, preparePage } from './livePage.ts';
import type { PageMail, PageMessages } from './messages.ts';
import { linkPage, type PageLink } from './pageLink.ts';
import type { OwnAnswer } from './requests.ts';
import type { PageWindow, PlatformOptions, Sender, WindowOptions } from './types.ts';
import type { VisibleBrowser } from './visibleBrowser.ts';
import { type Bounds, createWindowPlace, startAddress, type WindowPlace } from './windowPlace.ts';

export interface PageWindowDeps {
  readonly browser: VisibleBrowser;
  readonly options: Pick<PlatformOptions, 'inner' | 'schemes' | 'rules' | 'shortcuts' | 'log'>;
  readonly addresses: Addresses;
  readonly messages: PageMessages;
  readonly headless: boolean;
  /** Whether the browser has stored a size and place for this start address; it then opens the window there. */
  readonly remembersPlace: (start: string) => Promise<boolean>;
  /** Called before a page of this window runs: its first one, or a new one after the browser has died. */
  readonly linked: (window: PageWindow, link: PageLink) => void;
  readonly focused: (window: PageWindow, focus: boolean) => void;
}

export interface OwnWindow {
  readonly window: PageWindow;
  /** Settles when the window shows its address. */
  open(): Promise<void>;
  /** null while the browser is dead, and after the window was closed. */
  link(): PageLink | null;
  /** Called when a new browser has replaced the dead one. */
  reopen(): Promise<void>;
  /** Called when no new browser will be started. */
  abandon(): void;
}

interface Present {
  readonly live: LivePage;
  readonly link: PageLink;
  readonly mail: PageMail | null;
  readonly place: WindowPlace;
}

type WindowEvent = Parameters<PageWindow['on']>[0];

const WAIT_PATH = '/.platform/wait';

export function createPageWindow(deps: PageWindowDeps, o: WindowOptions): OwnWindow {
  const { browser, options, addresses, messages, headless, remembersPlace, linked, focused } = deps;
  const { inner, rules, shortcuts, log } = options;
  const start = startAddress(o.title, o.opening);
  const listeners = new Map<WindowEvent, Set<() => void>>();
  const keys = shortcuts.map(({ code, ctrl = false, shift = false, alt = false, pageFirst = false, run }) => {
    return { code, ctrl, shift, alt, pageFirst, run: run === 'browser' ? run : ('program' as const) };
  });
  const waitPrefix = `${inner}${WAIT_PATH}?`;

  let present: Present | null = null; // null while no browser shows the window
  let next = Promise.withResolvers<Present>(); // resolves with the current page, or with the next one while there is none
  let returning: Promise<void> | null = null; // the page's load after the browser was replaced
  let bounds: Bounds | null = null; // kept here because the browser saves them only now and then
  let address = o.url; // outer form; loaded again after a crash
  let hasFocus = false;
  let gone = false;

  const emit = (e: WindowEvent) => {
    const heard = [...(listeners.get(e) ?? [])];
    if (e === 'closeRequest' && heard.length === 0) window.close(); // no listener that would ask the user anything
    for (const fn of heard) fn();
  };

  const window: PageWindow = Object.freeze<PageWindow>({
    get gone() {
      return gone;
    },
    get dead() {
      return present?.live.dead ?? false;
    },
    url: () => address,
    load: async (url) => (await next.promise).live.load(url),
    reload: async () => {
      const { live } = await next.promise;
      await (returning && !live.dead ? returning : live.reload());
    },
    show: async () => (await next.promise).place.raise(),
    close: async () => {
      const { live } = present ?? {};
      if (live) await live.close();
      else end();
    },
    push: (channel, value) => present?.mail?.push(channel, value),
    on: (e, fn) => {
      const set = listeners.get(e) ?? new Set();
      listeners.set(e, set.add(fn));
      return () => {
        set.delete(fn);
      };
    },
  });

  const sender = (frameId: string): Sender => {
    const mainFrame = frameId === present?.link.page.targetId;
    return { window, url: address, mainFrame };
  };

  /** Answers a synchronous request: the page's script is blocked and asks on a private address of ours. */
  function answerWaiting(url: string, frameId: string): Promise<OwnAnswer> | null {
    if (!url.startsWith(waitPrefix)) return null;
    const query = new URLSearchParams(url.slice(waitPrefix.length));
    const subject = query.get('subject') ?? '';
    const from = sender(frameId);
    if (query.get('what') === 'open') {
      return Promise.resolve({ status: 200, text: rules.open(addresses.toOuter(subject), from) });
    }
    const mail = present?.mail;
    const document = query.get('document') ?? '';
    if (!mail) return Promise.resolve({ status: 404, text: 'no messages in this window' });
    if (query.get('what') === 'answer') return Promise.resolve(mail.longAnswer(document, subject));
    return mail.load(subject, from, document, Number(query.get('after')));
  }

  async function connect(): Promise<Present> {
    const page = await browser.openPage({ start, width: o.width, height: o.height });
    const client = browser.client();
    const place = createWindowPlace(client, page, o, (now) => {
      bounds = now;
    });
    const { link, ready } = linkPage(page, { origin: inner, waitPath: WAIT_PATH, shortcuts: keys, pageScript: o.pageScript });
    const mail = o.pageScript === undefined ? null : messages.attach(link, sender);
    listenTo(link, place);
    linked(window, link);
    const requests = { ...options, addresses, navigate, own: answerWaiting };
    const [live] = await Promise.all([
      preparePage({ client, page, addresses, headless, requests, emit, moved }),
      ready,
      headless || (!bounds && (await remembersPlace(start))) ? null : place.take(bounds),
    ]);
    present = { live, link, mail, place };
    page.gone.then((how) => {
      present = null;
      hasFocus = false;
      if (how === 'closed' || gone) end();
      else next = Promise.withResolvers();
    });
    await page.resume();
    return present;
  }

  const navigate = (url: string, frameId: string) => rules.navigate(url, sender(frameId));
  const moved = (url: string) => {
    address = url;
  };

  function listenTo(link: PageLink, place: WindowPlace): void {
    const { page } = link;
    const open = (url: string) => rules.open(addresses.toOuter(url), sender(page.targetId));
    link.on('focus', (focus) => {
      if (focus === hasFocus) return; // every new document reports the focus again
      hasFocus = focus;
      focused(window, focus);
      if (!focus) return;
      place.resized(); // it may have been minimised
      emit('focus');
    });
    link.on('input', () => emit('input'));
    link.on('resized', place.resized);
    link.on('shortcut', (index) => {
      const run = shortcuts[index]?.run;
      if (typeof run === 'function') run(window);
    });
    link.on('open', open);
    // Windows that a form or a frame opens, which the page scripts don't see. The browser's own window for it is closed.
    page.on('Page.windowOpen', ({ url }) => open(url));
    // Addresses that cause no request. Of these only our own pages can be loaded.
    link.on('leave', (url) => {
      if (!rules.navigate(url, sender(page.targetId)) || addresses.toInner(url) === url) return;
      window.load(url).catch((error: unknown) => log('window.notLoaded', { url, error: String(error) }));
    });
  }

  function end(): void {
    if (gone) return;
    gone = true;
    next.promise.catch(() => {}); // callers that wait for the page handle the rejection themselves
    next.reject(new Error('the window is gone'));
    focused(window, false);
    emit('closed');
  }

  async function show(): Promise<Present> {
    const now = await connect();
    next.resolve(now);
    return now;
  }

  /** A page that crashes while loading is no error: its window exists, and a listener can load it again. */
  async function load(now: Present): Promise<void> {
    await now.live.load(address).catch((error: unknown) => {
      if (gone || (present === now && !now.live.dead)) throw error;
    });
  }

  return Object.freeze<OwnWindow>({
    window,
    open: async () => load(await show()),
    link: () => present?.link ?? null,
    reopen: async () => {
      if (gone) return;
      try {
        returning = load(await show());
        emit('crashed'); // a listener that reloads now joins this load
        await returning;
      } catch (error) {
        log('window.notReopened', { url: address, error: String(error) });
        end();
      } finally {
        returning = null;
      }
    },
    abandon: end,
  });
}
