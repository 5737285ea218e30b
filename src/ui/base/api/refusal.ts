// A server that refuses a form says so field by field. A screen shows all of it at once and marks the fields that are meant.

import { isAnswerLost } from '../../../contracts/requests.ts';
import { idParam, isRecord, type JsonRecord, recordsOf, text, trimmedTextOf } from '../../../rules/values.ts';
import { ApiError } from './apiError.ts';

export interface Refusal {
  /** A field's reasons on a line of their own, else the whole reason; empty when nobody said why. */
  readonly words: string;
  /** The server's names of the fields. */
  readonly fields: readonly string[];
}

/** A refund is also refused in plain texts, which mean no field. */
function reasonsOf(entry: unknown): string {
  if (!isRecord(entry)) return String(entry ?? '');
  return Array.isArray(entry.errors) ? entry.errors.join(', ') : '';
}

export function refusalOf(error: unknown): Refusal {
  const refused: readonly unknown[] = error instanceof ApiError && Array.isArray(error.errorList) ? error.errorList : [];
  const lines = refused.map(reasonsOf).filter((line) => line !== '');
  return {
    words: lines.join('\n') || (error instanceof ApiError ? error.message : ''),
    fields: recordsOf(refused).flatMap(({ field }) => text(field) ?? []),
  };
}

/** For a form that tells each reason under the field that is meant. */
export function fieldReasonsOf(error: unknown): ReadonlyMap<string, string> {
  const refused = error instanceof ApiError ? recordsOf(error.errorList) : [];
  return new Map(refused.map(({ field, errors }) => [trimmedTextOf(field), Array.isArray(errors) ? errors.join(', ') : '']));
}

const REPEATED = /uuid already exist/i;

/** It was saved before, and only the answer got lost. */
export const isThereAlready = (error: unknown): boolean => error instanceof ApiError && REPEATED.test(error.message);

/** It may have been done: a list that shows it must be read again. */
export const isUnanswered = (error: unknown): boolean => error instanceof ApiError && isAnswerLost(error);

/** The id of what was made; null when the answer names none. */
export const idMade = ({ details }: JsonRecord): number | null => (isRecord(details) ? idParam(details.id) : null);

/** The id of what an earlier try has made after all; null when this one has made it. */
export const idMadeBefore = (reply: JsonRecord): number | null => (reply.alreadySaved === true ? idMade(reply) : null);
