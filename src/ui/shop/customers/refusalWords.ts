import { WORKER_RESTARTING } from '../../../contracts/requests.ts';
import { ApiError } from '../../base/api/apiError.ts';
import { refusalOf } from '../../base/api/refusal.ts';
import type { Said } from '../../base/said.ts';
import type { TextKey } from '../../locales/english/dictionary.ts';

/**
 * The message for a refusal. The usual message for a lost answer tells the cashier to look for a bill, which means nothing here, so
 * `otherwise` takes its place.
 */
export function refusalWords(error: unknown, otherwise: TextKey): Said {
  const { words } = refusalOf(error);
  const isLost = error instanceof ApiError && error.code === WORKER_RESTARTING;
  return isLost || words === '' ? otherwise : { words };
}
