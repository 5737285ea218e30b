// Reads an answer of the assistant into the form that the panel shows. The server names the kind of the answer; two further kinds are
// created here when it could not be asked.

import { type JsonRecord, recordsOf, text, textOf } from '../../../../rules/values.ts';
import type { TextKey } from '../../../locales/english/dictionary.ts';

export const AnswerKind = Object.freeze({
  ANSWER: 'answer',
  NOT_AVAILABLE: 'notAvailable',
  NOT_UNDERSTOOD: 'notUnderstood',
  NO_PERMISSION: 'noPermission',
  HIDDEN: 'hidden',
  OWN_BILLS_ONLY: 'ownBillsOnly',
  DID_YOU_MEAN: 'didYouMean',
  ASK_WHICH: 'askWhich',
  RATE_LIMITED: 'rateLimited',
  TOO_LONG: 'tooLong',
  OTHER_LANGUAGE: 'otherLanguage',
  ERROR: 'error',
  OFFLINE: 'offline',
  CLIENT_ERROR: 'clientError',
});
export type AnswerKind = (typeof AnswerKind)[keyof typeof AnswerKind];

/** A follow-up question that can be pressed. */
export interface Offer {
  readonly label: string;
  readonly intent: string;
  readonly period: string | null;
  readonly param: string | null;
}

const LOCAL_TEXTS: Readonly<Record<string, TextKey>> = Object.freeze({
  [AnswerKind.OFFLINE]: 'assistant.offline',
  [AnswerKind.CLIENT_ERROR]: 'assistant.networkError',
});
const LOCKED: readonly string[] = [AnswerKind.HIDDEN, AnswerKind.NO_PERMISSION, AnswerKind.OWN_BILLS_ONLY];
const MISSED: readonly string[] = [AnswerKind.NOT_UNDERSTOOD, AnswerKind.OTHER_LANGUAGE];
const WITH_CHIPS: readonly string[] = [...LOCKED, ...MISSED, AnswerKind.NOT_AVAILABLE, AnswerKind.ERROR];
const WITH_CHOICES: readonly string[] = [AnswerKind.DID_YOU_MEAN, AnswerKind.ASK_WHICH];

export const offersIn = (list: unknown): readonly Offer[] =>
  recordsOf(list).flatMap((offer) => {
    const [label, intent] = [text(offer.label), text(offer.intent)];
    return label === null || intent === null ? [] : { label, intent, period: text(offer.period), param: text(offer.param) };
  });

export type AnswerView = ReturnType<typeof buildAssistantAnswer>;
export function buildAssistantAnswer(told: JsonRecord) {
  const kind = text(told.kind) ?? AnswerKind.ERROR;
  const isAnswer = kind === AnswerKind.ANSWER;
  const hasChoices = WITH_CHOICES.includes(kind);
  const textKey = Object.hasOwn(LOCAL_TEXTS, kind) ? (LOCAL_TEXTS[kind] ?? null) : null;
  const words = (name: string) => (isAnswer ? textOf(told[name]) : '');
  const speakText = isAnswer ? (text(told.speakText) ?? text(told.displayText) ?? '') : '';
  const layout: 'answer' | 'choices' | 'message' = isAnswer ? 'answer' : hasChoices ? 'choices' : 'message';
  return {
    /** The kind as the server names it; a kind that this version doesn't know is shown as a message. */
    kind,
    layout,
    text: textKey ? '' : (text(told.displayText) ?? text(told.title) ?? ''),
    /** The key of a text that replaces `text` when the server sent none. */
    textKey,
    title: words('title'),
    /** The headline figure. */
    big: words('big'),
    sub: words('sub'),
    note: words('note'),
    rows: isAnswer
      ? recordsOf(told.rows)
          .map(({ label, value }) => ({ label: textOf(label), value: textOf(value) }))
          .filter(({ label, value }) => label !== '' || value !== '')
      : [],
    choices: hasChoices ? offersIn(told.choices) : [],
    chips: WITH_CHIPS.includes(kind) ? offersIn(told.chips) : [],
    lock: LOCKED.includes(kind),
    ownBillsTag: isAnswer && told.ownBillsOnly === true,
    speakText,
    canSpeak: speakText !== '',
    /** True when the question was not understood. */
    isMiss: MISSED.includes(kind),
    period: isAnswer ? text(told.period) : null,
    /** The language of the answer; null when the server didn't say. */
    lang: text(told.lang),
    /** Null when the user isn't asked whether the answer has helped. */
    answerId: isAnswer ? text(told.answerId) : null,
  };
}
