// Local answers carry the cloud's own envelope, so a page can't tell who answered: success with the text "0", refusals
// with numbers.

import type { OkReply } from '../../contracts/requests.ts';
import { isRecord, type JsonRecord } from '../values.ts';

export const NO_DATA_FOUND = 'No data found';

/** True for the envelope of a request that did what it was asked. */
export function isSuccess(body: unknown): body is JsonRecord {
  return isRecord(body) && String(body.code ?? body.responseCode ?? '') === '0';
}

export function ok(envelope: unknown): OkReply {
  return { ok: true, data: envelope, meta: { source: 'local' } };
}

export function success(extra: JsonRecord = {}): OkReply {
  return ok({ code: '0', message: 'Success', ...extra });
}

export function businessError(message: string, extra: JsonRecord = {}): OkReply {
  return ok({ code: -1, message, ...extra });
}

export function fieldError(field: string, error: string): OkReply {
  return ok({ code: 101, message: error, errorList: [{ field, errors: [error] }] });
}

export const uuidError = (field = 'uuid') => fieldError(field, 'Please enter a valid uuid');
export const amountError = () => fieldError('amount', 'Amount must be greater than zero');
