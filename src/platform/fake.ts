// The whole platform layer without a browser, for tests of the main process: it records every call, returns the answers that the
// test has prepared, and lets the test act as the page, the user and the system. Everything settles in order, without timers.

import { plainJson } from './plainJson.ts';
import { cancelIdOf } from './smallPages.ts';
import type {
  BoxOptions,
  Dialogs,
  FakePlatform,
  HiddenDocument,
  Instance,
  KeyStore,
  Messages,
  Off,
  Outside,
  PageWindow,
  PlatformOptions,
  Printing,
  Sender,
  SystemEnd,
  Windows,
} from './types.ts';

type WindowEvent = Parameters<PageWindow['on']>[0];
type Heard = Parameters<Messages['receive']>[1];
type Called = Parameters<Messages['call']>[1];
type Loaded = Parameters<Messages['load']>[1];
type PrintEnd = Awaited<ReturnType<Printing['print']>>['end'];

interface FakeWindow {
  readonly window: PageWindow;
  readonly pushed: { channel: string; value: unknown }[];
  readonly emit: (e: WindowEvent) => void;
}

const PRINT_ENDS: readonly string[] = ['done', 'cancelled', 'invalid device', 'failed', 'no answer'] satisfies PrintEnd[];
const SEALED = 'sealed:';

