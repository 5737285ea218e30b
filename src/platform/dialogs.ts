// Questions to the user. The browser has no message box for us, and a box of another process would open behind the till; so a box
// is a small browser window in front of its parent, and the parent ignores keys and clicks meanwhile. A message that needs no
// answer now is shown as a strip, which doesn't interrupt whoever is selling.
//
// Takes: the program's windows, a function that opens our small windows, the strips, and what the Save box needs.

import { readFile } from 'node:fs/promises';
import type { NativeCalls } from './native/calls.ts';
import type { PageLink } from './pageLink.ts';
import { shield } from './pageScripts/shield.ts';
import { smallPage } from './pageScripts/smallPage.ts';
import type { RunProgram } from './runProgram.ts';
import { createSaveBox } from './saveBox.ts';
import { fateOfKey } from './shortcuts.ts';
import { boxPage, cancelIdOf, type PageFrame, progressPage } from './smallPages.ts';
import type { OpenSmallWindow, SmallWindow } from './smallWindow.ts';
import type { BoxOptions, Dialogs, Notices, PageWindow, PlatformOptions } from './types.ts';
import type { OwnWindows } from './windows.ts';

export interface DialogsDeps {
  readonly windows: Pick<OwnWindows, 'all' | 'linkOf' | 'onLink'>;
  readonly openSmall: OpenSmallWindow;
  readonly notices: Pick<Notices, 'strip'>;
  readonly run: RunProgram;
  readonly native: Pick<NativeCalls, 'savePath' | 'tell'> | null;
  /** For tests, which can fill in our own Save box but not the system's. */
  readonly ownSaveBox: boolean;
  readonly options: Pick<PlatformOptions, 'title' | 'icon' | 'look' | 'log'>;
}

const SIZES_PX = {
  box: { width: 460, height: 190 },
  save: { width: 480, height: 300 },
  progress: { width: 420, height: 110 },
};
const SHIELD_WORLD = 'platformShield';
const NO_BUTTONS = { defaultId: 0, cancelId: 0 };

type OpenBox = (kind: 'box' | 'save', html: string, buttons: typeof NO_BUTTONS) => Promise<SmallWindow>;

