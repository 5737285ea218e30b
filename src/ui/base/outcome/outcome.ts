import type { TextKey } from '../../locales/english/dictionary.ts';
import { ApiError } from '../api/apiError.ts';
import type { Said } from '../said.ts';

/** The result of the last change; `text` holds the server's own reason when it gave one. */
export interface Outcome {
  readonly isSaved: boolean;
  readonly text: Said;
}

export const SAVED: Outcome = Object.freeze({ isSaved: true, text: 'settingsScreens.saved' });

export const failedWith = (error: unknown, usual: TextKey): Outcome => ({
  isSaved: false,
  text: error instanceof ApiError && error.message !== '' ? { words: error.message } : usual,
});
