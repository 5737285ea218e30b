import type { TextKey } from '../../../locales/english/dictionary.ts';
import type { SendProblem } from '../send/sending.ts';

/** A text of the screens, or the words of whoever refused. */
export type Said = SendProblem;

/** What a toast tells. */
export interface Done {
  readonly type: 'success' | 'error';
  readonly message: Said;
}

export function saidBy(error: unknown, otherwise: TextKey): Said {
  const words = error instanceof Error ? error.message : '';
  return words === '' ? otherwise : { words };
}
