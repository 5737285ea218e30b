// Why a sign-in came to nothing, as the form says it: in words of its own, or in those of whoever refused.

import { recordsOf } from '../../../rules/values.ts';
import { ApiError } from '../../base/api/apiError.ts';
import type { WrongAnswer } from '../../base/phone/validatePhone.ts';

export interface Problem {
  readonly says: WrongAnswer | string;
  /** Those that are marked. */
  readonly fields: readonly string[];
}

export const wrong = (field: string, key: WrongAnswer['key'], params?: WrongAnswer['params']): Problem => ({
  says: { key, ...(params && { params }) },
  fields: field === '' ? [] : [field],
});

const ACCOUNT_REMOVED = '1016';

export const isAccountRemoved = (error: unknown): boolean => error instanceof ApiError && error.code === ACCOUNT_REMOVED;

export function problemOf(error: unknown): Problem {
  const message = error instanceof ApiError ? error.message : '';
  const fieldErrors = error instanceof ApiError && !isAccountRemoved(error) ? recordsOf(error.errorList) : [];
  const lines = fieldErrors.map(({ errors }) => (Array.isArray(errors) ? errors.join(', ') : '')).filter((line) => line !== '');
  return {
    says: lines.join('\n') || message || { key: fieldErrors.length > 0 ? 'auth.somethingWrong' : 'auth.somethingWrongRetry' },
    fields: fieldErrors.map(({ field }) => String(field ?? '')).filter((field) => field !== ''),
  };
}
