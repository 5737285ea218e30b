import type { HandoverState } from '../../../contracts/handover.ts';
import type { RouterReply } from '../../../contracts/requests.ts';
import { isRecord } from '../../../rules/values.ts';
import { ApiError } from '../../base/api/apiError.ts';

const isState = (value: unknown): value is HandoverState =>
  isRecord(value) && typeof value.step === 'string' && typeof value.message === 'string' && Array.isArray(value.lines);

/** The choice that an answer leaves; null when it was about something else. */
export const handoverIn = (data: unknown): HandoverState | null =>
  isRecord(data) && isState(data.handover) ? data.handover : null;

export const handoverOf = (error: unknown): HandoverState | null => (error instanceof ApiError ? handoverIn(error.data) : null);

/** The reply may be that of what had waited for the upload. */
export const isAllUploaded = (reply: RouterReply): boolean =>
  reply.ok && (reply.meta?.handoverDone === true || (isRecord(reply.data) && reply.data.done === true));
