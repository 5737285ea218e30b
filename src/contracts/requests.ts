// A page's request goes to the data worker as one record and is answered with one record. Errors have the field names of the
// cloud's own errors, so that a screen treats a local refusal and a server refusal alike.

import type { EntityType } from './outbox.ts';

export type HttpMethod = 'GET' | 'POST' | 'PUT' | 'DELETE' | 'PATCH';

export const RouteKind = Object.freeze({ Local: 'local', Cache: 'cache', Online: 'online' });
export type RouteKind = (typeof RouteKind)[keyof typeof RouteKind];

export interface RouteEntry {
  readonly method: HttpMethod;
  /** A path pattern in which ":name" stands for one segment. */
  readonly pattern: string;
  readonly kind: RouteKind;
  readonly handler?: string;
  readonly entityType?: EntityType;
  readonly note?: string;
}

export interface DesktopRequest {
  readonly method: string;
  /** The API path, always relative. */
  readonly url: string;
  readonly params?: Readonly<Record<string, unknown>> | null;
  readonly data?: unknown;
}

export interface ReplyMeta {
  /** True for a stored reply that is used because the server can't be reached. */
  readonly stale?: boolean;
  readonly cachedAt?: number;
  readonly source?: 'local' | 'cache' | 'network';
  readonly [field: string]: unknown;
}

export interface OkReply {
  readonly ok: true;
  readonly data: unknown;
  readonly meta?: ReplyMeta;
}

export interface ErrorReply {
  readonly ok: false;
  readonly error: ApiErrorShape;
}

export type RouterReply = OkReply | ErrorReply;

/** The data worker crashed during this request: it may or may not have been carried out. */
export const WORKER_RESTARTING = 'WORKER_RESTARTING';

/** The server never answered a write request, and may have carried it out. */
export const RESULT_UNKNOWN_CODE = 'RESULT_UNKNOWN';

/** True for both codes above: repeating such a request may carry it out twice. */
export const isAnswerLost = ({ code }: { readonly code?: unknown }): boolean =>
  code === RESULT_UNKNOWN_CODE || code === WORKER_RESTARTING;

export const ApiErrorType = Object.freeze({
  EMPTY_RESPONSE: 'EMPTY_RESPONSE',
  VALIDATION_ERROR: 'VALIDATION_ERROR',
  BUSINESS_ERROR: 'BUSINESS_ERROR',
  INVALID_LOGIN: 'INVALID_LOGIN',
  METHOD_NOT_ALLOWED: 'METHOD_NOT_ALLOWED',
  NOT_FOUND: 'NOT_FOUND',
  AUTH_FAILED: 'AUTH_FAILED',
  API_ERROR: 'API_ERROR',
  FORBIDDEN: 'FORBIDDEN',
  SERVER_BUSY: 'SERVER_BUSY',
  RATE_LIMITED: 'RATE_LIMITED',
  NEEDS_INTERNET: 'NEEDS_INTERNET',
  REAUTH_REQUIRED: 'REAUTH_REQUIRED',
  NOT_ALLOWED_OFFLINE: 'NOT_ALLOWED_OFFLINE',
});
export type ApiErrorType = (typeof ApiErrorType)[keyof typeof ApiErrorType];

export const DesktopErrorCode = Object.freeze({
  NEEDS_INTERNET: 'NEEDS_INTERNET',
  REAUTH_REQUIRED: 'REAUTH_REQUIRED',
  NOT_ALLOWED_OFFLINE: 'NOT_ALLOWED_OFFLINE',
});
export type DesktopErrorCode = (typeof DesktopErrorCode)[keyof typeof DesktopErrorCode];

export interface ApiErrorShape {
  readonly message: string;
  readonly type: ApiErrorType;
  readonly errorList: unknown;
  /** Always text: a numeric 403 is given as "403". */
  readonly code: string | null;
  readonly reason?: string | null;
  readonly data?: unknown;
  readonly accessCode?: string | null;
  readonly status?: number | null;
  readonly retryable?: boolean;
}

export interface ApiErrorExtra {
  readonly errorList?: unknown;
  readonly code?: string | number | null;
  readonly reason?: string | null;
  readonly data?: unknown;
  readonly accessCode?: string | null;
  readonly status?: number | null;
  readonly retryable?: boolean;
}

const OPTIONAL_FIELDS = ['reason', 'data', 'accessCode', 'status', 'retryable'] as const;

export function makeApiErrorShape(message: string, type: ApiErrorType, extra: ApiErrorExtra = {}): ApiErrorShape {
  const shape: Record<string, unknown> & { message: string; type: ApiErrorType; errorList: unknown; code: string | null } = {
    message,
    type,
    errorList: extra.errorList ?? null,
    code: extra.code == null ? null : String(extra.code),
  };
  for (const field of OPTIONAL_FIELDS) if (extra[field] !== undefined) shape[field] = extra[field];
  return shape;
}
