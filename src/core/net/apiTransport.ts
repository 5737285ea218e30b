// Sends one request to the cloud and always returns an answer of the same shape, also when the call failed. The URL is always
// built from the run profile. Token and access pair are read anew for each attempt and put into its headers only, never into an
// answer or a log line.

import { setImmediate as nextTurn, setTimeout as wait } from 'node:timers/promises';
import { type Clock, systemClock } from '../../contracts/clock.ts';
import type { Profile } from '../../contracts/profile.ts';
import {
  CONNECT_TIMEOUT_MS,
  NetworkError,
  Purpose,
  TOTAL_TIMEOUT_MS,
  type Transport,
  type TransportRequest,
} from '../../contracts/transport.ts';
import { isRecord } from '../../rules/values.ts';
import { lost, quietly } from '../quietly.ts';
import { ApiCodes, failedAnswer, type TransportAnswer, toAnswer } from './apiAnswer.ts';
import { type HttpClient, request as httpClient } from './httpClient.ts';
import { readLongJson } from './longJson.ts';
import {
  buildMultipart,
  isUploadRequest,
  type MultipartBody,
  UPLOAD_MAX_BYTES,
  uploadFieldsOf,
  uploadFileOf,
} from './multipart.ts';
import { isServed } from './reachability.ts';

export interface BasicPair {
  readonly username: string;
  readonly password: string;
}

export interface Credentials {
  getToken(): string | null | undefined;
  /** The business that the token belongs to. */
  businessId?(): number | undefined;
  getBasicAuth(): BasicPair | null | undefined;
}

export interface TransportLogEntry {
  readonly method: string;
  /** Without its query. */
  readonly path: string;
  readonly purpose: Purpose;
  readonly httpStatus: number | null;
  readonly code: number | null;
  readonly networkError: NetworkError | null;
  readonly errorCode: string | null;
  readonly ms: number;
}

export interface TransportDeps {
  readonly profile: Pick<Profile, 'apiOrigin' | 'apiBasePath' | 'pushEnabled' | 'allowedOrigins'>;
  readonly credentials: Credentials;
  readonly clock?: Clock;
  readonly sleep?: (ms: number) => Promise<unknown>;
  readonly httpRequest?: HttpClient;
  /** Sent besides `WEB_API_HEADERS`; replaces those of the same name. */
  readonly fixedHeaders?: Readonly<Record<string, string>>;
  /** Pause before a request that got a 401 is sent once more; 0 = never: the password of a sign-in must not go out twice. */
  readonly unauthorizedRetryMs?: number;
  readonly connectTimeoutMs?: number;
  /** Awaited between the steps in which the long answer to a pull is parsed. */
  readonly pause?: () => Promise<unknown>;
  /** Called after every send, also when the request was refused before it left this computer. */
  readonly onAnswer?: (answer: TransportAnswer, request: TransportRequest) => void;
  readonly log?: (entry: TransportLogEntry) => void;
}

export interface ApiTransport extends Transport {
  send(request: TransportRequest): Promise<TransportAnswer>;
  /** Monotonic time at which a probe last got through to a server that isn't busy; null before that. */
  lastReachedAt(): number | null;
}

/** A restarting server answers 401 for a moment; the session must not end because of that. */
export const UNAUTHORIZED_RETRY_DELAY_MS = 2_000;
export const TOKEN_HEADER = 'zelm-pos-vq-authorization';
export const WEB_API_HEADERS = Object.freeze({ channelType: '101', language: '1', usageType: '1' });
/** Tells the server that this client can take payments in loyalty points. */
export const CLIENT_CAPS_HEADERS = Object.freeze({ 'X-POS-Loyalty': '1' });
export const BASIC_AUTH_SETUP_ERROR = 'App setup error: the server access pair is missing in this build.';
export const METHODS: readonly string[] = Object.freeze(['GET', 'POST', 'PUT', 'DELETE', 'PATCH']);

const BASE_PATH = /^(\/(?!\.{1,2}(\/|$))[A-Za-z0-9._~-]+)*$/;
const UNSAFE_IN_PATH = /[\u0000-\u001f\u007f\\]/;

interface Attempt {
  readonly answer: TransportAnswer;
  readonly withToken: boolean;
}

