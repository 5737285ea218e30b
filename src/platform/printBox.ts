// Lets the user choose the printer: shows the document in a window of its own with the browser's print box over it. The browser
// doesn't report which printer was chosen, or whether the user cancelled.
//
// Takes: a function that opens our small windows.

import type { OpenSmallWindow } from './smallWindow.ts';
import type { PlatformOptions, Printing } from './types.ts';

export interface PrintBoxDeps {
  readonly openSmall: OpenSmallWindow;
  readonly options: Pick<PlatformOptions, 'log'>;
  /** Without a screen the browser has no print box, and would never say that it was closed. */
  readonly headless: boolean;
}

const SIZE_PX = { width: 960, height: 740 }; // the print box can't be larger than its window

export function createPrintBox({ openSmall, options, headless }: PrintBoxDeps): Printing['dialog'] {
  return async (html) => {
    if (headless) {
      options.log('printBox.skipped');
      return false;
    }
    try {
      const window = await openSmall({ kind: 'print', html, over: null, ...SIZE_PX });
      try {
        await window.run(`document.fonts.ready.then(() => new Promise((done) => {
          addEventListener('afterprint', () => done(), { once: true });
          print();
        }))`);
        return true;
      } finally {
        await window.close();
      }
    } catch (error) {
      options.log('printBox.failed', { error: String(error) }); // or the user closed the window
      return false;
    }
  };
}
