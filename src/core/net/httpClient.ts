// The data worker's only HTTP client. Node's own `fetch` follows redirects and shares connections; here each call has one checked
// address, a connection of its own and two time limits, so that no answer can lead the worker to another host and no server can
// keep it waiting. A failure is returned as a record, never thrown.

import {
  type ClientRequest,
  request as httpRequest,
  type IncomingHttpHeaders,
  type IncomingMessage,
  type RequestOptions,
} from 'node:http';
import { request as httpsRequest } from 'node:https';
import { TLSSocket } from 'node:tls';
import { CONNECT_TIMEOUT_MS, NetworkError, TOTAL_TIMEOUT_MS } from '../../contracts/transport.ts';
import { errorCodeOf } from '../errorCode.ts';
import { type AllowList, checkUrl, type DenyReason } from './originGuard.ts';

export interface HttpRequest {
  readonly method?: string;
  readonly url: string;
  readonly headers?: Readonly<Record<string, string>>;
  readonly body?: string | Uint8Array | null;
  readonly connectTimeoutMs?: number;
  readonly totalTimeoutMs?: number;
  /** Restarts the total time limit with every piece of the body: a long download is only cut off when nothing more arrives. */
  readonly patient?: boolean;
  readonly maxBodyBytes?: number;
  /** The origins that this call may reach; without it every address is refused. */
  readonly profile: AllowList;
  /** True = the body is returned as bytes and not decoded to text. */
  readonly binary?: boolean;
}

export interface HttpResponse {
  readonly networkError?: undefined;
  readonly httpStatus: number;
  /** The names are in lower case. */
  readonly headers: IncomingHttpHeaders;
  readonly bodyText?: string;
  readonly bodyBytes?: Uint8Array;
}

export interface HttpFailure {
  readonly networkError: NetworkError;
  readonly errorCode?: string;
  /** Only with `NetworkError.Blocked`. */
  readonly blockedReason?: DenyReason;
}

export type HttpResult = HttpResponse | HttpFailure;
export type HttpClient = (request: HttpRequest) => Promise<HttpResult>;

/** The first full pull of a large shop stays well below this; a larger body counts as a broken answer. */
export const MAX_BODY_BYTES = 64 * 1024 * 1024;

/** Error codes that mean that no connection could be made, as opposed to one that broke. */
export const NO_ROUTE_CODES: readonly string[] = Object.freeze([
  'ECONNREFUSED',
  'ENOTFOUND',
  'EAI_AGAIN',
  'ENETUNREACH',
  'EHOSTUNREACH',
  'ENETDOWN',
  'EADDRNOTAVAIL',
]);

/** How long an address is tried when the host has a further one; Node's usual 250 ms cut off slow mobile lines. */
const ADDRESS_ATTEMPT_MS = 1_000;

/** Limit of a patient call: a catalog that took longer would be out of date by the time it is here. */
const LONGEST_CALL_MS = 30 * 60_000;

export async function request(options: HttpRequest): Promise<HttpResult> {
  const verdict = checkUrl(options.url, options.profile);
  if (verdict.reason) return Object.freeze({ networkError: NetworkError.Blocked, blockedReason: verdict.reason });
  return new Promise((resolve) => exchange(options, resolve));
}

