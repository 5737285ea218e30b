// What a desk has to say: a text of ours, or the words of whoever refused.

import type { TextKey } from '../../../locales/english/dictionary.ts';
import type { TextValues } from '../../../locales/fillText.ts';

export interface Told {
  readonly key: TextKey;
  readonly values?: TextValues;
}

export type Reason = Told | string;

export interface FormProblem extends Told {
  /** As the server calls it. */
  readonly field: string;
}
