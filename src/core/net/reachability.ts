// Derives the connection state that the till shows from the results of real requests, not from what the operating system says
// about a cable. Two failures in a row count as an outage. A request that timed out or got a server error may concern one service
// alone, such as the online orders, so there a probe decides. When uploads go on after an outage is the sync engine's decision: a
// server that answers again isn't a healthy one yet.

import { type ApiAnswer, NetworkError, Purpose, type Transport } from '../../contracts/transport.ts';
import { noteLoss } from '../quietly.ts';
import { ApiCodes } from './apiAnswer.ts';

export const ConnectivityState = Object.freeze({
  Online: 'Online',
  /** The network is up, the server isn't reachable. */
  ServerUnreachable: 'ServerUnreachable',
  Offline: 'Offline',
});
export type ConnectivityState = (typeof ConnectivityState)[keyof typeof ConnectivityState];

export interface ReachabilityListeners {
  state: (state: ConnectivityState) => void;
  serverBack: () => void;
  /** Called at the first failure while the state is Online; the listener sends a probe, which decides. */
  serverDoubted: () => void;
}

export interface Reachability {
  readonly state: ConnectivityState;
  /** Whether a user's online request may be sent. Right after the network returns, it also shows whether the server answers. */
  readonly canTry: boolean;
  /** The network is up, and it isn't known yet whether the server can be reached over it. */
  readonly isUnverified: boolean;
  readonly isDoubtful: boolean;
  /** The error code of the certificate check when the last answer was not trusted, else null. */
  readonly mistrust: string | null;
  onNetwork(available: boolean): void;
  /** `isProbe`: the request was only sent to learn whether the server answers. */
  onAnswer(answer: ApiAnswer | null | undefined, isProbe?: boolean): void;
  /** How long the server asked to be left alone; null while the state is Online. */
  retryAfterHintMs(): number | null;
  /** Returns a function that removes the listener. */
  on<Name extends keyof ReachabilityListeners>(name: Name, listener: ReachabilityListeners[Name]): () => void;
}

export const FAILURES_TO_GO_OFFLINE = 2;
/** This request changes nothing and needs no session. */
export const DEFAULT_PROBE_PATH = '/v1/AppUpdate/0';
const PROBE_TIMEOUT_MS = 10_000;

