// Reads the refusal of a form, which names each refused field. A screen shows all reasons at once and marks these fields.

import { isAnswerLost } from '../../../contracts/requests.ts';
import { idParam, isRecord, type JsonRecord, recordsOf, text, trimmedTextOf } from '../../../rules/values.ts';
import { ApiError } from './apiError.ts';

export interface Refusal {
  /** One line for each field's reasons, or else the general reason; empty when the server gave none. */
  readonly words: string;
  /** The refused fields, by the server's names. */
  readonly fields: readonly string[];
}

/** Refunds may also be refused with plain texts that belong to no field. */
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

/** The reasons by field, for a form that shows each one under its field. */
export function fieldReasonsOf(error: unknown): ReadonlyMap<string, string> {
  const refused = error instanceof ApiError ? recordsOf(error.errorList) : [];
  return new Map(refused.map(({ field, errors }) => [trimmedTextOf(field), Array.isArray(errors) ? errors.join(', ') : '']));
}

const REPEATED = /uuid already exist/i;

/** True when an earlier try has saved the record and only its answer got lost. */
export const isThereAlready = (error: unknown): boolean => error instanceof ApiError && REPEATED.test(error.message);

/** True when the request may have been carried out: a list that shows the record must be loaded again. */
export const isUnanswered = (error: unknown): boolean => error instanceof ApiError && isAnswerLost(error);

/** The id of what was made; null when the answer names none. */
export const idMade = ({ details }: JsonRecord): number | null => (isRecord(details) ? idParam(details.id) : null);

/** The id of a record that an earlier try has created after all; null when this request has created it. */
export const idMadeBefore = (reply: JsonRecord): number | null => (reply.alreadySaved === true ? idMade(reply) : null);