function exchange(options: HttpRequest, resolve: (result: HttpResult) => void): void {
  let call: ClientRequest | undefined;
  let connectTimer: NodeJS.Timeout | undefined;
  let connected = false;
  let answered = false;
  let settled = false;

  const giveUp = () => fail(NetworkError.Timeout, 'TOTAL_TIMEOUT');
  const totalTimer = setTimeout(giveUp, positiveOr(options.totalTimeoutMs, TOTAL_TIMEOUT_MS));
  const longestTimer = options.patient ? setTimeout(giveUp, LONGEST_CALL_MS) : undefined;

  function settle(result: HttpResult): boolean {
    if (settled) return false;
    settled = true;
    clearTimeout(totalTimer);
    clearTimeout(longestTimer);
    clearTimeout(connectTimer);
    resolve(Object.freeze(result));
    return true;
  }

  function fail(networkError: NetworkError, errorCode: string): void {
    if (settle({ networkError, errorCode })) call?.destroy();
  }

  function markConnected(): void {
    connected = true;
    clearTimeout(connectTimer);
  }

  try {
    const url = new URL(options.url);
    const secure = url.protocol === 'https:';
    const body = typeof options.body === 'string' ? Buffer.from(options.body) : options.body;
    const target: RequestOptions & { autoSelectFamilyAttemptTimeout: number } = {
      method: (options.method ?? 'GET').toUpperCase(),
      hostname: url.hostname.replace(/^\[|\]$/g, ''),
      port: url.port || (secure ? 443 : 80),
      path: url.pathname + url.search,
      headers: { ...options.headers, ...(body && { 'Content-Length': String(body.length) }) },
      agent: false,
      autoSelectFamilyAttemptTimeout: ADDRESS_ATTEMPT_MS,
    };
    call = (secure ? httpsRequest : httpRequest)(target);
    call.on('socket', (socket) => {
      if (!socket.connecting) return markConnected();
      connectTimer = setTimeout(
        () => fail(NetworkError.Timeout, 'CONNECT_TIMEOUT'),
        positiveOr(options.connectTimeoutMs, CONNECT_TIMEOUT_MS),
      );
      socket.once(secure ? 'secureConnect' : 'connect', markConnected);
    });
    call.on('error', (error) => {
      const code = errorCodeOf(error);
      fail(isMistrusted(call) ? NetworkError.Untrusted : classify(code, connected), code ?? 'REQUEST_ERROR');
    });
    call.on('close', () => {
      // When a server upgrades the connection unasked, Node closes it without a response or an error.
      if (!answered) fail(NetworkError.Reset, 'INCOMPLETE_BODY');
    });
    call.on('response', (response) => {
      answered = true;
      if (options.patient) response.on('data', () => totalTimer.refresh());
      readBody(response, positiveOr(options.maxBodyBytes, MAX_BODY_BYTES), fail, (bytes) => {
        const answer = { httpStatus: response.statusCode ?? 0, headers: response.headers };
        settle(options.binary ? { ...answer, bodyBytes: bytes } : { ...answer, bodyText: new TextDecoder().decode(bytes) });
      });
    });
    call.end(body ?? undefined);
  } catch (error) {
    fail(NetworkError.Reset, errorCodeOf(error) ?? 'CLIENT_ERROR');
  }
}

function readBody(
  response: IncomingMessage,
  maxBytes: number,
  fail: (networkError: NetworkError, errorCode: string) => void,
  done: (bytes: Uint8Array) => void,
): void {
  const pieces: Uint8Array[] = [];
  let size = 0;
  response.on('data', (piece: Uint8Array) => {
    size += piece.length;
    if (size > maxBytes) return fail(NetworkError.Reset, 'BODY_TOO_LARGE');
    pieces.push(piece);
  });
  response.on('aborted', () => fail(NetworkError.Reset, 'ABORTED'));
  response.on('error', (error) => fail(NetworkError.Reset, errorCodeOf(error) ?? 'RESPONSE_ERROR'));
  response.on('close', () => {
    if (!response.complete) fail(NetworkError.Reset, 'INCOMPLETE_BODY');
  });
  response.on('end', () => {
    if (response.complete) done(joined(pieces, size));
    else fail(NetworkError.Reset, 'INCOMPLETE_BODY');
  });
}

/** Copies into memory of its own: a slice of Node's shared buffer pool takes the whole pool along when posted to a thread. */
function joined(pieces: readonly Uint8Array[], size: number): Uint8Array {
  const bytes = new Uint8Array(size);
  let offset = 0;
  for (const piece of pieces) {
    bytes.set(piece, offset);
    offset += piece.length;
  }
  return bytes;
}

const isMistrusted = (call: ClientRequest | undefined) =>
  call?.socket instanceof TLSSocket && Boolean(call.socket.authorizationError);

function classify(code: string | null, connected: boolean): NetworkError {
  if (code !== null && NO_ROUTE_CODES.includes(code)) return NetworkError.Offline;
  if (code === 'ETIMEDOUT' || code === 'ESOCKETTIMEDOUT') return NetworkError.Timeout;
  return code === null && !connected ? NetworkError.Offline : NetworkError.Reset;
}

function positiveOr(value: number | undefined, fallback: number): number {
  return value !== undefined && Number.isFinite(value) && value > 0 ? value : fallback;
}
