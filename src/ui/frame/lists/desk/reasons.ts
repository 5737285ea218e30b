import type { TextKey } from '../../../locales/english/dictionary.ts';
import type { TextValues } from '../../../locales/fillText.ts';

/** A text with the values to fill in. */
export interface Told {
  readonly key: TextKey;
  readonly values?: TextValues;
}

export interface FormProblem extends Told {
  /** The server's name for the field. */
  readonly field: string;
}
