// The control port for tests: faults, the clock, modes, and what another device does. It is separate from the API's port, so that
// the latter can really be closed, and it refuses requests from web pages.

import type { RequestListener, ServerResponse } from 'node:http';
import type { JsonRecord } from '../../src/rules/values.ts';
import { isRecord, numberOf } from '../../src/rules/values.ts';
import type { Endpoint } from '../calls/endpoint.ts';
import type { Pair } from '../http/answer.ts';
import type { Door } from '../http/door.ts';
import type { Faults } from '../http/faults.ts';
import { readBytes, recordOfBytes } from '../http/readBody.ts';
import type { Releases } from '../http/releases.ts';
import type { RequestLog } from '../http/requestLog.ts';
import type { Cloud } from '../state/cloud.ts';
import { endPayment } from '../trade/messageCredits.ts';
import { idOf, textOf } from '../values.ts';
import { fillShop } from './fill.ts';
import { actElsewhere, placeOnlineOrder } from './otherDevice.ts';

export interface ControlDeps {
  readonly cloud: Cloud;
  readonly endpoints: readonly Endpoint[];
  readonly releases: Releases;
  readonly faults: Faults;
  readonly requests: RequestLog;
  readonly api: Door;
  readonly pair: Pair | null;
  /** Replaces all data with fresh demo data. */
  readonly reset: (seed: number) => void;
  readonly onWrite: () => void;
  /** Completes the demo shop's past bills before any data is read. */
  readonly whole: () => void;
}

interface Step {
  readonly body: JsonRecord;
  readonly query: URLSearchParams;
  /** The part of the path after the second slash. */
  readonly id: string;
}

/** The answer, or a text that says what is wrong with the request. */
type Result = JsonRecord | readonly JsonRecord[] | string;