export function createTransport(deps: TransportDeps): ApiTransport {
  const { profile, credentials, clock = systemClock, sleep = wait, pause = nextTurn, httpRequest = httpClient } = deps;
  if (typeof profile?.apiOrigin !== 'string') throw new TypeError('createTransport needs a profile');
  if (typeof credentials?.getToken !== 'function' || typeof credentials.getBasicAuth !== 'function') {
    throw new TypeError('createTransport needs a credentials provider {getToken, getBasicAuth}');
  }
  const unauthorizedRetryMs = deps.unauthorizedRetryMs ?? UNAUTHORIZED_RETRY_DELAY_MS;
  const webHeaders = { ...WEB_API_HEADERS, ...deps.fixedHeaders };
  const basePath = profile.apiBasePath ?? '';
  let lastReachedAt: number | null = null;

  async function send(request: TransportRequest): Promise<TransportAnswer> {
    const startedAt = clock.elapsed();
    const answer = await exchange(request).catch(lost(failedAnswer(NetworkError.Reset, 'TRANSPORT_ERROR')));
    report(request, answer, startedAt);
    return answer;
  }

  async function exchange(request: TransportRequest): Promise<TransportAnswer> {
    if (!isRecord(request)) return failedAnswer(NetworkError.Blocked, 'BAD_REQUEST');
    const method = String(request.method ?? '').toUpperCase();
    if (!METHODS.includes(method)) return failedAnswer(NetworkError.Blocked, 'BAD_METHOD');
    if (request.purpose === Purpose.Push && profile.pushEnabled !== true) return failedAnswer(NetworkError.PushDisabled);
    if (!isRelativePath(request.path)) return failedAnswer(NetworkError.Blocked, 'NOT_RELATIVE');
    if (!BASE_PATH.test(basePath)) return failedAnswer(NetworkError.Blocked, 'BAD_BASE_PATH');
    const url = new URL(profile.apiOrigin + basePath + request.path);
    if (url.origin !== new URL(profile.apiOrigin).origin) return failedAnswer(NetworkError.Blocked, 'ORIGIN_CHANGED');
    addParams(url, request.params);

    let upload: MultipartBody | null = null;
    const file = isUploadRequest(method, request.path, request.body) ? uploadFileOf(request.body) : null;
    if (file) {
      if (file.bytes.length > UPLOAD_MAX_BYTES) return failedAnswer(NetworkError.Blocked, 'UPLOAD_TOO_LARGE');
      upload = buildMultipart(file, undefined, uploadFieldsOf(request.body));
    }

    const businessId = credentials.businessId?.();
    const first = await attempt(method, url.href, request, upload);
    if (!first.withToken || unauthorizedRetryMs <= 0 || !isLone401(first.answer)) return first.answer;
    await sleep(unauthorizedRetryMs);
    // During the pause the session may have ended or another shop been opened: a request for one shop must not reach another.
    const isStillWanted = credentials.getToken() && credentials.businessId?.() === businessId;
    return isStillWanted ? (await attempt(method, url.href, request, upload)).answer : first.answer;
  }

  async function attempt(method: string, url: string, request: TransportRequest, upload: MultipartBody | null): Promise<Attempt> {
    const pair = credentials.getBasicAuth();
    if (!pair?.username || !pair.password) {
      return { answer: failedAnswer(NetworkError.Blocked, 'NO_BASIC_AUTH', BASIC_AUTH_SETUP_ERROR), withToken: false };
    }
    const token = credentials.getToken();
    const result = await httpRequest({
      method,
      url,
      headers: {
        'Content-Type': upload?.contentType ?? 'application/json',
        Accept: 'application/json, text/plain, */*',
        Authorization: `Basic ${Buffer.from(`${pair.username}:${pair.password}`).toString('base64')}`,
        ...CLIENT_CAPS_HEADERS,
        ...webHeaders,
        ...(token && { [TOKEN_HEADER]: token }),
      },
      body: method === 'GET' ? null : (upload?.payload ?? JSON.stringify(request.body ?? {})),
      connectTimeoutMs: deps.connectTimeoutMs ?? CONNECT_TIMEOUT_MS,
      totalTimeoutMs: request.timeoutMs && request.timeoutMs > 0 ? request.timeoutMs : TOTAL_TIMEOUT_MS,
      patient: request.patient === true,
      profile,
      binary: request.purpose === Purpose.Pull,
    });
    const bytes = result.networkError === undefined && result.bodyBytes;
    const json = bytes ? await readLongJson(bytes, pause).catch(() => undefined) : undefined; // undefined = not JSON
    return { answer: toAnswer(result, clock.now(), json), withToken: Boolean(token) };
  }

  function report(request: TransportRequest, answer: TransportAnswer, startedAt: number): void {
    const { httpStatus, code, networkError, errorCode } = answer;
    if (request?.purpose === Purpose.Probe && isServed(answer)) lastReachedAt = clock.elapsed();
    quietly(() => deps.onAnswer?.(answer, request));
    quietly(() =>
      deps.log?.({
        method: request?.method,
        path: String(request?.path ?? '').replace(/[?#].*$/s, ''),
        purpose: request?.purpose,
        httpStatus,
        code,
        networkError,
        errorCode,
        ms: Math.max(0, Math.round(clock.elapsed() - startedAt)),
      }),
    );
  }

  return Object.freeze({ send, lastReachedAt: () => lastReachedAt });
}

/** Whether the path may be appended to the API origin: it must hold nothing that could name another host. */
export function isRelativePath(path: unknown): path is string {
  return typeof path === 'string' && path.startsWith('/') && !path.startsWith('//') && !UNSAFE_IN_PATH.test(path);
}

function addParams(url: URL, params: TransportRequest['params']): void {
  if (!isRecord(params)) return;
  for (const [name, value] of Object.entries(params)) {
    for (const item of Array.isArray(value) ? value : [value]) {
      if (item != null) url.searchParams.append(name, item instanceof Date ? item.toISOString() : String(item));
    }
  }
}

function isLone401({ networkError, code, httpStatus }: TransportAnswer): boolean {
  return networkError === null && (code ?? httpStatus) === ApiCodes.UNAUTHORIZED;
}
