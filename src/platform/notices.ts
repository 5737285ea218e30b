// Messages that the user should see but need not answer now. A box would take the focus, and with it the next barcode; a strip at
// the window's edge doesn't. The isolated page script draws the strips; their content is kept here, because a reload removes them
// from the page.
//
// Takes: the program's windows, a runner for notify-send, and the Windows calls, where there are any.

import type { NativeCalls } from './native/calls.ts';
import type { RunProgram } from './runProgram.ts';
import { cancelIdOf } from './smallPages.ts';
import type { Notices, PlatformOptions } from './types.ts';
import type { OwnWindows } from './windows.ts';

export interface NoticesDeps {
  readonly windows: Pick<OwnWindows, 'all' | 'linkOf' | 'onLink'>;
  readonly run: RunProgram;
  readonly native: Pick<NativeCalls, 'toast'> | null;
  readonly options: Pick<PlatformOptions, 'appId' | 'title' | 'icon' | 'look' | 'log'>;
}

const NOTIFY_MS = 5000;
const OWN_NOTIFICATION = 'notification';
const OWN_NOTIFICATION_MS = 10_000; // about as long as a system shows one

export function createNotices({ windows, run, native, options }: NoticesDeps): Notices {
  const { appId, title: program, icon, look, log } = options;
  const strips = new Map<string, { answer(button: number | null): void }>(); // answered with null: the button that cancels

  windows.onLink((_, link) => {
    link.on('strip', ({ key, button }) => strips.get(key)?.answer(button));
  });

  const strip: Notices['strip'] = (window, key, o) => {
    strips.get(key)?.answer(null);
    const { type, message, buttons, title = '', detail = '', defaultId = 0, rtl = false } = o;
    const use = (tool: 'showStrip' | 'removeStrip') => {
      const link = windows.linkOf(window);
      const done =
        tool === 'removeStrip'
          ? link?.use(tool, key)
          : link?.use(tool, { key, type, title, message, detail, buttons, defaultId, rtl, look });
      done?.catch((error: unknown) => log('strip.failed', { tool, error: String(error) }));
    };
    return new Promise((resolve) => {
      const answer = (button: number | null) => {
        for (const off of offs) off();
        strips.delete(key);
        use('removeStrip');
        resolve(button ?? cancelIdOf(o));
      };
      const offs = [window.on('loaded', () => use('showStrip')), window.on('closed', () => answer(null))];
      strips.set(key, { answer });
      if (window.gone) answer(null);
      else use('showStrip');
    });
  };

  const withdraw = (key: string) => strips.get(key)?.answer(null);

  async function notifyBySystem(title: string, body: string): Promise<boolean> {
    if (native) {
      try {
        native.toast(appId, title, body);
        return true;
      } catch (error) {
        log('notification.failed', { error: String(error) });
        return false;
      }
    }
    const markupFree = body.replaceAll('&', '&amp;').replaceAll('<', '&lt;');
    const args = [`--app-name=${program}`, `--icon=${icon}`, '--', title, markupFree];
    return (await run('notify-send', args, { ms: NOTIFY_MS })).code === 0;
  }

  /** Shows a strip that disappears after a while, for a system without notifications. */
  function notifyInWindow(title: string, message: string): boolean {
    const [first] = windows.all();
    if (!first) return false;
    const timer = setTimeout(() => withdraw(OWN_NOTIFICATION), OWN_NOTIFICATION_MS).unref();
    strip(first, OWN_NOTIFICATION, { type: 'info', title, message, buttons: ['×'] }).then(() => clearTimeout(timer));
    return true;
  }

  return Object.freeze<Notices>({
    strip,
    withdraw,
    notify: async (title, body) => (await notifyBySystem(title, body)) || notifyInWindow(title, body),
  });
}
