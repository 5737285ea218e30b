// Replies made on this computer have the same envelope as the server's, so that pages read both alike: the code is the text "0"
// on success and a number on a refusal.

import type { OkReply } from '../../contracts/requests.ts';
import { isRecord, type JsonRecord } from '../values.ts';

export const NO_DATA_FOUND = 'No data found';

/** True for the envelope of a successful request. */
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
