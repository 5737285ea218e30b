// Builds the request for a question about the sales: typed text, a prepared question, or a follow-up question that was offered.

import { text } from '../../../../rules/values.ts';
import { isNetworkError } from '../../../base/api/apiError.ts';

export interface Intent {
  readonly intent: string;
  readonly period?: string | null;
  readonly param?: string | null;
}

export type AskInput =
  | { readonly type: 'text'; readonly text: string; readonly voiceLang?: string | null }
  | { readonly type: 'question'; readonly questionId: string }
  | { readonly type: 'chip'; readonly chip: Intent }
  | { readonly type: 'choice'; readonly choice: Intent; readonly replyLang?: string | null };

export interface AssistantRequest {
  readonly locale: string;
  readonly text?: string;
  readonly detectedLang?: string;
  readonly questionId?: string;
  readonly intent?: string;
  readonly period?: string;
  readonly param?: string;
}

export interface SentRequest extends AssistantRequest {
  readonly channel: 'web';
  readonly voice?: true;
  /** True for the greeting, which the panel requests by itself. */
  readonly auto?: true;
}

export interface AskOptions {
  readonly locale: string;
  /** The period of the last answer, so that "and by card?" asks about the same days. */
  readonly lastPeriod?: string | null;
}

export const ASSISTANT_TEXT_MAX = 200;

const HALF_A_CHARACTER = /[\ud800-\udbff]$/;

export const clampQuestion = (question: string | null | undefined): string =>
  (question ?? '').trim().slice(0, ASSISTANT_TEXT_MAX).replace(HALF_A_CHARACTER, '').trim();

const localeOf = (lang: string | null | undefined) => text(lang)?.toLowerCase() ?? 'en';

/** The fields that contain text; blank ones are left out. */
function said<Name extends keyof AssistantRequest>(
  fields: Readonly<Partial<Record<Name, unknown>>>,
): Partial<Record<Name, string>> {
  const told: Partial<Record<Name, string>> = {};
  for (const name of Object.keys(fields) as Name[]) {
    const value = text(fields[name]);
    if (value !== null) told[name] = value;
  }
  return told;
}

/** Null: there is nothing to send. */
export function buildAssistantRequest(input: AskInput, { locale: lang, lastPeriod }: AskOptions): AssistantRequest | null {
  const locale = localeOf(lang);
  switch (input.type) {
    case 'text': {
      const question = clampQuestion(input.text);
      return question ? { locale, text: question, ...said({ detectedLang: input.voiceLang }) } : null;
    }
    case 'question':
      return text(input.questionId) === null ? null : { locale, ...said({ questionId: input.questionId }) };
    case 'chip': {
      const { intent, period } = input.chip;
      return text(intent) === null ? null : { locale, ...said({ intent, period: text(period) ?? lastPeriod }) };
    }
    case 'choice': {
      const { intent, period, param } = input.choice;
      return text(intent) === null
        ? null
        : { locale: localeOf(text(input.replyLang) ?? lang), ...said({ intent, period, param }) };
    }
  }
}

export const withChannel = (request: AssistantRequest | null, { voice = false, auto = false } = {}): SentRequest | null =>
  request && { ...request, channel: 'web', ...(voice && { voice }), ...(auto && { auto }) };

/** True when the question failed for lack of internet, and not because the server would not answer it. */
export const isOfflineError = (error: unknown, isOnline = true): boolean => !isOnline || isNetworkError(error);
