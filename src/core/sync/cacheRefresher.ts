// Refreshes the stored replies that screens show when the internet is gone: without this, each would be as old as the last visit
// to its screen. Runs after a full pull and when the server is back; after a full pull it also fetches what the setup screens
// read, even if nobody has opened them yet. The first sign of a server in trouble ends the run.

import type { Clock } from '../../contracts/clock.ts';
import type { CacheStore } from '../../contracts/entities.ts';
import type { Log } from '../../contracts/log.ts';
import { type HttpMethod, type RouteEntry, RouteKind } from '../../contracts/requests.ts';
import { type Session, type SessionLostReason, SessionState } from '../../contracts/session.ts';
import type { StorageDriver } from '../../contracts/storageDriver.ts';
import { Purpose, type Transport } from '../../contracts/transport.ts';
import { matchRoute } from '../../rules/routes/matchRoute.ts';
import { isRecord, type JsonRecord } from '../../rules/values.ts';
import { isOtherSession } from '../net/otherSession.ts';
import { lost } from '../quietly.ts';
import { cacheKeyOf, keepReply } from '../routes/replyCache.ts';
import { judgeRead } from './judgeRead.ts';
import type { ServerBackoff } from './serverBackoff.ts';

export interface CacheRefresherDeps {
  readonly driver: Pick<StorageDriver, 'all'>;
  readonly cache: Pick<CacheStore, 'get' | 'put'>;
  readonly transport: Transport;
  readonly routeTable: readonly RouteEntry[];
  readonly getSession: () => Session | null | undefined;
  readonly clock: Pick<Clock, 'now'>;
  readonly backoff?: Pick<ServerBackoff, 'isActive' | 'onUnavailable'>;
  readonly onSessionLost?: (reason: SessionLostReason) => void;
  readonly maxPerRun?: number;
  readonly prefetch?: readonly string[];
  readonly log?: Log;
  /** Before each write. */
  readonly pause?: () => Promise<unknown>;
}

export interface RefreshResult {
  readonly refreshed: number;
  readonly refused: number;
  /** The run ended before all replies were refreshed. */
  readonly stopped: boolean;
  readonly skipped?: 'noSession' | 'backoff';
}

export interface CacheRefresher {
  refresh(options?: { readonly prefetch?: boolean }): Promise<RefreshResult>;
}

/** A request, read back from the key of its stored reply; the path is in lower case. */
export interface CachedRequest {
  readonly businessId: number;
  readonly method: string;
  readonly path: string;
  readonly query?: JsonRecord;
  readonly body?: unknown;
}

/** The setup screens' requests without parameters, fetched in advance so that these screens work offline from the first day. */
export const PREFETCH_ROUTES: readonly string[] = Object.freeze([
  '/v1/Business/Setting',
  '/v1/Business/Detail',
  '/V1/Role/list',
  '/v3/Employee/list',
  '/v3/list/DiningOption',
  '/v1/list/Unit',
  '/v3/list/Expense/Category',
  '/v3/list/Expense/PaymentType',
  '/v1/list/CustomerLedger/PaymentType',
]);
/** Only the newest replies are refreshed in a run; an older one is refreshed when its screen opens. */
const MAX_REFRESH_PER_RUN = 30;

interface Job extends Pick<CachedRequest, 'path' | 'query' | 'body'> {
  readonly key: string;
  readonly method: HttpMethod;
}

type JobResult = 'refreshed' | 'refused' | 'stopped';

/** Undefined when the text is neither empty nor JSON. */
function partOf(text: string): { readonly value: unknown } | undefined {
  if (text === '') return { value: undefined };
  try {
    return { value: JSON.parse(text) };
  } catch {
    return undefined;
  }
}

export function parseCacheKey(key: unknown): CachedRequest | null {
  const [, business, method, path, rest] = /^([^|]*)\|([^| ]*) ([^|]*)\|(.*)$/s.exec(typeof key === 'string' ? key : '') ?? [];
  const businessId = Number(business);
  if (method === undefined || path === undefined || rest === undefined || !Number.isFinite(businessId)) return null;
  // A text in the query may contain the divider too: the right one is the first at which both sides can be parsed.
  for (let at = rest.indexOf('|'); at >= 0; at = rest.indexOf('|', at + 1)) {
    const query = partOf(rest.slice(0, at));
    const body = partOf(rest.slice(at + 1));
    if (!query || !body || !(query.value === undefined || isRecord(query.value))) continue;
    return {
      businessId,
      method,
      path,
      ...(query.value !== undefined && { query: query.value }),
      ...(body.value !== undefined && { body: body.value }),
    };
  }
  return null;
}

