// A document that is no receipt, such as a voucher or a statement, is drawn in a window of its own and printed from there. The program
// shows the system's print box for it, since it may belong on another printer.

import type { ReactNode } from 'react';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import type { Timers } from '../../contracts/clock.ts';

export interface PrintedPage {
  /** Never "Receipt" alone: that would go to the receipt printer. */
  readonly title: string;
  readonly css: string;
  readonly lang: string;
  readonly dir: 'ltr' | 'rtl';
  /** Stands outside of the page: no context of it reaches in here. */
  readonly body: ReactNode;
}

export interface PrintWindow {
  /** By the user, meanwhile. */
  isClosed(): boolean;
  print(page: PrintedPage): void;
}

const DRAWN_MS = 350;

/** To be called while the user's press still counts; null when the window is refused. `onShown`: its print box has come. */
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
