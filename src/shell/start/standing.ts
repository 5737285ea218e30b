// The parts of the main process that exist so far. The desktop layer needs the rules for pages before it opens, but the rules use
// windows, boxes and the data worker only later; so each part looks here for another one at the moment when it needs it.

import type { PageWindow, Platform } from '../../platform/index.ts';
import { type AppDialogs, withAppTitle } from '../appDialogs.ts';
import type { AppMenu } from '../appMenu.ts';
import type { MainPrinting } from '../mainPrinting.ts';
import type { Updater } from '../updates/updater.ts';
import type { WorkerLink } from '../worker/workerLink.ts';

export interface Standing {
  platform: Platform | null;
  /** Null until the first worker has opened the shop's data. */
  link: WorkerLink | null;
  printing: MainPrinting | null;
  updater: Updater | null;
  appWindow: PageWindow | null;
  menu: AppMenu | null;
  /** No browser keeps running on this computer, so the program ends. */
  isScreenLost: boolean;
  /** Print pop-ups whose receipt would be lost if their window closed now. */
  readonly popups: Set<Promise<unknown>>;
}

export const nothingStands = (): Standing => ({
  platform: null,
  link: null,
  printing: null,
  updater: null,
  appWindow: null,
  menu: null,
  isScreenLost: false,
  popups: new Set(),
});

export function layerOf({ platform }: Standing): Platform {
  if (!platform) throw new Error('The desktop layer is not open yet.');
  return platform;
}

export function dialogsOf(standing: Standing): AppDialogs & Pick<Platform['dialogs'], 'progress'> {
  const system = () => layerOf(standing).dialogs;
  return {
    ...withAppTitle({
      box: async (parent, options) => system().box(parent, options),
      save: async (parent, options) => system().save(parent, options),
    }),
    progress: (text) => system().progress(text),
  };
}
