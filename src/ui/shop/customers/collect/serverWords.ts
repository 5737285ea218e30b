import { WORKER_RESTARTING } from '../../../../contracts/requests.ts';
import { ApiError } from '../../../base/api/apiError.ts';
import { refusalOf } from '../../../base/api/refusal.ts';

/** Why it was refused: each faulty field on a line of its own, else the whole reason. Null when that says nothing of a payment. */
export function serverWords(error: unknown): { readonly words: string } | null {
  if (error instanceof ApiError && error.code === WORKER_RESTARTING) return null; // sends the cashier to look for a bill
  const { words } = refusalOf(error);
  return words === '' ? null : { words };
}