export function createReachability(): Reachability {
  let network = true;
  let server: 'Unknown' | 'Reachable' | 'Unreachable' = 'Unknown';
  let failuresInRow = 0;
  /** From the loss of the network until the server answers again. */
  let awaitingAnswer = false;
  let retryAfter: number | null = null;
  let mistrust: string | null = null;
  let state: ConnectivityState = ConnectivityState.Online;
  const listeners: { readonly [Name in keyof ReachabilityListeners]: Set<ReachabilityListeners[Name]> } = {
    state: new Set(),
    serverBack: new Set(),
    serverDoubted: new Set(),
  };

  const showsOnline = () => network && server !== 'Unreachable' && !awaitingAnswer;

  function stateNow(): ConnectivityState {
    if (server === 'Reachable') return ConnectivityState.Online;
    if (!network) return ConnectivityState.Offline;
    return server === 'Unreachable' || awaitingAnswer ? ConnectivityState.ServerUnreachable : ConnectivityState.Online;
  }

  function publish(): void {
    const next = stateNow();
    if (next === state) return;
    state = next;
    callAll(listeners.state, next);
  }

  function onNoResponse(): void {
    const isFirst = showsOnline() && failuresInRow === 0;
    failuresInRow = showsOnline() ? failuresInRow + 1 : FAILURES_TO_GO_OFFLINE;
    if (failuresInRow >= FAILURES_TO_GO_OFFLINE) server = 'Unreachable';
    publish();
    if (isFirst) callAll(listeners.serverDoubted);
  }

  function onUnavailable(retryAfterMs: number | null): void {
    failuresInRow = FAILURES_TO_GO_OFFLINE;
    server = 'Unreachable';
    retryAfter = retryAfterMs;
    publish();
  }

  function onServiceFailed(): void {
    if (!showsOnline() || failuresInRow === 0) onNoResponse(); // otherwise a probe is under way
  }

  function onAnswered(): void {
    const isBack = server === 'Unreachable' || awaitingAnswer;
    failuresInRow = 0;
    server = 'Reachable';
    network = true;
    awaitingAnswer = false;
    retryAfter = null;
    publish();
    if (isBack) callAll(listeners.serverBack);
  }

  function onNetwork(available: boolean): void {
    const isUp = available === true;
    if (isUp !== network) {
      server = 'Unknown';
      failuresInRow = 0;
      if (!isUp) awaitingAnswer = true;
      network = isUp;
    }
    publish();
  }

  function onAnswer(answer: ApiAnswer | null | undefined, isProbe = false): void {
    // A request that was never sent says nothing about the server.
    if (!answer || answer.networkError === NetworkError.Blocked || answer.networkError === NetworkError.PushDisabled) return;
    mistrust = answer.networkError === NetworkError.Untrusted ? (answer.errorCode ?? '') : null;
    if (isServed(answer)) onAnswered();
    else if (isProbe && answer.httpStatus !== null) onUnavailable(answer.retryAfterMs);
    else if (!isProbe && hasReached(answer)) onServiceFailed();
    else onNoResponse();
  }

  function on<Name extends keyof ReachabilityListeners>(name: Name, listener: ReachabilityListeners[Name]): () => void {
    const group = listeners[name];
    if (!group) throw new Error(`Unknown reachability event: ${String(name)}`);
    group.add(listener);
    return () => void group.delete(listener);
  }

  return Object.freeze({
    get state() {
      return state;
    },
    get canTry() {
      return network && server !== 'Unreachable';
    },
    get isUnverified() {
      return network && server === 'Unknown';
    },
    get isDoubtful() {
      return showsOnline() && failuresInRow === 1;
    },
    get mistrust() {
      return mistrust;
    },
    onNetwork,
    onAnswer,
    retryAfterHintMs: () => (state === ConnectivityState.Online ? null : retryAfter),
    on,
  });
}

/** Sends one probe and hands its answer to `reachability`; true when the server takes requests. */
export async function probeOnce(
  transport: Transport,
  reachability: Pick<Reachability, 'onAnswer'>,
  path: string = DEFAULT_PROBE_PATH,
  timeoutMs: number = PROBE_TIMEOUT_MS,
): Promise<boolean> {
  const answer = await transport.send({ method: 'GET', path, purpose: Purpose.Probe, timeoutMs });
  reachability.onAnswer(answer, true);
  return isServed(answer);
}

/** The server answered, and neither failed nor was too busy. */
export const isServed = ({ networkError, httpStatus, code }: ApiAnswer): boolean =>
  networkError === null && httpStatus !== null && !isServerError(httpStatus) && code !== ApiCodes.SERVER_BUSY;

/** The request arrived, even if the answer was an error or never came. */
const hasReached = ({ networkError, httpStatus, errorCode }: ApiAnswer) =>
  networkError === null ? httpStatus !== null : networkError === NetworkError.Timeout && errorCode !== 'CONNECT_TIMEOUT';

/** The statuses that a proxy or tunnel sends when the API behind it doesn't answer, and the API itself when it is busy. */
export function isGatewayError(httpStatus: number): boolean {
  return (httpStatus >= 502 && httpStatus <= 504) || (httpStatus >= 520 && httpStatus <= 530);
}

/** An answer that doesn't prove the server reachable. */
export function isServerError(httpStatus: number): boolean {
  return httpStatus >= 500 || httpStatus === 408;
}

/** Takes an HTTP status or an API code. True = the server is unavailable, which never means that the request is wrong. */
export function isUnavailable(statusOrCode: number): boolean {
  return isGatewayError(statusOrCode) || statusOrCode === ApiCodes.SERVER_BUSY;
}

/** A listener that fails stops neither the others nor the change of state. */
function callAll<Args extends unknown[]>(listeners: ReadonlySet<(...args: Args) => void>, ...args: Args): void {
  for (const listener of [...listeners]) {
    try {
      listener(...args);
    } catch (error) {
      noteLoss(error);
    }
  }
}
