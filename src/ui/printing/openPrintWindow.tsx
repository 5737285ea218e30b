// Prints documents other than receipts, such as vouchers and statements, from a window of their own. The program shows the system's print
// dialog for them, since they may belong on another printer.

import type { ReactNode } from 'react';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import type { Timers } from '../../contracts/clock.ts';

export interface PrintedPage {
  /** Never just "Receipt", because the program sends windows with that title to the receipt printer. */
  readonly title: string;
  readonly css: string;
  readonly lang: string;
  readonly dir: 'ltr' | 'rtl';
  /** Rendered outside of the page, so that React contexts are not available in it. */
  readonly body: ReactNode;
}

export interface PrintWindow {
  /** True when the user has closed the window. */
  isClosed(): boolean;
  print(page: PrintedPage): void;
}

const DRAWN_MS = 350;

/** Has to be called during the user's click; null when the browser refuses it. `onShown` is called when the print dialog has opened. */
export function openPrintWindow(width: number, height: number, timers: Timers, onShown: () => void): PrintWindow | null {
  const opened = window.open('', '_blank', `width=${width},height=${height}`);
  if (!opened) return null;
  return Object.freeze<PrintWindow>({
    isClosed: () => opened.closed,
    print({ title, css, lang, dir, body }) {
      const { document } = opened;
      document.write('<!DOCTYPE html><html><head><style></style></head><body><div></div></body></html>');
      document.close();
      document.title = title;
      Object.assign(document.documentElement, { lang, dir });
      const [style, root] = [document.querySelector('style'), document.querySelector('div')];
      if (!style || !root) return;
      style.textContent = css;
      flushSync(() => createRoot(root).render(body));
      timers.setTimeout(() => {
        opened.focus();
        opened.print();
      }, DRAWN_MS);
      timers.setTimeout(onShown, 2 * DRAWN_MS);
    },
  });
}
