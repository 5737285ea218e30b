// Questions to the user. The browser shows none for us, and a box of another process would open behind the till; so a box is
// a small window in front of its parent, which takes no keys and clicks meanwhile. What needs no answer now becomes a strip:
// it takes nothing away from whoever is selling.
//
// Takes: the program's windows, our own small ones, the strips, and what the Save box needs.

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
  /** Tests fill in a page of ours, but no box of the system. */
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
  let lastBox: Promise<unknown> = Promise.resolve(); // one box at a time
  let strips = 0;
  const standing = new Set<PageWindow>(); // those whose page can show a strip

  const iconAddress = readFile(icon).then(
    (png) => `data:image/png;base64,${png.toString('base64')}`,
    () => 'data:,', // a box without its icon is still a box
  );
  const frame = async (of: string | undefined, rtl = false): Promise<PageFrame> => ({
    title: of || title,
    icon: await iconAddress,
    rtl,
    look: options.look,
  });

  /** Its buttons can be pressed, but not by a scanner. */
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

  /** The parent stands still behind its box, and a click on it brings the box back to the front. */
  async function inFrontOf<T>(parent: PageWindow | null, ask: (open: OpenBox) => Promise<T>): Promise<T> {
    const link = parent && windows.linkOf(parent);
    if (!link) return ask((kind, html, buttons) => openPage(kind, html, null, buttons));
    const ignoreInput = (ignore: boolean) => link.page.send('Input.setIgnoreInputEvents', { ignore }).catch(() => {}); // gone
    let box: SmallWindow | null = null; // while it is open
    const off = link.on('focus', (focus) => {
      if (focus) box?.raise().catch(() => {}); // answered just now
    });
    let parentGone = false;
    link.page.gone.then(() => {
      parentGone = true;
      box?.close();
    });
    // The browser's own way holds even for a page that is stuck; but it also hides that the user clicks there.
    await ignoreInput(true);
    const shielded = setShield(link, true);
    shielded.catch(() => {}); // the page is dead; its input stays ignored
    try {
      return await ask(async (kind, html, buttons) => {
        box = await openPage(kind, html, link, buttons);
        if (parentGone) await box.close(); // while the box was on its way
        shielded.then(() => ignoreInput(false)).catch(() => {});
        return box;
      });
    } finally {
      off();
      box = null;
      shielded.then(() => setShield(link, false)).catch(() => {}); // gone
      await ignoreInput(false);
      link.page.send('Page.bringToFront').catch(() => {}); // gone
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
      const answer = await page.run('nextPress()').catch(() => buttons.cancelId); // closed by its frame, or with its parent
      await page.close();
      return Number(answer);
    });
  }

  /** The system's own box has no buttons of ours: nobody answers the question, which is what closing it means too. */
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
