// Every question and message of the main process goes through here, so that each carries the program's name.

import type { BoxOptions, Dialogs, PageWindow } from '../platform/index.ts';

export interface AppDialogs extends Pick<Dialogs, 'box' | 'save'> {
  /** One text and one button. */
  error(parent: PageWindow | null, text: string): Promise<void>;
}

export const APP_DIALOG_TITLE = 'Zelmar POS';

export function withAppTitle(dialogs: Pick<Dialogs, 'box' | 'save'>, title: string = APP_DIALOG_TITLE): AppDialogs {
  const box = (parent: PageWindow | null, options: BoxOptions) =>
    dialogs.box(parent, { ...options, title: options.title || title });
  return Object.freeze<AppDialogs>({
    box,
    save: dialogs.save,
    async error(parent, text) {
      await box(parent, { type: 'error', message: text, buttons: ['OK'] });
    },
  });
}
