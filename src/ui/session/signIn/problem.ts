// Why a sign-in has failed, as a text of the form's own or the server's reason.

import { ApiError } from '../../base/api/apiError.ts';
import { refusalOf } from '../../base/api/refusal.ts';
import type { WrongAnswer } from '../../base/phone/validatePhone.ts';
import type { Said } from '../../base/said.ts';

export interface Problem {
  readonly says: Said;
  /** The fields to mark. */
  readonly fields: readonly string[];
}

export const wrong = (field: string, key: WrongAnswer['key'], values?: WrongAnswer['values']): Problem => ({
  says: { key, ...(values && { values }) },
  fields: field === '' ? [] : [field],
});

const ACCOUNT_REMOVED = '1016';

export const isAccountRemoved = (error: unknown): boolean => error instanceof ApiError && error.code === ACCOUNT_REMOVED;

export function problemOf(error: unknown): Problem {
  if (!(error instanceof ApiError)) return wrong('', 'auth.somethingWrongRetry');
  const { words, fields } = isAccountRemoved(error) ? { words: error.message, fields: [] } : refusalOf(error);
  if (words !== '') return { says: { words }, fields };
  return { says: fields.length > 0 ? 'auth.somethingWrong' : 'auth.somethingWrongRetry', fields };
}
