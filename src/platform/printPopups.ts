// A page prints by opening an empty window, writing into it and calling its `print`. Instead of a window it gets an off-screen
// frame; this gives the program control of that frame.
//
// Takes: the program's windows, and its rule for print pop-ups.

import type { Rules } from './types.ts';
import type { OwnWindows } from './windows.ts';

export interface PrintPopupsDeps {
  readonly windows: Pick<OwnWindows, 'onLink'>;
  readonly rules: Pick<Rules, 'popup'>;
}

export function servePrintPopups({ windows, rules }: PrintPopupsDeps): void {
  windows.onLink((_, link) => {
    link.onWord((word) => {
      if (word.kind !== 'popup') return;
      const { name } = word;
      rules.popup({
        run: (script, ms) => link.runInFrame(name, script, ms),
        dialog: () => link.use('printFrame', name),
        destroy: () => {
          link.use('removeFrame', name).catch(() => {}); // the page is gone, and the frame with it
        },
      });
    });
  });
}
