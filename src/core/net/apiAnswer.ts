// Turns an HTTP result into one `TransportAnswer`. Only a body with an envelope code comes from the cloud itself: a proxy's error
// page, a truncated JSON text or an empty 200 is a passing fault, never the cloud's verdict on the request.

import { RETRY_AFTER_MAX_MS } from '../../contracts/outbox.ts';
import { type ApiAnswer, NetworkError } from '../../contracts/transport.ts';
import { isRecord } from '../../rules/values.ts';
import type { HttpResult } from './httpClient.ts';

export interface TransportAnswer extends ApiAnswer {
  readonly errorCode: string | null;
}

/** The cloud's envelope codes that this program tells apart. */
export const ApiCodes = Object.freeze({
  SUCCESS: 0,
  CUSTOM_ERROR: -1,
  SYSTEM_EXCEPTION: 100,
  FIELD_VALIDATION: 101,
  UNAUTHORIZED: 401,
  FORBIDDEN: 403,
  NOT_FOUND: 404,
  TOO_MANY_REQUESTS: 429,
  /** The user signed in on another device. */
  SESSION_TERMINATED: 1012,
  SERVER_BUSY: 1013,
});

const EMPTY: TransportAnswer = Object.freeze({
  ok: false,
  httpStatus: null,
  code: null,
  message: '',
  details: null,
  raw: null,
  retryAfterMs: null,
  serverDateMs: null,
  networkError: null,
  errorCode: null,
});

/** Characters kept of a body that is not JSON: enough to recognise an error page. */
const RAW_TEXT_MAX = 2_000;
const MOST_BYTES_OF_A_SIGN = 4;

export function failedAnswer(networkError: NetworkError, errorCode: string | null = null, message = ''): TransportAnswer {
  return Object.freeze({ ...EMPTY, networkError, errorCode, message });
}

/** `json`: the parsed body when the result holds bytes; undefined when they are not JSON. */
export function toAnswer(result: HttpResult | null | undefined, nowMs: number, json?: unknown): TransportAnswer {
  if (!result) return failedAnswer(NetworkError.Reset);
  if (result.networkError !== undefined) return failedAnswer(result.networkError, result.errorCode);
  const serverDateMs = parseHttpDate(first(result.headers.date));
  const bodyText =
    result.bodyText ?? new TextDecoder().decode(result.bodyBytes?.subarray(0, MOST_BYTES_OF_A_SIGN * RAW_TEXT_MAX));
  const parsed = result.bodyBytes ? json : parseJson(bodyText);
  const seen = {
    ...EMPTY,
    httpStatus: result.httpStatus,
    // A date in Retry-After is compared with the server's own clock: this computer's may be hours off.
    retryAfterMs: parseRetryAfter(first(result.headers['retry-after']), serverDateMs ?? nowMs),
    serverDateMs,
    raw: parsed === undefined ? bodyText.slice(0, RAW_TEXT_MAX) : parsed,
  };
  if (!isRecord(parsed) || !('code' in parsed || 'responseCode' in parsed)) return Object.freeze(seen);
  const code = normaliseCode(parsed.code ?? parsed.responseCode);
  return Object.freeze({
    ...seen,
    ok: code === ApiCodes.SUCCESS && result.httpStatus >= 200 && result.httpStatus <= 299,
    code,
    message: parsed.message == null ? '' : String(parsed.message),
    // Some order replies carry their payload at the top level.
    details: 'data' in parsed ? parsed.data : 'details' in parsed ? parsed.details : parsed,
  });
}

export function normaliseCode(value: unknown): number | null {
  const number = typeof value === 'string' && /^[+-]?\d+$/.test(value.trim()) ? Number(value) : value;
  return typeof number === 'number' && Number.isFinite(number) ? number : null;
}

/** A date without a zone is read as UTC: the oldest of the three HTTP date formats names none. */
export function parseHttpDate(value: string | null | undefined): number | null {
  const text = value?.trim() ?? '';
  if (!/\d:\d\d/.test(text)) return null;
  const ms = Date.parse(/(GMT|UTC?|Z|[+-]\d\d:?\d\d)$/i.test(text) ? text : `${text} GMT`);
  return Number.isFinite(ms) ? ms : null;
}

export function parseRetryAfter(value: string | null | undefined, nowMs: number): number | null {
  const text = value?.trim() ?? '';
  const until = parseHttpDate(text);
  const wait = /^\d+(\.\d+)?$/.test(text) ? Math.round(Number(text) * 1000) : until === null ? null : until - nowMs;
  return wait === null ? null : Math.min(Math.max(wait, 0), RETRY_AFTER_MAX_MS);
}

/** Undefined when the text is not JSON: no valid JSON text parses to undefined. */
function parseJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

function first(header: string | string[] | undefined): string | undefined {
  return Array.isArray(header) ? header[0] : header;
}
