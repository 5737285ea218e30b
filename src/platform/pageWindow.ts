// A window as the program knows it. It outlives its page and even the browser: when another browser has taken a dead one's
// place, the window stands there again with the same address.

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
  /** Has the browser shown a window with this start address before? Then it puts it where it was. */
  readonly remembersPlace: (start: string) => Promise<boolean>;
  /** A page of this window is about to run: its first one, or the one after a dead browser's. */
  readonly linked: (window: PageWindow, link: PageLink) => void;
  readonly focused: (window: PageWindow, focus: boolean) => void;
}

export interface OwnWindow {
  readonly window: PageWindow;
  /** Settles when the window shows its address. */
  open(): Promise<void>;
  /** null from a browser's death to its successor, and at the end. */
  link(): PageLink | null;
  /** Another browser stands where the dead one was. */
  reopen(): Promise<void>;
  /** No browser will come any more. */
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
  let next = Promise.withResolvers<Present>(); // the page that is there, or the one that will be
  let returning: Promise<void> | null = null; // the load after a browser's death
  let bounds: Bounds | null = null; // the browser writes its own memory of them only now and then
  let address = o.url; // outer form; where the window goes back to after a death
  let hasFocus = false;
  let gone = false;

  const emit = (e: WindowEvent) => {
    const heard = [...(listeners.get(e) ?? [])];
    if (e === 'closeRequest' && heard.length === 0) window.close(); // nobody has anything to ask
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

  /** A page that stands still asks on a private address of ours. */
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
      if (focus === hasFocus) return; // a new document says so again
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
    // Past the page scripts, by a form or out of a frame. The browser's window is closed as one that nobody asked for.
    page.on('Page.windowOpen', ({ url }) => open(url));
    // An address that no request would tell of. Of these only our own can be loaded at all.
    link.on('leave', (url) => {
      if (!rules.navigate(url, sender(page.targetId)) || addresses.toInner(url) === url) return;
      window.load(url).catch((error: unknown) => log('window.notLoaded', { url, error: String(error) }));
    });
  }

  function end(): void {
    if (gone) return;
    gone = true;
    next.promise.catch(() => {}); // whoever waits for it hears it himself
    next.reject(new Error('the window is gone'));
    focused(window, false);
    emit('closed');
  }

  async function show(): Promise<Present> {
    const now = await connect();
    next.resolve(now);
    return now;
  }

  /** A page that dies on the way is no failure: its window stands, and whoever listens can load it again. */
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
        emit('crashed'); // a reload that answers it joins this load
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
