// The part of the router that asks the server. It stores the last good reply of every cached read and answers with that one when
// the server can't. A server's refusal is passed on in the shape that pages know.

import type { Clock, TimerHandle, Timers } from '../../contracts/clock.ts';
import type { CacheStore } from '../../contracts/entities.ts';
import {
  ApiErrorType,
  type HttpMethod,
  makeApiErrorShape,
  type OkReply,
  type RouteEntry,
  RouteKind,
  type RouterReply,
} from '../../contracts/requests.ts';
import { type Session, SessionLostReason, SessionState } from '../../contracts/session.ts';
import { type ApiAnswer, Purpose, type Transport } from '../../contracts/transport.ts';
import { isAllowedUrl } from '../../rules/routes/allowedUrl.ts';
import { pathOf } from '../../rules/routes/matchRoute.ts';
import { needsInternetFor } from '../../rules/routes/needsInternet.ts';
import { OnlineModule } from '../../rules/routes/onlineModules.ts';
import { failedWith, RouterText, UnknownWriteText } from '../../rules/routes/routerTexts.ts';
import type { DesktopRouteEntry } from '../../rules/routes/routeTable.ts';
import { HandoverText } from '../../rules/session/handoverText.ts';
import { isBillBodyRoute } from '../../rules/shop/billing/channelType.ts';
import { type JsonRecord, recordOf } from '../../rules/values.ts';
import { backgroundTimers } from '../clock/backgroundTimers.ts';
import { ApiCodes } from '../net/apiAnswer.ts';
import { isOtherSession } from '../net/otherSession.ts';
import { lost, noteLoss, quietly } from '../quietly.ts';
import type { PassThroughAnswer } from './handlerTypes.ts';
import { cacheKeyOf, keepReply } from './replyCache.ts';
import { mistrustText, needsInternet, noAnswer, reauth } from './routerReplies.ts';
import { isTrackedWrite, isUnknownOutcome, type UnknownWrites, unknownReply } from './unknownWriteGuard.ts';

export interface NetworkPathDeps {
  readonly transport?: Transport;
  readonly cache?: CacheStore;
  readonly session: () => Session | null;
  readonly clock: Clock;
  readonly timers?: Timers;
  readonly isOnline: () => boolean;
  /** The error code of the certificate check when the server was last asked; null when it was trusted or nothing answered. */
  readonly mistrust?: () => string | null;
  readonly onSessionLost?: (reason: SessionLostReason) => void;
  readonly unknownWrites: UnknownWrites;
  readonly straightBills?: StraightBills;
}

/** Sends the new bills and refunds that can't wait in the outbox. */
export interface StraightBills {
  /** Posts the bill in the shift that is open now, and brings what the server has accepted into this till's own tables. */
  send(body: unknown, session: Session, post: (body: unknown) => Promise<ApiAnswer>): Promise<ApiAnswer>;
}

export interface NetworkRequest {
  readonly method: string;
  readonly path: string;
  readonly query: Readonly<Record<string, unknown>>;
  readonly body: unknown;
  readonly session: Session | null;
  readonly timeoutMs?: number;
  /** The caller has an answer of its own when the server is slow or out of reach. */
  readonly hasFallback?: boolean;
}

export type NetworkEntry = Pick<DesktopRouteEntry, 'kind' | 'isMessage'>;

export interface NetworkPath {
  viaNetwork(entry: NetworkEntry, request: NetworkRequest): Promise<RouterReply>;
  passThrough(entry: Pick<RouteEntry, 'kind'>, answer: PassThroughAnswer, request: NetworkRequest): Promise<RouterReply>;
}

export interface MappedAnswer {
  readonly reply: RouterReply;
  /** The server did not decide; a stored reply may answer instead. */
  readonly unavailable: boolean;
}

/** Compared as texts, since codes arrive as numbers and as texts. */
const ELSEWHERE = String(ApiCodes.SESSION_TERMINATED);
const UNAUTHORIZED = String(ApiCodes.UNAUTHORIZED);

const codeOf = (body: JsonRecord): string | null => {
  const code = body.code ?? body.responseCode;
  return code == null ? null : String(code);
};
const wordsOf = (body: JsonRecord): string | null =>
  typeof body.message === 'string' && body.message !== '' ? body.message : null;

