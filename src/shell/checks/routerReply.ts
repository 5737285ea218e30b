import type { RouterReply } from '../../contracts/requests.ts';
import { isRecord } from '../../rules/values.ts';

/** What came from the data worker, before anything of it is used. */
export function isRouterReply(answer: unknown): answer is RouterReply {
  return isRecord(answer) && (answer.ok === true || (answer.ok === false && isRecord(answer.error)));
}
