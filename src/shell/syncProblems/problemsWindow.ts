// The window that shows what could not be uploaded. There is only one: opening it again brings it to the front.

import type { PageWindow, WindowOptions, Windows } from '../../platform/index.ts';
import { resolveAppPath } from '../appPath.ts';

/** What this page has in common with the app window's: the same script, and so the same bridge. */
export type PageSettings = Pick<WindowOptions, 'pageScript' | 'opening'>;

export interface ProblemsWindowDeps {
  readonly windows: Pick<Windows, 'open'>;
  readonly page: PageSettings;
}

export interface ProblemsWindow {
  open(): Promise<void>;
  /** The open window, which also gets the sync status; null when there is none. */
  current(): PageWindow | null;
}

export const PAGE_PREFIX = 'app://zelmar/sync-problems/';
export const PAGE_URL = `${PAGE_PREFIX}index.html`;

const BARE_ADDRESS = /^app:\/\/zelmar\/sync-problems(?:\?|$)/i;

/** The file in the page's own folder; null for an address of the other pages. */
export function resolvePagePath(address: unknown, folder: string): string | null {
  if (typeof address !== 'string') return null;
  if (BARE_ADDRESS.test(address)) return resolveAppPath('app://zelmar/', folder);
  if (!address.toLowerCase().startsWith(PAGE_PREFIX)) return null;
  return resolveAppPath(`app://zelmar/${address.slice(PAGE_PREFIX.length)}`, folder);
}

export function windowOptions(page: PageSettings): WindowOptions {
  return { ...page, url: PAGE_URL, title: 'Sync problems', width: 1100, height: 720, minWidth: 900, minHeight: 600 };
}

export function createProblemsWindow({ windows, page }: ProblemsWindowDeps): ProblemsWindow {
  let opening: Promise<PageWindow> | null = null;
  let problemsWin: PageWindow | null = null;

  async function make(): Promise<PageWindow> {
    const window = await windows.open(windowOptions(page));
    problemsWin = window;
    window.on('closed', () => {
      problemsWin = null;
    });
    return window;
  }

  return Object.freeze({
    async open() {
      if (problemsWin && !problemsWin.gone) return problemsWin.show();
      opening ??= make().finally(() => {
        opening = null;
      });
      await opening;
    },
    current: () => (problemsWin?.gone ? null : problemsWin),
  } satisfies ProblemsWindow);
}
