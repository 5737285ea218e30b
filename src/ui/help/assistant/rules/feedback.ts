// The buttons for "Was this helpful?" below each answer. Pressing the same button twice sends one vote; a changed vote is sent again.

export type Vote = 'up' | 'down';

export interface FeedbackState {
  readonly vote: Vote | null;
  readonly state: 'none' | 'saving' | 'saved' | 'failed';
}

export function nextFeedback({ vote, state }: FeedbackState, next: Vote): FeedbackState & { readonly send: boolean } {
  const isSent = next === vote && (state === 'saved' || state === 'saving');
  return { vote: next, state: isSent ? state : 'saving', send: !isSent };
}
