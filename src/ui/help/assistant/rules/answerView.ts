// An answer of the assistant as the panel shows it. The server says what kind it is; two kinds are made here, when it could not be asked.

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

/** What can be pressed to ask on: it has a name and leads somewhere. */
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
    /** As the server names it; one that is new to this version is shown as a message. */
    kind,
    layout,
    text: textKey ? '' : (text(told.displayText) ?? text(told.title) ?? ''),
    /** Instead of `text`, for what the server could not say. */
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
    /** The question was not understood. */
    isMiss: MISSED.includes(kind),
    period: isAnswer ? text(told.period) : null,
    /** In which it is written; null when the server didn't say. */
    lang: text(told.lang),
    /** Null where nobody is asked whether it helped. */
    answerId: isAnswer ? text(told.answerId) : null,
  };
}
