import { expect, test } from 'vitest';
import { browserFlags, type FlagOptions } from './browserFlags.ts';

const base: FlagOptions = {
  system: 'linux',
  profile: '/data/session',
  crashDumps: '/data/crash',
  root: false,
  edge: false,
  start: 'pipe',
  headless: false,
};

test.each<{ name: string; options: Partial<FlagOptions>; has: string[]; lacks: string[] }>([
  {
    name: 'the browser that we drive opens no window by itself and no port',
    options: {},
    has: ['--remote-debugging-pipe', '--no-startup-window', '--password-store=basic', '--user-data-dir=/data/session'],
    lacks: ['--remote-debugging-port', '--no-sandbox', '--headless', '--app'],
  },
  {
    name: 'a second start joins the first: the same profile, no pipe, and its warning hidden as root too',
    options: { start: { window: 'data:text/html,x' }, root: true, devPort: 9222 },
    has: ['--app=data:text/html,x', '--user-data-dir=/data/session', '--no-sandbox', '--test-type'],
    lacks: ['--remote-debugging', '--no-startup-window'],
  },
  {
    name: 'port 0 lets the browser choose one',
    options: { devPort: 0 },
    has: ['--remote-debugging-port=0', '--remote-debugging-pipe'],
    lacks: [],
  },
  {
    name: 'Edge must not start itself anew',
    options: { system: 'win32', edge: true },
    has: ['--edge-skip-compat-layer-relaunch', '--do-not-de-elevate'],
    lacks: ['--password-store'],
  },
  {
    name: 'nor another browser of Windows, when it opens a window for an administrator',
    options: { system: 'win32', start: { window: 'data:,' } },
    has: ['--do-not-de-elevate'],
    lacks: ['--edge'],
  },
])('$name', ({ options, has, lacks }) => {
  const flags = browserFlags({ ...base, ...options });
  for (const flag of has) expect(flags).toContain(flag);
  for (const start of lacks) expect(flags.filter((flag) => flag.startsWith(start))).toEqual([]);
});

test('every browser start has no network, and only one list of disabled features, since only the last list counts', () => {
  for (const start of ['pipe', { window: 'data:,' }] as const) {
    const flags = browserFlags({ ...base, start });
    expect(flags).toContain('--proxy-server=socks5://127.0.0.1:1');
    expect(flags).toContain('--proxy-bypass-list=<-loopback>');
    expect(flags.filter((flag) => flag.startsWith('--disable-features='))).toHaveLength(1);
  }
});