export function createCacheRefresher(deps: CacheRefresherDeps): CacheRefresher {
  const { driver, cache, transport, routeTable, getSession, clock, backoff, log = () => {} } = deps;
  if (!driver || !cache || !transport || !routeTable || typeof getSession !== 'function' || !clock) {
    throw new TypeError('createCacheRefresher: missing dependency');
  }
  const { maxPerRun = MAX_REFRESH_PER_RUN, prefetch: prefetchRoutes = PREFETCH_ROUTES, pause = async () => {} } = deps;

  function activeSession(): Session | null {
    const session = getSession();
    return session?.state === SessionState.Active ? session : null;
  }

  /** Null for a route whose replies are not kept, or no longer. */
  function cachedMethodOf(method: string, path: string): HttpMethod | null {
    const entry = matchRoute(routeTable, method, path)?.entry;
    return entry?.kind === RouteKind.Cache ? entry.method : null;
  }

  function storedKeys(businessId: number): string[] {
    const sql = 'SELECT key FROM http_cache WHERE key >= ? AND key < ? ORDER BY cachedAt DESC';
    const afterDivider = String.fromCharCode('|'.charCodeAt(0) + 1);
    return driver.all<{ key: string }>(sql, [`${businessId}|`, `${businessId}${afterDivider}`]).map(({ key }) => key);
  }

  function jobsOf(businessId: number, prefetch: boolean): Job[] {
    const jobs = new Map<string, Job>();
    for (const path of prefetch ? prefetchRoutes : []) {
      const key = cacheKeyOf(businessId, 'GET', path);
      if (cachedMethodOf('GET', path)) jobs.set(key, { key, method: 'GET', path });
    }
    const most = Math.max(maxPerRun, prefetch ? prefetchRoutes.length : 0);
    for (const key of storedKeys(businessId)) {
      if (jobs.size >= most) break;
      const request = jobs.has(key) ? null : parseCacheKey(key);
      const method = request && cachedMethodOf(request.method, request.path);
      if (method) jobs.set(key, { ...request, key, method });
    }
    return [...jobs.values()].slice(0, most);
  }

  async function refreshOne({ key, method, path, query, body }: Job, session: Session): Promise<JobResult> {
    const askedAt = clock.now();
    const answer = await transport.send({
      method,
      path,
      purpose: Purpose.Pull,
      ...(query && Object.keys(query).length > 0 && { params: query }),
      ...(method !== 'GET' && body !== undefined && { body }),
    });
    const { kind } = judgeRead(answer, { ...deps, isOutdated: () => isOtherSession(session, getSession()) });
    if (kind === 'refused') return 'refused';
    if (kind !== 'ok') return 'stopped';
    await pause();
    // A screen may have stored a newer reply during the pause, with the latest change of the shop's settings: that one stays.
    keepReply(cache, key, answer.raw, { askedAt, now: clock.now() });
    return 'refreshed';
  }

  return Object.freeze({
    async refresh({ prefetch = false } = {}) {
      const counts = { refreshed: 0, refused: 0 };
      const signedIn = activeSession();
      if (!signedIn) return { ...counts, stopped: false, skipped: 'noSession' };
      if (backoff?.isActive()) return { ...counts, stopped: false, skipped: 'backoff' };
      const { businessId } = signedIn;

      let stopped = false;
      for (const job of jobsOf(businessId, prefetch)) {
        const session = activeSession();
        const isSameShop = session?.businessId === businessId;
        const result = isSameShop ? await refreshOne(job, session).catch(lost<JobResult>('stopped')) : 'stopped';
        if (result === 'stopped') {
          stopped = true;
          break;
        }
        counts[result] += 1;
      }
      log('cache-refresh', { ...counts, stopped });
      return { ...counts, stopped };
    },
  } satisfies CacheRefresher);
}
