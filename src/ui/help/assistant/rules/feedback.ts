// "Was this helpful?", asked below each answer. One vote is sent once, a changed mind again.

export type Vote = 'up' | 'down';

export interface FeedbackState {
  readonly vote: Vote | null;
  readonly state: 'none' | 'saving' | 'saved' | 'failed';
}

export function nextFeedback({ vote, state }: FeedbackState, next: Vote): FeedbackState & { readonly send: boolean } {
  const isSent = next === vote && (state === 'saved' || state === 'saving');
  return { vote: next, state: isSent ? state : 'saving', send: !isSent };
}
