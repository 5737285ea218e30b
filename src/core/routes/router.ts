// Takes every API request of the pages and decides whether this computer, the last stored reply or the server answers it. There
// is always an answer: a refusal is a reply, never an exception.

import type { Clock, Timers } from '../../contracts/clock.ts';
import type { CacheStore } from '../../contracts/entities.ts';
import { ApiErrorType, type DesktopRequest, RouteKind, type RouterReply } from '../../contracts/requests.ts';
import type { Session, SessionLostReason } from '../../contracts/session.ts';
import type { Transport } from '../../contracts/transport.ts';
import { isAllowedUrl } from '../../rules/routes/allowedUrl.ts';
import { matchRoute, pathOf, queryOf } from '../../rules/routes/matchRoute.ts';
import { OnlineModule } from '../../rules/routes/onlineModules.ts';
import { RouterText } from '../../rules/routes/routerTexts.ts';
import { type DesktopRouteEntry, ROUTES } from '../../rules/routes/routeTable.ts';
import { holdsAny } from '../../rules/session/permissions.ts';
import { isLoyaltyRedeem } from '../../rules/shop/billing/billBody.ts';
import { isBillBodyRoute, withDesktopChannel } from '../../rules/shop/billing/channelType.ts';
import { isRecord, recordOf } from '../../rules/values.ts';
import { isUploadRequest, uploadFileOf } from '../net/multipart.ts';
import { lost, quietly } from '../quietly.ts';
import { type HandlerAnswer, type HandlerContext, type Handlers, isPassThrough } from './handlerTypes.ts';
import { createNetworkPath, type NetworkRequest, type StraightBills } from './networkPath.ts';
import { badRequest, denied, forbidden, localFailure, needsInternet, notAdmin, reauth, uploadTooLarge } from './routerReplies.ts';
import { createUnknownWrites, type UnknownWrites } from './unknownWriteGuard.ts';

export interface RouterDeps {
  readonly routeTable?: readonly DesktopRouteEntry[];
  /** When the table names a handler that is missing here, the request goes to the server. */
  readonly handlers?: Handlers;
  /** Without it every request for the server is answered as offline. */
  readonly transport?: Transport;
  readonly cache?: CacheStore;
  readonly session?: (() => Session | null | undefined) | Session | null;
  readonly clock: Clock;
  readonly timers?: Timers;
  readonly isOnline?: () => boolean;
  readonly mistrust?: () => string | null;
  /** Wakes the upload engine after a local write. */
  readonly nudge?: () => void;
  readonly onSessionLost?: (reason: SessionLostReason) => void;
  readonly unknownWrites?: UnknownWrites;
  readonly straightBills?: StraightBills;
}

export interface Router {
  /** Never rejects. */
  handle(request: DesktopRequest): Promise<RouterReply>;
}

/** The largest file that a page's request may carry. */
export const UPLOAD_LIMIT_BYTES = 10 * 1024 * 1024;

const ONLINE_WHEN: Readonly<Record<NonNullable<DesktopRouteEntry['onlineWhen']>, (body: unknown) => boolean>> = Object.freeze({
  loyaltyRedeem: isLoyaltyRedeem,
});

function savedSomething(reply: HandlerAnswer): boolean {
  if (!reply.ok || !isRecord(reply.data)) return false;
  return String(reply.data.code ?? reply.data.responseCode) === '0';
}

export function createRouter(deps: RouterDeps): Router {
  const { clock, handlers = {}, routeTable = ROUTES, transport } = deps;
  if (typeof clock?.now !== 'function') throw new TypeError('createRouter: clock is required');

  const isOnline = deps.isOnline ?? (() => true);
  const readSession = (): Session | null => (typeof deps.session === 'function' ? deps.session() : deps.session) ?? null;
  const network = createNetworkPath({
    transport,
    cache: deps.cache,
    session: readSession,
    clock,
    timers: deps.timers,
    isOnline,
    mistrust: deps.mistrust,
    onSessionLost: deps.onSessionLost,
    straightBills: deps.straightBills,
    unknownWrites: deps.unknownWrites ?? createUnknownWrites({ transport, clock }),
  });
  const handlerOf = (name: string | undefined) =>
    name !== undefined && Object.hasOwn(handlers, name) ? handlers[name] : undefined;

  async function route(req: DesktopRequest): Promise<RouterReply> {
    const method = req.method ? String(req.method).toUpperCase() : 'GET';
    const path = pathOf(req.url);
    const query = { ...queryOf(req.url), ...recordOf(req.params) };
    const body = isBillBodyRoute(method, path) ? withDesktopChannel(req.data) : req.data;
    const session = readSession();
    const match = matchRoute(routeTable, method, req.url);
    const entry: DesktopRouteEntry = match?.entry ?? {
      method: method as DesktopRouteEntry['method'],
      pattern: path,
      kind: RouteKind.Online,
      module: OnlineModule.Other,
    };
    const { deny, permission, guard, onlineWhen, entityType } = entry;
    const request: NetworkRequest = { method, path, query, body, session };

    if (deny) return deny === 'notAdmin' ? notAdmin() : denied();
    if (entry.kind === RouteKind.Local && session && !holdsAny(session, permission)) return forbidden(permission?.[0] ?? null);

    const contextFor = (signedIn: Session): HandlerContext => ({
      req,
      path,
      params: match?.params ?? {},
      query,
      body,
      session: signedIn,
      clock,
      entry,
      online: quietly(isOnline) === true,
    });

    const guardian = entry.kind === RouteKind.Online && session ? handlerOf(guard) : undefined;
    if (guardian && session) {
      // A failing guard never blocks: the server decides.
      const refusal = await Promise.resolve(contextFor(session)).then(guardian).catch(lost(null));
      if (refusal && !isPassThrough(refusal)) return refusal;
    }

    if (entry.kind === RouteKind.Local && onlineWhen && ONLINE_WHEN[onlineWhen](body)) {
      const askForAnother = needsInternet(RouterText.NEEDS_INTERNET_LOYALTY);
      if (!isOnline()) return askForAnother;
      const reply = await network.viaNetwork({ kind: RouteKind.Online }, request);
      const isGone = !reply.ok && reply.error.type === ApiErrorType.NEEDS_INTERNET; // the connection was lost unnoticed
      return isGone ? askForAnother : reply;
    }

    const handler = handlerOf(entry.handler);
    if (entry.kind === RouteKind.Local) {
      if (!handler) return network.viaNetwork({ kind: entityType ? RouteKind.Online : RouteKind.Cache }, request);
      if (!session) return reauth(RouterText.NO_SESSION);
      const answer = await handler(contextFor(session));
      // The record is saved; should waking fail, the engine also runs on its own timer.
      if (entityType && savedSomething(answer)) quietly(() => deps.nudge?.());
      return isPassThrough(answer) ? network.passThrough(entry, answer, request) : answer;
    }

    if (entry.kind === RouteKind.Cache && handler && session) {
      const answer = await Promise.resolve(contextFor(session)).then(handler).catch(lost(null));
      if (isPassThrough(answer)) return network.passThrough(entry, answer, request);
      if (answer) return answer;
    }

    if (isUploadRequest(method, path, body) && (uploadFileOf(body)?.bytes.byteLength ?? 0) > UPLOAD_LIMIT_BYTES) {
      return uploadTooLarge();
    }
    return network.viaNetwork(entry, request);
  }

  async function handle(req: DesktopRequest): Promise<RouterReply> {
    if (!isAllowedUrl(req?.url)) return badRequest();
    try {
      return await route(req);
    } catch (error) {
      return localFailure(error);
    }
  }

  return Object.freeze({ handle });
}
