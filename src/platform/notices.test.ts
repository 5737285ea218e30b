import { expect, test } from 'vitest';
import { openFake } from './fake.ts';
import { createNotices, type NoticesDeps } from './notices.ts';
import type { PageLink } from './pageLink.ts';
import type { Signals } from './pageScripts/port.ts';
import type { ProgramEnd } from './runProgram.ts';
import type { BoxOptions, PageWindow } from './types.ts';

const PAPER: BoxOptions = { type: 'warning', message: 'Paper is low.', buttons: ['Close', 'Order'], cancelId: 0 };

/** Fake windows whose link records each strip that is drawn and lets the test press its buttons. */
async function openWindows(notifySend: Partial<ProgramEnd>, native: NoticesDeps['native'] = null) {
  const { windows, emit } = openFake();
  const drawn: string[] = [];
  let press: (value: Signals['strip']) => void = () => {};
  const link = {
    use: async (tool: string, strip: string | { key: string; message: string }) => {
      drawn.push(typeof strip === 'string' ? `${tool} ${strip}` : `${tool} ${strip.key}: ${strip.message}`);
    },
    on: (_: string, fn: typeof press) => {
      press = fn;
      return () => {};
    },
  } as unknown as PageLink;
  const notices = createNotices({
    windows: {
      all: windows.all,
      linkOf: () => link,
      onLink: (fn) => {
        fn({} as PageWindow, link);
        return () => {};
      },
    },
    run: async () => ({ code: 0, out: '', err: '', ...notifySend }),
    native,
    options: { appId: 'com.shop', title: 'Shop', icon: '', log: () => {} },
  });
  const window = await windows.open({ url: 'app://shop/', title: 'Shop', width: 1, height: 1 });
  return { notices, window, drawn, emit, press: (key: string, button: number) => press({ key, button }) };
}

test('a strip stays through a reload until somebody answers it', async () => {
  const { notices, window, drawn, emit, press } = await openWindows({});
  const answer = notices.strip(window, 'paper', PAPER);
  emit(window, 'loaded');
  press('other', 1);
  press('paper', 1);
  expect(await answer).toBe(1);
  emit(window, 'loaded');
  expect(drawn).toEqual(['showStrip paper: Paper is low.', 'showStrip paper: Paper is low.', 'removeStrip paper']);
});

test('a strip that is withdrawn, replaced or closed with its window counts as cancelled', async () => {
  const { notices, window, drawn, emit } = await openWindows({});
  const first = notices.strip(window, 'paper', { ...PAPER, cancelId: 1 });
  const second = notices.strip(window, 'paper', { ...PAPER, message: 'No paper.' });
  expect(await first).toBe(1);
  expect(drawn.at(-1)).toBe('showStrip paper: No paper.');
  notices.withdraw('paper');
  notices.withdraw('paper');
  expect(await second).toBe(0);
  const third = notices.strip(window, 'paper', PAPER);
  emit(window, 'closed');
  expect([await third, await notices.strip(window, 'late', PAPER)]).toEqual([0, 0]);
});

test('a notification that the system cannot show becomes a strip, and without a window it fails', async () => {
  const usual = await openWindows({});
  expect([await usual.notices.notify('Shop', 'Synced'), usual.drawn]).toEqual([true, []]);
  const own = await openWindows({ code: 'missing' });
  expect([await own.notices.notify('Shop', 'Synced'), own.drawn]).toEqual([true, ['showStrip notification: Synced']]);
  own.notices.withdraw('notification');
  own.emit(own.window, 'closed');
  expect(await own.notices.notify('Shop', 'Synced')).toBe(false);
});

test('a Windows notification uses the id of the program’s shortcut, and becomes a strip when Windows refuses it', async () => {
  const shown: string[] = [];
  const usual = await openWindows({}, { toast: (...toast) => void shown.push(...toast) });
  expect([await usual.notices.notify('Shop', 'Synced'), usual.drawn, shown]).toEqual([true, [], ['com.shop', 'Shop', 'Synced']]);
  const refuse = () => {
    throw new Error('no shortcut has this id');
  };
  const own = await openWindows({}, { toast: refuse });
  expect([await own.notices.notify('Shop', 'Synced'), own.drawn]).toEqual([true, ['showStrip notification: Synced']]);
  own.notices.withdraw('notification');
});
