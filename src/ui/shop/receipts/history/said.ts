import type { SendProblem } from '../send/sending.ts';

/** A text of the screens, or the words of whoever refused. */
export type Said = SendProblem;

/** What a toast tells. */
export interface Done {
  readonly type: 'success' | 'error';
  readonly message: Said;
}
