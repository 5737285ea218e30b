// Handles one call from its first byte to the last: reads it, applies a fault if one matches, and answers. An endpoint runs
// without a pause, so a fault can happen before or after its work, but never in the middle.

import type { IncomingMessage, RequestListener, ServerResponse } from 'node:http';
import { setTimeout as wait } from 'node:timers/promises';
import { matchRoute } from '../../src/rules/routes/matchRoute.ts';
import { isRecord, type JsonRecord, utcStamp } from '../../src/rules/values.ts';
import type { Entity, Reply } from '../calls/endpoint.ts';
import { Code, httpOfCode, refusal } from '../calls/replies.ts';
import type { Cloud } from '../state/cloud.ts';
import { idOf, textOf } from '../values.ts';
import { type AnswerDeps, createAnswer } from './answer.ts';
import type { Deed, Faults } from './faults.ts';
import { readBytes, recordOfBytes } from './readBody.ts';
import type { RequestLog } from './requestLog.ts';
import { uploadedFileOf } from './uploadedFile.ts';

export interface ApiDeps extends AnswerDeps {
  readonly faults: Faults;
  readonly requests: RequestLog;
  /** Put before every path; empty or "/" and segments. */
  readonly basePath: string;
  /** After each call that may have changed something. */
  readonly onWrite: () => void;
}

const TABLE_OF: Readonly<Partial<Record<Entity, 'customer' | 'ledger' | 'product'>>> = Object.freeze({
  customer: 'customer',
  ledger: 'ledger',
  product: 'product',
});

/** The uuid of the record that a call is about; some bodies only contain the record's server id. */
function uuidOf(cloud: Cloud, entity: Entity | undefined, body: JsonRecord): string {
  const uuid = textOf(body.uuid) || textOf(body.orderUuid);
  const table = entity && TABLE_OF[entity];
  if (uuid !== '' || !table) return uuid;
  const id = idOf(body.serverId);
  for (const businessId of cloud.businesses.keys()) {
    const item = cloud.tables[table].byId(businessId, id);
    if (item) return item.uuid;
  }
  return '';
}

/** The answer that a fault sends in place of the endpoint's own; null when the endpoint must run. */
function insteadOf(deed: Deed | null, cloud: Cloud): Reply | null {
  if (deed?.kind === 'code') {
    const http = deed.http || (deed.code === Code.Elsewhere ? cloud.modes.sessionHttp : httpOfCode(deed.code));
    return { http, body: { code: deed.code, ...deed.members } };
  }
  if (deed?.kind !== 'status') return null;
  const headers: Record<string, string> = deed.retryAfter > 0 ? { 'Retry-After': String(deed.retryAfter) } : {};
  if (deed.body === 'envelope') return { http: deed.http, headers, body: refusal(deed.http, 'Not now.').body };
  const page = deed.body === 'html' ? `<html><body><h1>${deed.http}</h1></body></html>` : '';
  return { http: deed.http, headers: { 'Content-Type': 'text/html', ...headers }, body: new TextEncoder().encode(page) };
}

function withoutCollections(reply: Reply, deed: Deed | null): Reply {
  if (deed?.kind !== 'emptyPull' || !isRecord(reply.body) || !isRecord(reply.body.data)) return reply;
  const data = Object.entries(reply.body.data).flatMap(([name, rows]) => {
    if (!deed.collections.includes(name)) return [[name, rows]];
    return deed.absent ? [] : [[name, []]];
  });
  return { ...reply, body: { ...reply.body, data: Object.fromEntries(data) } };
}

export function createApiListener(deps: ApiDeps): RequestListener {
  const { cloud, endpoints, faults, requests, basePath, onWrite, log } = deps;
  const answer = createAnswer(deps);

  const send = (response: ServerResponse, reply: Reply, deed: Deed | null) => {
    const isJson = !(reply.body instanceof Uint8Array);
    const bytes = reply.body instanceof Uint8Array ? reply.body : Buffer.from(JSON.stringify(reply.body));
    const half = bytes.subarray(0, Math.floor(bytes.length / 2));
    const isCut = deed?.kind === 'cutBody';
    response.writeHead(reply.http ?? 200, {
      ...(isJson ? { 'Content-Type': 'application/json; charset=utf-8' } : {}),
      'Content-Length': isCut && deed.how === 'json' ? half.length : bytes.length,
      Date: new Date(cloud.clock.now() + cloud.clock.dateOffsetMs).toUTCString(),
      ...reply.headers,
    });
    if (isCut && deed.how === 'length') response.write(half, () => response.destroy());
    else response.end(isCut ? half : bytes);
  };

  const serve = async (request: IncomingMessage, response: ServerResponse) => {
    const method = request.method ?? 'GET';
    const host = request.headers.host ?? 'localhost';
    const url = new URL(request.url ?? '/', `http://${host}`);
    const bytes = await readBytes(request);
    const contentType = request.headers['content-type'] ?? '';
    const isUpload = /^multipart\//i.test(contentType);
    const file = isUpload && bytes ? await uploadedFileOf(bytes, contentType) : null;
    const body = isUpload ? {} : recordOfBytes(bytes);
    if (basePath !== '' && url.pathname.startsWith(`${basePath}/`)) url.pathname = url.pathname.slice(basePath.length);
    else if (basePath !== '') return send(response, refusal(Code.NotFound, 'This address does not exist.'), null);

    const path = url.pathname;
    const logged = requests.note({ time: utcStamp(cloud.clock.now()), method, path: path + url.search, body });
    const entity = matchRoute(endpoints, method, path)?.entry.entity;
    const deed = faults.meet({ method, path, entity: entity ?? '', uuid: uuidOf(cloud, entity, body ?? {}) });
    const cut = () => response.socket?.resetAndDestroy();

    if (deed?.kind === 'reset') return cut();
    if (deed?.kind === 'hang') return;
    if (deed?.kind === 'slow' && deed.when === 'before') await wait(deed.ms, undefined, { ref: false });

    const instead = insteadOf(deed, cloud);
    const refundDiff = deed?.kind === 'refundDiff' ? deed.amount : 0;
    const origin = `http://${host}${basePath}`;
    const reply = instead ?? answer({ method, url, headers: request.headers, body, file, origin, refundDiff });
    if (!instead && method !== 'GET') onWrite();

    if (deed?.kind === 'slow' && deed.when === 'after') await wait(deed.ms, undefined, { ref: false });
    if (deed?.kind === 'lostAnswer') return deed.how === 'reset' ? cut() : undefined;
    const shown = withoutCollections(reply, deed);
    requests.answered(logged, shown.http ?? 200, isRecord(shown.body) ? shown.body : null);
    send(response, shown, deed);
  };

  return (request, response) => {
    serve(request, response).catch((error: unknown) => {
      // The till closed the connection while its request was being read; any other error is a defect of the sandbox and is
      // logged.
      if (request.destroyed && !request.complete) return;
      log(`failed: ${request.method} ${request.url}: ${error instanceof Error ? error.stack : String(error)}`);
      if (response.headersSent) response.destroy();
      else send(response, refusal(Code.System, 'System exception'), null);
    });
  };
}
