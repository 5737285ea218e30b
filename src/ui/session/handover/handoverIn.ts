import type { HandoverState } from '../../../contracts/handover.ts';
import type { RouterReply } from '../../../contracts/requests.ts';
import { isRecord } from '../../../rules/values.ts';
import { ApiError } from '../../base/api/apiError.ts';

const isState = (value: unknown): value is HandoverState =>
  isRecord(value) && typeof value.step === 'string' && typeof value.message === 'string' && Array.isArray(value.lines);

/** The choice about waiting items that an answer contains; null when it contains none. */
export const handoverIn = (data: unknown): HandoverState | null =>
  isRecord(data) && isState(data.handover) ? data.handover : null;

export const handoverOf = (error: unknown): HandoverState | null => (error instanceof ApiError ? handoverIn(error.data) : null);

/** True when everything was uploaded; the reply may then be that of the action that had waited. */
export const isAllUploaded = (reply: RouterReply): boolean =>
  reply.ok && (reply.meta?.handoverDone === true || (isRecord(reply.data) && reply.data.done === true));
