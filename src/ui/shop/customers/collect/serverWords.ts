import { WORKER_RESTARTING } from '../../../../contracts/requests.ts';
import { recordsOf } from '../../../../rules/values.ts';
import { ApiError } from '../../../base/api/apiError.ts';

/** Why it was refused: each faulty field on a line of its own, else the whole reason. Null when that says nothing of a payment. */
export function serverWords(error: unknown): { readonly words: string } | null {
  if (error instanceof ApiError && error.code === WORKER_RESTARTING) return null; // sends the cashier to look for a bill
  const fields = error instanceof ApiError ? recordsOf(error.errorList) : [];
  const lines = fields.map(({ errors }) => (Array.isArray(errors) ? errors.join(', ') : '')).filter((line) => line !== '');
  const words = lines.join('\n') || (error instanceof Error ? error.message : '');
  return words === '' ? null : { words };
}
