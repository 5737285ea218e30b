// What the answer to a read in the background means for everybody else. A server in trouble starts the one wait that all jobs
// share, and an ended login ends the session, but only the one that the read was sent for. No read ever ends that wait.

import { SessionLostReason } from '../../contracts/session.ts';
import { type ApiAnswer, NetworkError } from '../../contracts/transport.ts';
import { ApiCodes } from '../net/apiAnswer.ts';
import { isUnavailable } from '../net/reachability.ts';
import type { ServerBackoff } from './serverBackoff.ts';

export interface ReadListeners {
  readonly backoff?: Pick<ServerBackoff, 'onUnavailable'>;
  readonly onSessionLost?: (reason: SessionLostReason) => void;
  /** Whether another session has begun since the read was sent. */
  readonly isOutdated: () => boolean;
}

export type ReadVerdict =
  | { readonly kind: 'ok' | 'refused' | 'noAnswer' | 'unavailable' | 'outdated' }
  | { readonly kind: 'sessionLost'; readonly reason: SessionLostReason };

/** A slow answer or a request stopped on this computer says nothing about the server. */
const UNREACHABLE: readonly NetworkError[] = [NetworkError.Offline, NetworkError.Reset, NetworkError.Untrusted];

export function judgeRead(answer: ApiAnswer, { backoff, onSessionLost, isOutdated }: ReadListeners): ReadVerdict {
  const { networkError, httpStatus, code } = answer;
  if (networkError !== null) {
    if (UNREACHABLE.includes(networkError)) backoff?.onUnavailable(null, { serverAnswered: false });
    return { kind: 'noAnswer' };
  }
  if (isUnavailable(httpStatus ?? 0) || code === ApiCodes.SERVER_BUSY) {
    backoff?.onUnavailable(answer.retryAfterMs, { serverAnswered: true });
    return { kind: 'unavailable' };
  }
  const isElsewhere = code === ApiCodes.SESSION_TERMINATED;
  if (isElsewhere || code === ApiCodes.UNAUTHORIZED || httpStatus === ApiCodes.UNAUTHORIZED) {
    if (isOutdated()) return { kind: 'outdated' };
    const reason = isElsewhere ? SessionLostReason.LoggedInElsewhere : SessionLostReason.Unauthorized;
    onSessionLost?.(reason);
    return { kind: 'sessionLost', reason };
  }
  return { kind: answer.ok ? 'ok' : 'refused' };
}
