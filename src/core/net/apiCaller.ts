// Recognises an answer by which the server ended the session, and whether it did so because the user signed in on another device.
// The answer to a call without a token, such as a sign-in, never ends a session.

import type { ApiAnswer, Transport, TransportRequest } from '../../contracts/transport.ts';
import { quietly } from '../quietly.ts';
import { ApiCodes } from './apiAnswer.ts';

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
    const withToken = quietly(hasToken) === true;
    const answer = await transport.send(request);
    const event = sessionEventOf(answer, withToken);
    if (event === 'sessionTerminated') quietly(() => events.onSessionTerminated?.());
    if (event === 'unauthorized') quietly(() => events.onUnauthorized?.());
    return answer;
  }

  return Object.freeze({ call });
}

export function sessionEventOf(answer: ApiAnswer | null | undefined, withToken: boolean): SessionEventName | null {
  if (!answer || answer.networkError !== null || !withToken) return null;
  if (answer.code === ApiCodes.SESSION_TERMINATED) return 'sessionTerminated';
  return (answer.code ?? answer.httpStatus) === ApiCodes.UNAUTHORIZED ? 'unauthorized' : null;
}
