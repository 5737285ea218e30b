import { WORKER_RESTARTING } from '../../../contracts/requests.ts';
import { ApiError } from '../../base/api/apiError.ts';
import type { WrongAnswer } from '../../base/phone/validatePhone.ts';

/** A text of ours, or the words of whoever refused. */
export type Words = WrongAnswer | string;

/** Why something was refused. What comes instead of a lost answer sends the cashier to look for a bill, which means nothing here. */
export function refusalWords(error: unknown, otherwise: WrongAnswer['key']): Words {
  const isLost = error instanceof ApiError && error.code === WORKER_RESTARTING;
  return (!isLost && error instanceof Error && error.message) || { key: otherwise };
}
