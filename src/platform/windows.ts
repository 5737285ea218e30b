// All windows of the program: which there are, which has the focus, and that they come back together when the browser
// has died.

import type { PageLink } from './pageLink.ts';
import { createPageWindow, type OwnWindow, type PageWindowDeps } from './pageWindow.ts';
import type { Off, PageWindow, Windows } from './types.ts';

export interface OwnWindows extends Windows {
  /** For other parts of the platform layer: called for each page that is about to run in a window. */
  onLink(fn: (window: PageWindow, link: PageLink) => void): Off;
  /** null when the window is closed or its browser is being replaced. */
  linkOf(window: PageWindow): PageLink | null;
  /** No browser will be started any more: reports every window as closed. */
  abandon(): void;
  /** The same when the program ends, without reporting it. */
  end(): void;
}

export function createWindows(deps: Omit<PageWindowDeps, 'linked' | 'focused'>): OwnWindows {
  const windows = new Map<PageWindow, OwnWindow>(); // in the order in which they were opened
  const linkListeners = new Set<(window: PageWindow, link: PageLink) => void>();
  const allClosedListeners = new Set<() => void>();
  let focused: PageWindow | null = null;

  const pageWindowDeps: PageWindowDeps = {
    ...deps,
    linked: (window, link) => {
      for (const fn of linkListeners) fn(window, link);
    },
    focused: (window, focus) => {
      if (focus) focused = window;
      else if (focused === window) focused = null;
    },
  };

  deps.browser.onReplaced(() => {
    for (const own of windows.values()) own.reopen();
  });

  const add = <T>(set: Set<T>, fn: T): Off => {
    set.add(fn);
    return () => {
      set.delete(fn);
    };
  };

  const abandon = () => {
    for (const own of [...windows.values()]) own.abandon();
  };

  return Object.freeze<OwnWindows>({
    open: async (o) => {
      const own = createPageWindow(pageWindowDeps, o);
      windows.set(own.window, own);
      own.window.on('closed', () => {
        if (windows.delete(own.window) && windows.size === 0) for (const fn of allClosedListeners) fn();
      });
      try {
        await own.open();
      } catch (error) {
        windows.delete(own.window); // it was never shown; the caller gets the error
        await own.window.close().catch(() => {});
        throw error;
      }
      return own.window;
    },
    all: () => [...windows.keys()],
    focused: () => focused,
    onAllClosed: (fn) => add(allClosedListeners, fn),
    onLink: (fn) => add(linkListeners, fn),
    linkOf: (window) => windows.get(window)?.link() ?? null,
    abandon,
    end: () => {
      allClosedListeners.clear();
      abandon();
    },
  });
}