export function createControl(deps: ControlDeps): RequestListener {
  const { cloud, endpoints, releases, faults, requests, api, pair, reset, onWrite, whole } = deps;
  let offlineTimer: NodeJS.Timeout | null = null;

  const online = async () => {
    if (offlineTimer) clearTimeout(offlineTimer);
    offlineTimer = null;
    if (!faults.list().some(({ deed }) => deed.kind === 'offline')) await api.open();
  };

  const steps: Record<string, (step: Step) => Result | Promise<Result>> = {
    'GET state': ({ query }) => {
      const kind = query.get('kind');
      const uuid = query.get('uuid');
      if (kind !== null && uuid === null) return recordsOfKind(cloud, kind, idOf(query.get('businessId')));
      if (kind !== null) return recordOfKind(cloud, kind, uuid ?? '') ?? 'no such record';
      return {
        port: api.port,
        pair,
        updateKey: releases.publicKey,
        seed: cloud.seed,
        now: new Date(cloud.clock.now()).toISOString(),
        offsetMs: cloud.clock.offsetMs,
        modes: cloud.modes,
        counts: Object.fromEntries(Object.entries(cloud.tables).map(([name, table]) => [name, table.count()])),
        faults: faults.list(),
      };
    },
    'GET faults': () => faults.list().map((fault) => ({ ...fault })),
    'POST faults': async ({ body }) => {
      const fault = faults.add(body);
      if (!fault) return 'do.kind is no known fault';
      if (fault.deed.kind === 'offline') {
        await api.shut();
        if (fault.deed.ms > 0) {
          offlineTimer = setTimeout(() => {
            faults.remove(fault.id);
            void online();
          }, fault.deed.ms).unref();
        }
      }
      return { id: fault.id };
    },
    'DELETE faults': async ({ id }) => {
      if (id === '') faults.clear();
      else if (!faults.remove(Number(id))) return 'no such fault';
      await online();
      return {};
    },
    'GET requests': () => requests.list().map((call) => ({ ...call })),
    'DELETE requests': () => {
      requests.clear();
      return {};
    },
    'POST clock': ({ body }) => {
      const { clock } = cloud;
      const wanted = Date.parse(textOf(body.now));
      const away = Number.isFinite(wanted) ? wanted - clock.now() : null;
      if (body.dateOnly === true) clock.dateOffsetMs = away ?? numberOf(body.offsetMs);
      else clock.offsetMs = away === null ? numberOf(body.offsetMs) : clock.offsetMs + away;
      return { offsetMs: clock.offsetMs, dateOffsetMs: clock.dateOffsetMs };
    },
    'POST mode': ({ body }) => {
      if (body.repeat === 'refuse' || body.repeat === 'stored') cloud.modes.repeat = body.repeat;
      if (body.sessionHttp === 200 || body.sessionHttp === 401) cloud.modes.sessionHttp = body.sessionHttp;
      return { ...cloud.modes };
    },
    'POST change': ({ body }) => actElsewhere(cloud, endpoints, body),
    'POST fill': ({ body }) => fillShop(cloud, body),
    'POST reading': ({ body }) => {
      const { readings } = cloud;
      for (const [photoOf, result] of Object.entries(body)) if (isRecord(result)) readings.given.set(photoOf, result);
      if (body.looks !== undefined) readings.looks = numberOf(body.looks);
      return { looks: readings.looks };
    },
    'POST online-order': ({ body }) => placeOnlineOrder(cloud, body),
    'POST payment': ({ body }) =>
      endPayment(cloud, idOf(body.paymentId), body.failed === true ? 'failed' : 'paid') ? {} : 'no such payment',
    'POST call-back': ({ body }) => {
      const { status } = body;
      if (status !== 'called' && status !== 'closed') return 'status must be "called" or "closed"';
      const business = [...cloud.businesses.values()].find(({ callBack }) => callBack?.status === 'new');
      if (!business?.callBack) return 'nobody waits for a call';
      business.callBack = { ...business.callBack, status, handledAt: cloud.clock.now() };
      return { businessId: business.businessId };
    },
    'POST release': ({ body }) => releases.publish(body, cloud.clock.now()),
    'POST end-session': ({ body }) => {
      const user = cloud.users.get(idOf(body.userId));
      if (!user) return 'no such userId';
      if (body.how === 'blocked') user.blocked = true;
      for (const grant of cloud.grants.values()) {
        if (grant.userId === user.userId) grant.ended ??= body.how === '1012' ? 'elsewhere' : 'revoked';
      }
      return {};
    },
    'POST permissions': ({ body }) => {
      const role = cloud.roles.get(idOf(body.roleId));
      if (!role) return 'no such roleId';
      role.functionCode = textOf(body.functionCode);
      return {};
    },
    'GET codes': () => Object.fromEntries([...cloud.codes.values()].map(({ to, otp }) => [to, otp])),
    'POST reset': async ({ body }) => {
      faults.clear();
      requests.clear();
      releases.clear();
      reset(body.seed === undefined ? cloud.seed : numberOf(body.seed));
      await online();
      return { seed: cloud.seed };
    },
  };

  const send = (response: ServerResponse, http: number, body: unknown) => {
    response.writeHead(http, { 'Content-Type': 'application/json; charset=utf-8' });
    response.end(JSON.stringify(body));
  };

  return (request, response) => {
    const serve = async () => {
      if (request.headers.origin !== undefined) return send(response, 403, { error: 'no web page may steer the sandbox' });
      if (!/^application\/json/i.test(request.headers['content-type'] ?? '')) {
        return send(response, 415, { error: 'Content-Type must be application/json' });
      }
      const url = new URL(request.url ?? '/', 'http://localhost');
      const [, name = '', id = ''] = url.pathname.split('/');
      const step = steps[`${request.method} ${name}`];
      const body = recordOfBytes(await readBytes(request));
      if (!step) return send(response, 404, { error: 'unknown control' });
      if (!body) return send(response, 400, { error: 'the body is no JSON record' });
      whole();
      const result = await step({ body, query: url.searchParams, id });
      if (typeof result === 'string') return send(response, 400, { error: result });
      if (request.method !== 'GET') onWrite();
      send(response, 200, result);
    };
    serve().catch((error: unknown) => send(response, 500, { error: String(error) }));
  };
}

function tableOfKind(cloud: Cloud, kind: string) {
  const isBill = kind === 'order' || kind === 'refund';
  return new Map(Object.entries(cloud.tables)).get(isBill ? 'bill' : kind);
}

const recordsOfKind = (cloud: Cloud, kind: string, businessId: number): JsonRecord[] =>
  (tableOfKind(cloud, kind)?.all(businessId) ?? []).map((item) => ({ ...item }));

function recordOfKind(cloud: Cloud, kind: string, uuid: string): JsonRecord | null {
  const table = tableOfKind(cloud, kind);
  for (const businessId of cloud.businesses.keys()) {
    const item = table?.byUuid(businessId, uuid);
    if (item) return { ...item };
  }
  return null;
}
