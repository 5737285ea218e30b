// A small site in a real window, for the tests of the platform layer. Tests control the page and read its state only through the
// layer's own messages.

import { readdirSync, readFileSync } from 'node:fs';
import { openPlatform, type PageWindow, type Platform, type PlatformOptions, type Rules, type WindowOptions } from './index.ts';

export interface TestSite {
  readonly platform: Platform;
  readonly browserPid: () => number;
  /** Crashes all pages as soon as one requests this file of the site. */
  dieAt(path: string): void;
  open(o?: Partial<WindowOptions>): Promise<PageWindow>;
  /** The page's next message on this channel. A message that came before this call is returned too, once. */
  heard(channel: string): Promise<unknown>;
  /** Makes the page perform one of the actions in its script below. */
  act(window: PageWindow, action: string): void;
  /** The questions that the rules were asked. */
  readonly asked: string[];
}

export const OUTER = 'app://till';

const PORT_SCRIPT = `(port) => {
  const stored = port.load('storage');
  Object.assign(window, { port, stored });
}`;

// A separate file, because the page's content policy forbids inline scripts, as on a real page.
const PAGE_SCRIPT = `
  const born = Math.random();
  const size = () => ({ innerWidth, innerHeight, outerWidth, outerHeight, screenX, screenY });
  const actions = {
    report: () => port.send('report', { born, url: location.href, text: document.querySelector('input').value, ...size() }),
    takeF9: () => addEventListener('keydown', (event) => event.key === 'F9' && event.preventDefault()),
    clear: () => { document.querySelector('input').value = ''; },
    printReceipt: () => {
      const popup = window.open('', 'Receipt');
      popup.document.write('<title>Receipt</title><p>Total 12.50</p>');
      popup.document.close();
      setTimeout(() => { popup.focus(); popup.print(); popup.close(); }, 100);
    },
    add: async () => port.send('sum', await port.call('add', [2, 3])),
    list: async () => port.send('listed', (await port.call('list', 40_000)).slice(-2)),
    askOn: async () => {
      const answers = [];
      for (const end = performance.now() + 1500; performance.now() < end; await new Promise((done) => setTimeout(done, 2)))
        for (const one of [1, 2, 3]) answers.push(port.call('add', [one, 1]));
      await Promise.all(answers);
      port.send('sum', answers.length);
    },
    misuse: async () => port.send('refusal', await port.call('add', new Map()).catch((e) => e.code)),
    writeAndRead: () => { port.send('write', 'new'); port.send('read', port.load('storage')); },
    away: () => { location.href = 'https://elsewhere.example/'; },
    reload: () => location.reload(),
    close: () => window.close(),
    openOutside: () => port.send('opened', window.open('https://elsewhere.example/') === null),
    loop: () => { for (;;); },
    download: () => {
      const data = new Blob(['a,b'], { type: 'text/csv' });
      Object.assign(document.createElement('a'), { href: URL.createObjectURL(data), download: 'bills.csv' }).click();
    },
  };
  port.on('act', (action) => actions[action]());
  addEventListener('beforeunload', () => port.send('lastWords', born));
  addEventListener('load', () => port.send('ready', { born, stored, url: location.href }));`;

const FILES: Record<string, [string, string]> = {
  '/': ['text/html', '<!doctype html><title>Counter</title><script src="/page.js"></script><input autofocus>'],
  '/page.js': ['text/javascript', PAGE_SCRIPT],
};

export async function openTestSite(rules: Partial<Rules> = {}, options: Partial<PlatformOptions> = {}): Promise<TestSite> {
  const asked: string[] = [];
  const words = new Map<string, { said: unknown[]; waiting: ((value: unknown) => void)[] }>();
  let browserPid = 0;
  let deadlyPath: string | null = null;
  let stored = 'old';

  const platform = await openPlatform({
    name: 'zelmar',
    title: 'Counter',
    dataDir: null,
    appId: '',
    outer: OUTER,
    inner: 'https://till.invalid',
    icon: '',
    permissions: ['clipboardSanitizedWrite'],
    schemes: {
      app: async ({ url }) => {
        const { pathname } = new URL(url);
        if (pathname === deadlyPath) {
          deadlyPath = null;
          killPages(browserPid);
        }
        const [type, text] = FILES[pathname] ?? ['text/plain', ''];
        const policy = "default-src 'self'; style-src 'unsafe-inline'";
        return { status: 200, headers: { 'content-type': type, 'content-security-policy': policy }, body: Buffer.from(text) };
      },
    },
    rules: {
      request: (url) => ({ action: url.startsWith(OUTER) ? 'allow' : 'cancel' }),
      navigate: (url, from) => {
        asked.push(`navigate ${url} from ${from.url}`);
        return url.startsWith(OUTER);
      },
      open: (url) => {
        asked.push(`open ${url}`);
        return 'none';
      },
      popup: (popup) => popup.destroy(),
      download: () => null,
      downloaded: () => {},
      ...rules,
    },
    shortcuts: [],
    devTools: false,
    devPort: true,
    log: (event, data) => {
      if (event === 'browser.started') browserPid = Number(data?.pid);
    },
    ...options,
  });

  const word = (channel: string) => {
    const known = words.get(channel) ?? { said: [], waiting: [] };
    words.set(channel, known);
    return known;
  };
  const hear = (channel: string) =>
    platform.messages.receive(channel, (value) => {
      const { said, waiting } = word(channel);
      const next = waiting.shift();
      if (next) next(value);
      else said.push(value);
    });
  for (const channel of ['report', 'sum', 'listed', 'refusal', 'read', 'opened', 'lastWords', 'ready']) hear(channel);
  platform.messages.load('storage', (from) => `${stored} for ${from.url}`);
  platform.messages.receive('write', (value) => {
    stored = String(value);
  });
  platform.messages.call('add', async (value) => (value as number[]).reduce((sum, n) => sum + n, 0));
  platform.messages.call('list', async (length) => Array.from({ length: Number(length) }, (_, at) => `चाय ${at}`));

  return {
    platform,
    asked,
    browserPid: () => browserPid,
    dieAt: (path) => {
      deadlyPath = path;
    },
    open: (o) =>
      platform.windows.open({ url: `${OUTER}/`, title: 'Counter', width: 900, height: 500, pageScript: PORT_SCRIPT, ...o }),
    heard: (channel) => {
      const { said, waiting } = word(channel);
      if (said.length > 0) return Promise.resolve(said.shift());
      return new Promise((resolve) => waiting.push(resolve));
    },
    act: (window, action) => window.push('act', action),
  };
}

/** Kills the processes that draw the pages, as running out of memory would. */
export function killPages(browserPid: number): void {
  for (const pid of readdirSync('/proc').filter((name) => /^\d+$/.test(name))) {
    try {
      const group = readFileSync(`/proc/${pid}/stat`, 'utf8').split(') ')[1]?.split(' ')[2];
      const isPage = readFileSync(`/proc/${pid}/cmdline`, 'utf8').includes('--type=renderer');
      if (isPage && Number(group) === browserPid) process.kill(Number(pid), 'SIGKILL');
    } catch {
      // the process has ended meanwhile
    }
  }
}

/** For `expect.poll`: its usual second is too short while the computer runs other tests. */
export const PATIENCE = { timeout: 15_000 };

export const once = (window: PageWindow, e: Parameters<PageWindow['on']>[0]): Promise<void> =>
  new Promise((resolve) => {
    const off = window.on(e, () => {
      off();
      resolve();
    });
  });