export function createDialogs({ windows, openSmall, notices, run, native, ownSaveBox, options }: DialogsDeps): Dialogs {
  const { title, icon, log } = options;
  let lastBox: Promise<unknown> = Promise.resolve(); // the previous box: only one is open at a time
  let strips = 0;
  const standing = new Set<PageWindow>(); // windows whose page has loaded and can show a strip

  const iconAddress = readFile(icon).then(
    (png) => `data:image/png;base64,${png.toString('base64')}`,
    () => 'data:,', // without the icon, the box is still shown
  );
  const frame = async (of: string | undefined, rtl = false): Promise<PageFrame> => ({
    title: of || title,
    icon: await iconAddress,
    rtl,
    look: options.look,
  });

  /** Opens a small page whose buttons react to keys, but not to the keystrokes of a barcode scanner. */
  async function openPage(kind: keyof typeof SIZES_PX, html: string, over: PageLink | null, buttons = NO_BUTTONS) {
    const page = await openSmall({ kind, html, over, ...SIZES_PX[kind] });
    await page.fit();
    await page.run(`(${smallPage})(${JSON.stringify(buttons)}, ${fateOfKey})`);
    return page;
  }

  windows.onLink((window, { page }) => {
    window.on('loaded', () => standing.add(window));
    window.on('crashed', () => standing.delete(window));
    window.on('hung', () => standing.delete(window));
    page
      .send('Page.addScriptToEvaluateOnNewDocument', { source: `(${shield})()`, worldName: SHIELD_WORLD })
      .catch((error: unknown) => log('shield.missing', { error: String(error) }));
  });

  async function setShield({ page }: PageLink, on: boolean): Promise<void> {
    const world = { frameId: page.targetId, worldName: SHIELD_WORLD };
    const { executionContextId: contextId } = await page.send('Page.createIsolatedWorld', world);
    await page.send('Runtime.evaluate', { expression: `setShield(${on})`, contextId });
  }

  /** While the box is open, the parent takes no input, and a click on it brings the box back to the front. */
  async function inFrontOf<T>(parent: PageWindow | null, ask: (open: OpenBox) => Promise<T>): Promise<T> {
    const link = parent && windows.linkOf(parent);
    if (!link) return ask((kind, html, buttons) => openPage(kind, html, null, buttons));
    const ignoreInput = (ignore: boolean) => link.page.send('Input.setIgnoreInputEvents', { ignore }).catch(() => {}); // closed
    let box: SmallWindow | null = null; // null when no box is open
    const off = link.on('focus', (focus) => {
      if (focus) box?.raise().catch(() => {}); // the box was answered just now
    });
    let parentGone = false;
    link.page.gone.then(() => {
      parentGone = true;
      box?.close();
    });
    // The browser's own input block works even when the page hangs, but it also hides from us that the user clicks there. So it
    // is only used until the page's own shield is up.
    await ignoreInput(true);
    const shielded = setShield(link, true);
    shielded.catch(() => {}); // the page has crashed; its input stays ignored
    try {
      return await ask(async (kind, html, buttons) => {
        box = await openPage(kind, html, link, buttons);
        if (parentGone) await box.close(); // the parent was closed while the box was opening
        shielded.then(() => ignoreInput(false)).catch(() => {});
        return box;
      });
    } finally {
      off();
      box = null;
      shielded.then(() => setShield(link, false)).catch(() => {}); // the parent is closed
      await ignoreInput(false);
      link.page.send('Page.bringToFront').catch(() => {}); // the parent is closed
    }
  }

  /** Fails when the box could not be shown. */
  function afterLastBox<T>(ask: () => Promise<T>): Promise<T> {
    const box = lastBox.then(ask);
    lastBox = box.catch((error: unknown) => log('box.notShown', { error: String(error) }));
    return box;
  }

  async function askInWindow(parent: PageWindow | null, o: BoxOptions): Promise<number> {
    const html = boxPage(await frame(o.title, o.rtl), o);
    const buttons = { defaultId: o.defaultId ?? 0, cancelId: cancelIdOf(o) };
    return inFrontOf(parent, async (open) => {
      const page = await open('box', html, buttons);
      const answer = await page.run('nextPress()').catch(() => buttons.cancelId); // closed by its title bar, or with its parent
      await page.close();
      return Number(answer);
    });
  }

  /** The system's message box has none of our buttons, so the answer is always the one for closing the box. */
  async function tellBySystem(o: BoxOptions): Promise<number> {
    await native?.tell(o.title || title, [o.message, o.detail].filter(Boolean).join('\n\n'));
    return cancelIdOf(o);
  }

  const askSavePath = createSaveBox({ frame, run, native, ownOnly: ownSaveBox, log });

  return Object.freeze<Dialogs>({
    box: async (parent, o) => {
      const first = parent === null ? windows.all().find((w) => standing.has(w)) : undefined;
      if (!first) return afterLastBox(() => askInWindow(parent, o)).catch(() => tellBySystem(o));
      strips += 1;
      return notices.strip(first, `box-${strips}`, { ...o, title: o.title || title });
    },
    save: (parent, o) => {
      const buttons = { defaultId: 1, cancelId: 0 };
      return afterLastBox(() => inFrontOf(parent, (open) => askSavePath(o, (html) => open('save', html, buttons))));
    },
    progress: (text) => {
      const opening = frame(undefined).then((own) => openPage('progress', progressPage(own, text), null));
      opening.catch((error: unknown) => log('progress.notShown', { error: String(error) }));
      return {
        say: (next) => {
          const write = `document.querySelector('.message').textContent = ${JSON.stringify(next)}`;
          opening.then((page) => page.run(write)).catch(() => {}); // closed by the user, or never shown
        },
        end: () => {
          opening.then((page) => page.close()).catch(() => {}); // never shown
        },
      };
    },
  });
}
