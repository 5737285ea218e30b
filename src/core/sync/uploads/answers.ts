// Decides what the server's answer means for the row that was sent. When there is an envelope, it decides; a page without one
// comes from something in front of the server and proves nothing about the row. In doubt a row waits: parking a good bill costs
// the shop more than sending it once too often, since the server knows every record by its uuid.

import { ConflictKind, type SendOutcome, SyncClass } from '../../../contracts/outbox.ts';
import { SessionLostReason } from '../../../contracts/session.ts';
import { type ApiAnswer, NetworkError } from '../../../contracts/transport.ts';
import type { OnlineOrderLink } from '../../../rules/shop/online/onlineOrder.ts';
import { isRecord, type JsonRecord, recordOf, text } from '../../../rules/values.ts';
import { ApiCodes } from '../../net/apiAnswer.ts';
import { isUnavailable } from '../../net/reachability.ts';
import { isUnknownOutcome } from '../../routes/unknownWriteGuard.ts';
import { errorCodeText, serverUnavailableHttpText, Text } from '../rowRules.ts';

/** Refusals of a bill that the upload settles by itself. */
export const RefusalReason = Object.freeze({
  OnlineOrderClosed: 'onlineOrderClosed',
  OnlineOrderBilled: 'onlineOrderBilled',
});
export type RefusalReason = (typeof RefusalReason)[keyof typeof RefusalReason];

type AppError =
  | { readonly type: 'Network'; readonly networkError: NetworkError }
  | { readonly type: 'AlreadyApplied' }
  | { readonly type: 'Unauthorized' }
  | { readonly type: 'SessionTerminated' }
  | { readonly type: 'NotFound' }
  | { readonly type: 'Validation'; readonly message: string }
  | {
      readonly type: 'OnlineOrderRefused';
      readonly reason: RefusalReason;
      readonly message: string;
      readonly data: JsonRecord | null;
    }
  | { readonly type: 'Unknown'; readonly code: number | null; readonly message: string | null };

export interface OnlineOrderRefusal {
  readonly reason: RefusalReason;
  readonly data: JsonRecord | null;
}

/** For the cashier: the bill was saved on the server, but its online order doesn't know of it. */
export interface UploadNotice {
  readonly type: 'onlineOrderUnlinked';
  readonly reason: RefusalReason | OnlineOrderLink;
  readonly onlineOrderId: unknown;
  readonly orderNo: unknown;
  readonly status: unknown;
  readonly receiptNumber: string | null;
}

export interface Outcome extends SendOutcome {
  readonly code?: number | null;
  readonly networkError?: NetworkError;
  /** Of an `Offline` outcome: the server itself said that it is unavailable. */
  readonly serverAnswered?: boolean;
  /** False when an `Offline` request never left this computer. */
  readonly counted?: boolean;
  /** The server may have the row, though no answer said so. */
  readonly isMaybeThere?: boolean;
  readonly reason?: SessionLostReason | RefusalReason;
  readonly onlineOrderRefused?: OnlineOrderRefusal;
  readonly notice?: UploadNotice;
}

const ALREADY_APPLIED = /uuid already exist|refund was already processed/i;
const VARIANCE = /variance/i;
const REASONS: ReadonlySet<unknown> = new Set(Object.values(RefusalReason));

const isRefusalReason = (value: unknown): value is RefusalReason => REASONS.has(value);
const isRefusalCode = (code: number) => code === ApiCodes.CUSTOM_ERROR || code === ApiCodes.FIELD_VALIDATION;
const isNotBlank = (value: unknown): value is string => text(value) !== null;

/** The field errors of an envelope: texts, or records of a field with its list of texts. */
function fieldErrors(raw: unknown): string[] {
  const list = isRecord(raw) ? (raw.errorList ?? raw.errors) : null;
  if (!Array.isArray(list)) return [];
  return list.flatMap((entry) => (isRecord(entry) && Array.isArray(entry.errors) ? entry.errors : [entry])).filter(isNotBlank);
}

/** Null is success. */
function mapCode(code: number, message: string | null, errors: readonly string[] = []): AppError | null {
  switch (code) {
    case ApiCodes.SUCCESS:
      return null;
    case ApiCodes.UNAUTHORIZED:
      return { type: 'Unauthorized' };
    case ApiCodes.SESSION_TERMINATED:
      return { type: 'SessionTerminated' };
    case ApiCodes.NOT_FOUND:
      return { type: 'NotFound' };
    case ApiCodes.FORBIDDEN:
      return { type: 'Validation', message: isNotBlank(message) ? message : Text.NoPermission };
    case ApiCodes.CUSTOM_ERROR:
    case ApiCodes.FIELD_VALIDATION: {
      const told = [message, ...errors].filter(isNotBlank).join('\n');
      return ALREADY_APPLIED.test(told) ? { type: 'AlreadyApplied' } : { type: 'Validation', message: told };
    }
    default:
      return { type: 'Unknown', code, message };
  }
}

