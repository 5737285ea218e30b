import { recordsOf } from '../../../../rules/values.ts';
import { ApiError } from '../../../base/api/apiError.ts';

/** Why it was refused: each faulty field on a line of its own, else the whole reason. */
export function serverWords(error: unknown): { readonly words: string } | null {
  const fields = error instanceof ApiError ? recordsOf(error.errorList) : [];
  const lines = fields.map(({ errors }) => (Array.isArray(errors) ? errors.join(', ') : '')).filter((line) => line !== '');
  const words = lines.join('\n') || (error instanceof Error ? error.message : '');
  return words === '' ? null : { words };
}
