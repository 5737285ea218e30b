import type { RouterReply } from '../../contracts/requests.ts';
import { isRecord } from '../../rules/values.ts';

/** Checks an answer of the data worker before any of it is used. */
export function isRouterReply(answer: unknown): answer is RouterReply {
  return isRecord(answer) && (answer.ok === true || (answer.ok === false && isRecord(answer.error)));
}
