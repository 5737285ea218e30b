import type { TextKey } from '../../locales/english/dictionary.ts';
import { ApiError } from '../api/apiError.ts';
import type { Said } from '../said.ts';

/** Of the last change; the server's own words when it refused with some. */
export interface Outcome {
  readonly isSaved: boolean;
  readonly text: Said;
}

export const SAVED: Outcome = Object.freeze({ isSaved: true, text: 'settingsScreens.saved' });

export const failedWith = (error: unknown, usual: TextKey): Outcome => ({
  isSaved: false,
  text: error instanceof ApiError && error.message !== '' ? { words: error.message } : usual,
});
