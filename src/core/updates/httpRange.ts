// Fetches a file of the update folder, or a piece of it, with the data worker's HTTP client: only from the folder's own host, and
// without following redirects to others.

import { NetworkError } from '../../contracts/transport.ts';
import { isLoopbackOrigin } from '../config/addresses.ts';
import type { HttpClient, HttpFailure } from '../net/httpClient.ts';
import { DenyReason } from '../net/originGuard.ts';

export interface RangeRequest {
  readonly url: string;
  readonly allowedOrigin: string;
  /** First and last byte; without a start the whole file is asked for. */
  readonly start?: number;
  readonly end?: number;
  readonly maxBytes: number;
  readonly timeoutMs?: number;
}

export interface RangeAnswer {
  readonly status: number;
  readonly bytes: Uint8Array;
  /** The size of the whole file, if the server sends it. */
  readonly total: number | null;
}

/** Fails with a code: BAD_URL, BLOCKED, TOO_LARGE, TIMEOUT or the connection's own. */
export type FetchRange = (request: RangeRequest) => Promise<RangeAnswer>;

export const RANGE_TIMEOUT_MS = 30_000;

export function createHttpRange(request: HttpClient): FetchRange {
  return async ({ url, allowedOrigin, start, end, maxBytes, timeoutMs = RANGE_TIMEOUT_MS }) => {
    // Releases are signed, but without encryption anybody on the network could keep offering an old one.
    if (URL.canParse(url) && !url.startsWith('https:') && !isLoopbackOrigin(url)) throw failure('BLOCKED');
    const answer = await request({
      url,
      profile: { allowedOrigins: [allowedOrigin] },
      headers: {
        'Accept-Encoding': 'identity',
        'Cache-Control': 'no-cache',
        ...(start !== undefined && { Range: `bytes=${start}-${end ?? ''}` }),
      },
      maxBodyBytes: maxBytes,
      totalTimeoutMs: timeoutMs,
      binary: true,
    });
    if (answer.networkError !== undefined) throw failure(codeOf(answer));
    const total = /\/(\d+)$/.exec(answer.headers['content-range'] ?? '')?.[1];
    return {
      status: answer.httpStatus,
      bytes: answer.bodyBytes ?? new Uint8Array(),
      total: total === undefined ? null : Number(total),
    };
  };
}

function codeOf({ networkError, errorCode, blockedReason }: HttpFailure): string {
  if (networkError === NetworkError.Blocked) return blockedReason === DenyReason.InvalidUrl ? 'BAD_URL' : 'BLOCKED';
  if (networkError === NetworkError.Timeout) return 'TIMEOUT';
  return errorCode === 'BODY_TOO_LARGE' ? 'TOO_LARGE' : (errorCode ?? networkError);
}

const failure = (code: string) => Object.assign(new Error(`The update folder could not be read: ${code}`), { code });