export function mapAnswer(answer: ApiAnswer, path: string, lost: (reason: SessionLostReason) => void): MappedAnswer {
  if (answer.networkError) return { reply: noAnswer(answer), unavailable: true };

  const status = answer.httpStatus;
  const body = recordOf(answer.raw);
  const code = codeOf(body);
  const isSignIn = /\/account\/(logon|signout)/i.test(path);
  const sessionEnded = (words: string): MappedAnswer => {
    const elsewhere = code === ELSEWHERE;
    lost(elsewhere ? SessionLostReason.LoggedInElsewhere : SessionLostReason.Unauthorized);
    return { reply: reauth(elsewhere ? HandoverText.elsewhereMessage : words), unavailable: false };
  };
  const refused = (unavailable: boolean, ...shape: Parameters<typeof makeApiErrorShape>): MappedAnswer => ({
    reply: { ok: false, error: makeApiErrorShape(...shape) },
    unavailable,
  });

  if (status === 401 && !isSignIn) return sessionEnded(RouterText.REAUTH_REQUIRED);
  if (status === 403) {
    return refused(false, wordsOf(body) ?? RouterText.FORBIDDEN, ApiErrorType.FORBIDDEN, {
      code: code ?? status,
      accessCode: body.accessCode ? String(body.accessCode) : null,
      status,
    });
  }
  if (status === 503) {
    return refused(true, wordsOf(body) ?? RouterText.SERVER_BUSY, ApiErrorType.SERVER_BUSY, {
      code: String(body.code ?? ApiCodes.SERVER_BUSY),
      status,
      retryable: true,
    });
  }
  if (status === 429) {
    return refused(false, wordsOf(body) ?? RouterText.RATE_LIMITED, ApiErrorType.RATE_LIMITED, {
      code: String(body.code ?? status),
      status,
      reason: body.reason ? String(body.reason) : null,
    });
  }
  if (status !== null && (status < 200 || status > 299)) {
    return refused(status >= 500, failedWith(status), ApiErrorType.API_ERROR, {
      code: status,
      status,
      retryable: status >= 500,
    });
  }
  if (code !== null) {
    const ended = code === ELSEWHERE || code === UNAUTHORIZED;
    if (ended && !isSignIn) return sessionEnded(wordsOf(body) ?? RouterText.REAUTH_REQUIRED);
    return { reply: { ok: true, data: answer.raw, meta: { source: 'network' } }, unavailable: false };
  }
  return refused(status === null, failedWith(status), ApiErrorType.API_ERROR, {
    code: status,
    status,
    retryable: status === null,
  });
}

/** How long a screen waits for the server when this computer has an answer too. A later reply is only stored for next time. */
const STAND_IN_AFTER_MS = 4_000;
/** These modules always wait for a slow server: in a stored reply, this morning's takings would pass for the evening's. */
const WAITED_FOR: ReadonlySet<string> = new Set([OnlineModule.Reports, OnlineModule.Dashboard, OnlineModule.Insights]);

