import type { TextKey } from '../../../locales/english/dictionary.ts';
import type { TextValues } from '../../../locales/fillText.ts';

/** A text, with what is filled in. */
export interface Told {
  readonly key: TextKey;
  readonly values?: TextValues;
}

export interface FormProblem extends Told {
  /** As the server calls it. */
  readonly field: string;
}