/** An answer without an envelope. */
function mapHttpStatus(status: number, message: string | null): AppError {
  if (status === ApiCodes.UNAUTHORIZED) return { type: 'Unauthorized' };
  if (status === ApiCodes.FORBIDDEN) return { type: 'Validation', message: Text.NoPermission };
  if (status >= 500 || status === ApiCodes.TOO_MANY_REQUESTS) return { type: 'Unknown', code: status, message };
  return { type: 'Unknown', code: null, message: serverUnavailableHttpText(status, message) };
}

/** Null is success. */
export function mapAnswer(answer: ApiAnswer | null | undefined): AppError | null {
  if (!isRecord(answer)) return { type: 'Unknown', code: null, message: 'No answer' };
  if (answer.networkError) return { type: 'Network', networkError: answer.networkError };
  if (answer.ok === true) return null;
  const message = typeof answer.message === 'string' ? answer.message : null;
  const { code, httpStatus, raw } = answer;
  if (typeof code === 'number' && Number.isFinite(code)) {
    const body = recordOf(raw);
    if (isRefusalReason(body.reason) && isRefusalCode(code)) {
      const data = isRecord(body.data) ? body.data : null;
      return { type: 'OnlineOrderRefused', reason: body.reason, message: message ?? '', data };
    }
    return mapCode(code, message, fieldErrors(raw));
  }
  if (!httpStatus) return { type: 'Network', networkError: NetworkError.Offline };
  if (httpStatus >= 200 && httpStatus < 300) {
    return { type: 'Unknown', code: null, message: isNotBlank(message) ? message : 'Malformed answer' };
  }
  return mapHttpStatus(httpStatus, message);
}

/** True when the server is busy or got too many requests, which says nothing against the row. */
function mustWait(code: number): boolean {
  return isUnavailable(code) || code === ApiCodes.TOO_MANY_REQUESTS;
}

function classifyUnknown(code: number | null, message: string, retryAfterMs: number | null): Outcome {
  if (code === null) return { cls: SyncClass.Transient, code, message };
  if (mustWait(code)) return { cls: SyncClass.Offline, code, message, serverAnswered: true, counted: true, retryAfterMs };
  if (code === ApiCodes.SYSTEM_EXCEPTION || (code >= 500 && code <= 599)) return { cls: SyncClass.Refused, code, message };
  return { cls: SyncClass.Permanent, kind: ConflictKind.Unknown, code, message: errorCodeText(code, message) };
}

function classify(error: AppError, extra: { readonly retryAfterMs?: number | null } = {}): Outcome {
  switch (error.type) {
    case 'Network': {
      const { networkError } = error;
      const counted = networkError !== NetworkError.Blocked && networkError !== NetworkError.PushDisabled;
      return { cls: SyncClass.Offline, networkError, serverAnswered: false, counted, retryAfterMs: null };
    }
    case 'AlreadyApplied':
      return { cls: SyncClass.AlreadyApplied };
    case 'Unauthorized':
      return { cls: SyncClass.SessionLost, reason: SessionLostReason.Unauthorized };
    case 'SessionTerminated':
      return { cls: SyncClass.SessionLost, reason: SessionLostReason.LoggedInElsewhere };
    case 'NotFound':
      return { cls: SyncClass.Permanent, kind: ConflictKind.NotFound, message: Text.NotFoundOnServer };
    case 'Validation': {
      const kind = VARIANCE.test(error.message) ? ConflictKind.RefundVariance : ConflictKind.Validation;
      return { cls: SyncClass.Permanent, kind, message: error.message };
    }
    case 'OnlineOrderRefused': {
      const { reason, message, data } = error;
      return {
        cls: SyncClass.Permanent,
        kind: ConflictKind.Validation,
        message: message || reason,
        reason,
        onlineOrderRefused: { reason, data },
      };
    }
    case 'Unknown':
      return classifyUnknown(error.code, error.message ?? '', extra.retryAfterMs ?? null);
    default:
      return { cls: SyncClass.Transient, message: 'Unrecognised error' };
  }
}

export function classifyAnswer(answer: ApiAnswer | null | undefined): Outcome {
  const error = mapAnswer(answer);
  if (error === null) return { cls: SyncClass.Delivered };
  return { ...classify(error, { retryAfterMs: answer?.retryAfterMs ?? null }), isMaybeThere: isUnknownOutcome(answer) };
}
