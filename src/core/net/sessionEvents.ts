// Tells from an answer whether the server ended the session, and whether because the user signed in on another device. A call
// that went out without a token, such as a sign-in, can't end anything.

import type { ApiAnswer, Transport, TransportRequest } from '../../contracts/transport.ts';

export const SessionCode = Object.freeze({ UNAUTHORIZED: 401, SESSION_TERMINATED: 1012 });

export type SessionEventName = 'sessionTerminated' | 'unauthorized';

export interface ApiCallerDeps {
  readonly transport: Transport;
  readonly hasToken: () => boolean;
  readonly events?: { readonly onUnauthorized?: () => void; readonly onSessionTerminated?: () => void };
}

export interface ApiCaller {
  call(request: TransportRequest): Promise<ApiAnswer>;
}

export function createApiCaller({ transport, hasToken, events = {} }: ApiCallerDeps): ApiCaller {
  if (typeof transport?.send !== 'function') throw new TypeError('createApiCaller needs a transport');
  if (typeof hasToken !== 'function') throw new TypeError('createApiCaller needs hasToken()');

  async function call(request: TransportRequest): Promise<ApiAnswer> {
    const withToken = attempt(hasToken) === true;
    const answer = await transport.send(request);
    const event = sessionEventOf(answer, withToken);
    if (event === 'sessionTerminated') attempt(() => events.onSessionTerminated?.());
    if (event === 'unauthorized') attempt(() => events.onUnauthorized?.());
    return answer;
  }

  return Object.freeze({ call });
}

export function sessionEventOf(answer: ApiAnswer | null | undefined, withToken: boolean): SessionEventName | null {
  if (!answer || answer.networkError !== null || !withToken) return null;
  if (answer.code === SessionCode.SESSION_TERMINATED) return 'sessionTerminated';
  const ended = answer.code === SessionCode.UNAUTHORIZED || (answer.code === null && answer.httpStatus === 401);
  return ended ? 'unauthorized' : null;
}

/** A caller's own function that fails never changes the answer. */
function attempt<T>(step: () => T): T | undefined {
  try {
    return step();
  } catch {
    return undefined;
  }
}
