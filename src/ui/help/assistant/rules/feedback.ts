// "Was this helpful?", asked below each answer. One vote is sent once, a changed mind again.

import { type JsonRecord, text } from '../../../../rules/values.ts';
import { AnswerKind } from './answerView.ts';

export type Vote = 'up' | 'down';

export interface FeedbackState {
  readonly vote: Vote | null;
  readonly state: 'none' | 'saving' | 'saved' | 'failed';
}

export interface Feedback {
  readonly answerId: string;
  readonly helpful: boolean;
}

export const canGiveFeedback = ({ kind, answerId }: Readonly<JsonRecord>): boolean =>
  kind === AnswerKind.ANSWER && text(answerId) !== null;

export function buildFeedback(answerId: unknown, vote: Vote | null): Feedback | null {
  const id = text(answerId);
  return id === null || vote === null ? null : { answerId: id, helpful: vote === 'up' };
}

export function nextFeedback({ vote, state }: FeedbackState, next: Vote): FeedbackState & { readonly send: boolean } {
  const isSent = next === vote && (state === 'saved' || state === 'saving');
  return { vote: next, state: isSent ? state : 'saving', send: !isSent };
}
