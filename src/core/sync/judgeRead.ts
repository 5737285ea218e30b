// Decides what the answer to a background read means for all other jobs. A server in trouble starts the wait that all jobs share,
// and a login that is no longer accepted ends the session, but only the one for which the read was sent. A read never ends that
// wait.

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

/** Timeouts and requests that were blocked on this computer are missing here: they say nothing about the server. */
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