export function createNetworkPath(deps: NetworkPathDeps): NetworkPath {
  const { transport, cache, clock, timers = backgroundTimers, unknownWrites } = deps;
  let changedAt = 0; // when the server last answered a change made here: replies stored before that lack the change

  async function orAfterAWhile(reply: Promise<RouterReply>, standIn: () => RouterReply | null): Promise<RouterReply> {
    let timer: TimerHandle | undefined;
    const late = new Promise<null>((done) => {
      timer = timers.setTimeout(() => done(null), STAND_IN_AFTER_MS);
    });
    try {
      return (await Promise.race([reply, late])) ?? standIn() ?? (await reply);
    } finally {
      timers.clearTimeout(timer);
    }
  }

  /** The text for a request without an answer. It doesn't blame the internet when only the certificate was not trusted. */
  const wordsFor = (offline: string): string => {
    const mistrust = deps.mistrust?.() ?? null;
    return mistrust === null ? offline : mistrustText(mistrust);
  };

  async function viaNetwork(entry: NetworkEntry, request: NetworkRequest): Promise<RouterReply> {
    const { method, path, body, session, timeoutMs, hasFallback } = request;
    // `whole`: the page changes a part of the record and sends all of it back, so a stored reply would undo newer changes.
    const { whole, ...query } = request.query;
    const cacheKey = entry.kind === RouteKind.Cache ? cacheKeyOf(session?.businessId, method, path, query, body) : null;
    const stored = (): OkReply | null => {
      const row = cacheKey === null || whole ? null : cache?.get(cacheKey);
      return row ? { ok: true, data: row.reply, meta: { stale: true, cachedAt: row.at, source: 'cache' } } : null;
    };
    /**
     * The answer in place of a slow server. Never a reply from before the last change made here: an employee who was just saved
     * would be missing there, and be entered a second time.
     */
    const standIn = (): RouterReply | null => {
      const kept = stored();
      if (kept) return Number(kept.meta?.cachedAt) >= changedAt ? kept : null;
      return hasFallback ? offline() : null;
    };
    const { module, message } = needsInternetFor(method, path);
    const offline = () => needsInternet(wordsFor(message), module);

    const ended = !session || session.state === SessionState.Reauth || session.state === SessionState.Terminated;
    if (ended && !/\/account\/(logon|register)/i.test(path)) {
      return stored() ?? reauth(session ? RouterText.REAUTH_REQUIRED : RouterText.NO_SESSION);
    }
    if (!transport || !deps.isOnline()) return stored() ?? offline();

    const tracked = entry.kind !== RouteKind.Cache && isTrackedWrite(method, path);
    if (tracked) {
      try {
        const known = await unknownWrites.beforeSend(method, path, body, session, module);
        if (known) return known;
      } catch (error) {
        noteLoss(error);
        return unknownReply(UnknownWriteText.STILL_CHECKING, module);
      }
    }

    const straight = session && method === 'POST' && isBillBodyRoute(method, path) ? deps.straightBills : undefined;
    const askedAt = clock.now();
    const post = (sentBody: unknown) =>
      transport.send({
        method: method as HttpMethod,
        path,
        purpose: Purpose.Online,
        ...(Object.keys(query).length > 0 && { params: query }),
        ...(sentBody != null && method !== 'GET' && { body: sentBody }),
        ...(timeoutMs !== undefined && { timeoutMs }),
      });
    const sent = session && straight ? straight.send(body, session, post) : post(body);
    const reply = sent.catch(lost(null)).then((answer) => {
      if (tracked || (module === OnlineModule.Profile && method !== 'GET')) changedAt = clock.now();
      return replyTo(answer);
    });
    if (timeoutMs !== undefined || whole || WAITED_FOR.has(module)) return reply;
    return orAfterAWhile(reply, standIn);

    function replyTo(answer: ApiAnswer | null): RouterReply {
      if (!answer) return stored() ?? offline();

      // The page is also told "may have been saved" for a bill or refund that the server may have booked, and for a message:
      // whoever presses again would book it or send it twice.
      const mayBeBooked = entry.kind !== RouteKind.Cache && isBillBodyRoute(method, path);
      if ((tracked || mayBeBooked || entry.isMessage) && isUnknownOutcome(answer)) {
        if (tracked) quietly(() => unknownWrites.note(method, path, body, session));
        return unknownReply(UnknownWriteText.MAYBE_SAVED, module);
      }

      const { reply, unavailable } = mapAnswer(answer, path, (reason) => {
        if (!isOtherSession(session, deps.session())) quietly(() => deps.onSessionLost?.(reason));
      });
      if (reply.ok) {
        if (cacheKey !== null && answer.ok) {
          quietly(() => cache && keepReply(cache, cacheKey, answer.raw, { askedAt, now: clock.now() }));
        }
        return reply;
      }
      if (!unavailable) return reply;
      return stored() ?? (reply.error.type === ApiErrorType.NEEDS_INTERNET ? offline() : reply);
    }
  }

  async function passThrough(
    entry: Pick<RouteEntry, 'kind'>,
    answer: PassThroughAnswer,
    request: NetworkRequest,
  ): Promise<RouterReply> {
    const { timeoutMs, offlineMessage, fallback, merge, isPatient = false } = answer;
    const limited = typeof timeoutMs === 'number' && Number.isFinite(timeoutMs) && timeoutMs > 0;
    const { timeoutMs: _, ...call } = request;
    const result = await viaNetwork(
      { ...entry, kind: answer.kind === 'online' ? RouteKind.Online : RouteKind.Cache },
      {
        ...call,
        path: typeof answer.path === 'string' && isAllowedUrl(answer.path) ? pathOf(answer.path) : request.path,
        ...(limited && { timeoutMs }),
        hasFallback: fallback !== undefined && !isPatient,
      },
    );
    if (result.ok) return (merge && quietly(() => merge(result))) ?? result;
    if (result.error.type === ApiErrorType.NEEDS_INTERNET && offlineMessage) {
      return needsInternet(wordsFor(offlineMessage), result.error.reason);
    }
    if (fallback === undefined || result.error.type === ApiErrorType.FORBIDDEN) return result;
    return (typeof fallback === 'function' ? quietly(fallback) : fallback) ?? result;
  }

  return Object.freeze({ viaNetwork, passThrough });
}