/** The options have no effect; they are only recorded as the first entry of `calls`. */
export function openFake(o: Partial<PlatformOptions> = {}): FakePlatform {
  const calls: FakePlatform['calls'] = [{ name: 'open', args: [o] }];
  const note = (name: string, ...args: unknown[]) => {
    calls.push({ name, args });
  };
  const answers: FakePlatform['answers'] = { box: [], save: [], print: [] };
  const answerOf = (box: BoxOptions) => {
    const answer = answers.box.shift();
    return typeof answer === 'function' ? answer(box) : (answer ?? cancelIdOf(box));
  };

  const shown = new Map<PageWindow, FakeWindow>();
  const allClosed = listeners();
  let focused: PageWindow | null = null;

  function makeWindow(url: string): PageWindow {
    const events = new Map<WindowEvent, ReturnType<typeof listeners>>();
    const pushed: FakeWindow['pushed'] = [];
    let address = url;
    let gone = false;
    let dead = false;
    const emit = (e: WindowEvent) => {
      if (e === 'focus') focused = window;
      if (e === 'crashed') dead = true;
      if (e === 'closed') {
        gone = true;
        if (focused === window) focused = null;
      }
      events.get(e)?.tell();
      if (e === 'closed' && windows.all().length === 0) allClosed.tell();
    };
    const window = Object.freeze<PageWindow>({
      get gone() {
        return gone;
      },
      get dead() {
        return dead;
      },
      url: () => address,
      load: async (to) => {
        note('window.load', window, to);
        address = to;
        dead = false;
      },
      reload: async () => {
        note('window.reload', window);
        dead = false;
      },
      show: async () => {
        note('window.show', window);
        focused = window;
      },
      close: async () => {
        note('window.close', window);
        if (!gone) emit('closed');
      },
      push: (channel, value) => {
        note('window.push', window, channel, value);
        if (!gone) pushed.push({ channel, value: copyOf(value) });
      },
      on: (e, fn) => {
        const set = events.get(e) ?? listeners();
        events.set(e, set);
        return set.add(fn);
      },
    });
    shown.set(window, { window, pushed, emit });
    focused = window;
    return window;
  }

  const windows = Object.freeze<Windows>({
    open: async (options) => {
      note('windows.open', options);
      return makeWindow(options.url);
    },
    all: () => [...shown.keys()].filter((w) => !w.gone),
    focused: () => focused,
    onAllClosed: allClosed.add,
  });

  const called = new Map<string, Called>();
  const heard = new Map<string, Heard>();
  const loaded = new Map<string, Loaded>();
  const messages = Object.freeze<Messages>({
    call: (channel, fn) => void called.set(channel, fn),
    receive: (channel, fn) => void heard.set(channel, fn),
    load: (channel, fn) => void loaded.set(channel, fn),
  });

  const dialogs = Object.freeze<Dialogs>({
    box: async (parent, options) => {
      note('dialogs.box', parent, options);
      return answerOf(options);
    },
    save: async (parent, options) => {
      note('dialogs.save', parent, options);
      return answers.save.shift() ?? null;
    },
    progress: (text) => {
      note('dialogs.progress', text);
      return { say: (next) => note('progress.say', next), end: () => note('progress.end') };
    },
  });

  function makeDocument(html: string, widthPx: number): HiddenDocument {
    return Object.freeze<HiddenDocument>({
      run: async (script) => note('document.run', script),
      capture: async (part) => {
        note('document.capture', part);
        const height = Math.max(1, Math.round((part.height * part.dots) / widthPx));
        return { width: part.dots, height, rgba: new Uint8Array(part.dots * height * 4).fill(255) }; // white paper
      },
      pdf: async (page) => {
        note('document.pdf', page);
        return new TextEncoder().encode(`%PDF ${html}`);
      },
      close: async () => note('document.close'),
    });
  }

  const printing = Object.freeze<Printing>({
    document: async (html, widthPx) => {
      note('printing.document', html, widthPx);
      return makeDocument(html, widthPx);
    },
    dialog: async (html) => {
      note('printing.dialog', html);
      return true;
    },
    printers: async () => fake.printers,
    print: async (document, printer, paperMm) => {
      note('printing.print', document, printer, paperMm);
      const answer = answers.print.shift() ?? 'done';
      // Any other text is the system's error message.
      return isPrintEnd(answer) ? { end: answer, text: '' } : { end: 'failed', text: answer };
    },
  });

  const keys = Object.freeze<KeyStore>({
    available: async () => fake.keyStore !== 'missing',
    backend: async () => (fake.keyStore === 'missing' ? 'basic_text' : 'secret_service'),
    encrypt: async (text) => {
      if (fake.keyStore !== 'ok') throw new Error(`The key store is ${fake.keyStore}.`);
      return Buffer.from(`${SEALED}${text}`);
    },
    decrypt: async (bytes) => {
      const text = Buffer.from(bytes).toString('utf8');
      if (fake.keyStore !== 'ok' || !text.startsWith(SEALED)) throw new Error(`The key store is ${fake.keyStore}.`);
      return text.slice(SEALED.length);
    },
  });

  const outside = Object.freeze<Outside>({
    openAddress: async (url) => note('outside.openAddress', url),
    openFile: async (path) => {
      note('outside.openFile', path);
      return '';
    },
  });

  const ends = { asked: listeners(), ending: listeners() };
  let held: string | null = null;
  const systemEnd = Object.freeze<SystemEnd>({
    hold: (reason) => {
      note('systemEnd.hold', reason);
      held = reason;
    },
    on: (e, fn) => ends[e].add(fn),
  });

  const second = listeners();
  const instance = Object.freeze<Instance>({
    onSecond: second.add,
    closing: () => note('instance.closing'),
    release: () => note('instance.release'),
  });

  const inside = (w: PageWindow): FakeWindow => {
    const found = shown.get(w);
    if (!found) throw new Error('This window is from another platform.');
    return found;
  };

  const fake: FakePlatform = {
    windows,
    messages,
    dialogs,
    notices: Object.freeze({
      strip: async (w: PageWindow, key: string, options: BoxOptions) => {
        note('notices.strip', w, key, options);
        return answerOf(options);
      },
      withdraw: (key: string) => note('notices.withdraw', key),
      notify: async (title: string, body: string) => {
        note('notices.notify', title, body);
        return true;
      },
    }),
    printing,
    keys,
    outside,
    systemEnd,
    instance,
    close: async () => note('close'),
    relaunch: (env) => note('relaunch', env),

    calls,
    answers,
    printers: [],
    keyStore: 'ok',
    emit: (w, e) => inside(w).emit(e),
    fromPage: async (w, channel, value, url = w.url(), mainFrame = true) => {
      const from: Sender = { window: w, url, mainFrame };
      const call = called.get(channel);
      if (call) return copyOf(await call(copyOf(value), from));
      const load = loaded.get(channel);
      if (load) return load(from);
      const receive = heard.get(channel);
      if (!receive) throw new Error(`Nobody listens to ${channel}.`);
      return receive(copyOf(value), from);
    },
    pushed: (w) => inside(w).pushed,
    second: second.tell,
    systemEnds: () => (held === null ? ends.ending.tell() : ends.asked.tell()),
  };
  return fake;
}

function listeners(): { add(fn: () => void): Off; tell(): void } {
  const set = new Set<() => void>();
  return {
    add: (fn) => {
      set.add(fn);
      return () => {
        set.delete(fn);
      };
    },
    tell: () => {
      for (const fn of [...set]) fn();
    },
  };
}

const isPrintEnd = (answer: string): answer is PrintEnd => PRINT_ENDS.includes(answer);

/** The value as the other side receives it, after the trip through JSON. */
function copyOf(value: unknown): unknown {
  const json = plainJson(value);
  return json === undefined ? undefined : JSON.parse(json);
}
