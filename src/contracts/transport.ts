// Every request that the data worker sends goes through one transport, which answers with a record and never throws.

import type { HttpMethod } from './requests.ts';

/** Why a request is sent; the upload switch and the wait after a busy server depend on it. */
export const Purpose = Object.freeze({ Push: 'push', Pull: 'pull', Online: 'online', Probe: 'probe' });
export type Purpose = (typeof Purpose)[keyof typeof Purpose];

export const NetworkError = Object.freeze({
  Offline: 'offline',
  Timeout: 'timeout',
  Reset: 'reset',
  /** There is a connection, but this computer doesn't accept the server's certificate, or its clock is wrong. */
  Untrusted: 'untrusted',
  /** Refused by the transport itself before anything was sent. */
  Blocked: 'blocked',
  /** An upload while uploading is switched off on this computer; nothing is sent. */
  PushDisabled: 'pushDisabled',
});
export type NetworkError = (typeof NetworkError)[keyof typeof NetworkError];

export const CONNECT_TIMEOUT_MS = 15_000;
export const TOTAL_TIMEOUT_MS = 30_000;
/** The first full pull of a large shop takes its time. */
export const FIRST_PULL_TIMEOUT_MS = 120_000;

export interface TransportRequest {
  readonly method: HttpMethod;
  /** Relative, beginning with "/". */
  readonly path: string;
  readonly params?: Readonly<Record<string, unknown>> | null;
  readonly body?: unknown;
  readonly purpose: Purpose;
  readonly timeoutMs?: number;
  /** For long answers over a slow line: the time limit starts again with every piece that is received. */
  readonly patient?: boolean;
}

export interface ApiAnswer {
  /** True only for envelope code 0 in an API body. */
  readonly ok: boolean;
  readonly httpStatus: number | null;
  /** Null when the answer is a page and not an API body. */
  readonly code: number | null;
  readonly message: string;
  readonly details: unknown;
  readonly raw: unknown;
  readonly retryAfterMs: number | null;
  readonly serverDateMs: number | null;
  readonly networkError: NetworkError | null;
  /** The failure's own code ("CONNECT_TIMEOUT" and the like); null when none is known. */
  readonly errorCode?: string | null;
}

export interface Transport {
  send(request: TransportRequest): Promise<ApiAnswer>;
}
