// Answers a request: checks access pair, endpoint, token and permission, then runs the endpoint. Calls that a till may make but
// that have no endpoint here yet return an empty result when they read, and fail when they write, so that no record counts as
// uploaded without being stored.

import type { IncomingHttpHeaders } from 'node:http';
import { matchRoute } from '../../src/rules/routes/matchRoute.ts';
import { isRead, ROUTES } from '../../src/rules/routes/routeTable.ts';
import type { JsonRecord } from '../../src/rules/values.ts';
import type { Endpoint, Reply } from '../calls/endpoint.ts';
import { mayAny } from '../calls/permission.ts';
import { Code, fieldRefusal, refusal, success } from '../calls/replies.ts';
import type { Cloud } from '../state/cloud.ts';
import type { Business, Grant, User } from '../state/records.ts';
import { hashToken } from '../state/secrets.ts';
import { pictureReply } from './pictures.ts';
import type { Releases } from './releases.ts';
import type { UploadedFile } from './uploadedFile.ts';

const TOKEN_HEADER = 'zelm-pos-vq-authorization';
const SIGN_IN_AGAIN = 'Please sign in again.';
const ELSEWHERE = 'You signed in on another device.';
const FORBIDDEN = 'You do not have permission for this action. Please ask the business owner.';

export interface Pair {
  readonly username: string;
  readonly password: string;
}

export interface Incoming {
  readonly method: string;
  readonly url: URL;
  readonly headers: IncomingHttpHeaders;
  /** Null when the body is no JSON record. */
  readonly body: JsonRecord | null;
  readonly file: UploadedFile | null;
  readonly origin: string;
  readonly refundDiff: number;
}

export interface AnswerDeps {
  readonly cloud: Cloud;
  readonly endpoints: readonly Endpoint[];
  readonly releases: Releases;
  /** Null takes any pair. */
  readonly pair: Pair | null;
  readonly log: (line: string) => void;
  /** Completes the demo shop's past bills before any data is read. */
  readonly whole: () => void;
}

interface SignedIn {
  readonly grant: Grant;
  readonly user: User;
  readonly business: Business;
}

const basicOf = ({ username, password }: Pair) => `Basic ${Buffer.from(`${username}:${password}`).toString('base64')}`;
const plain = (http: number, text: string): Reply => ({
  http,
  headers: { 'Content-Type': 'text/plain; charset=utf-8' },
  body: new TextEncoder().encode(text),
});

/** The user and business of a token, or the refusal when the token is no longer valid. */
function signedIn(cloud: Cloud, token: string): SignedIn | Reply {
  const grant = cloud.grants.get(hashToken(token));
  if (grant?.ended === 'elsewhere') return { ...refusal(Code.Elsewhere, ELSEWHERE), http: cloud.modes.sessionHttp };
  const user = cloud.users.get(grant?.userId ?? 0);
  const business = cloud.businesses.get(grant?.businessId ?? 0);
  if (!grant || grant.ended || !user || !business) return refusal(Code.SignInAgain, SIGN_IN_AGAIN);
  return { grant, user, business };
}

export function createAnswer({ cloud, endpoints, releases, pair, log, whole }: AnswerDeps): (incoming: Incoming) => Reply {
  const basic = pair && basicOf(pair);

  const notBuilt = (method: string, path: string, token: string): Reply => {
    const known = matchRoute(ROUTES, method, path);
    if (!known) return refusal(Code.NotFound, 'This address does not exist.');
    const who = signedIn(cloud, token);
    if ('body' in who) return who;
    log(`not built: ${method} ${path}`);
    if (!isRead(method, path)) return plain(501, 'not built');
    return success({ data: [], info: { page: 1, pageSize: 20, totalRecords: 0, totalPages: 0 } });
  };

  return ({ method, url, headers, body, file, origin, refundDiff }) => {
    const path = url.pathname;
    if (path.startsWith('/images/')) return pictureReply(cloud, path.slice('/images/'.length)) ?? plain(404, 'no such picture');
    if (path.startsWith('/updates/')) {
      return releases.file(path.slice('/updates/'.length), headers.range) ?? plain(404, 'no such release file');
    }
    const given = headers.authorization ?? '';
    if (!given.startsWith('Basic ') || (basic !== null && given !== basic)) return plain(401, 'access pair missing or wrong');

    const token = String(headers[TOKEN_HEADER] ?? '');
    const match = matchRoute(endpoints, method, path);
    if (!match) return notBuilt(method, path, token);
    if (body === null) return { ...fieldRefusal('body', 'Please enter valid inputs'), http: 400 };

    const { entry: endpoint, params } = match;
    const at = cloud.clock.now();
    const request = { method, path, params, query: url.searchParams, body, file, origin, token, at, refundDiff };
    if (endpoint.open) return endpoint.run(request);
    whole();
    const who = signedIn(cloud, token);
    if ('body' in who) return who;
    const { grant, user, business } = who;
    if (endpoint.needs && !mayAny(cloud, user, endpoint.needs)) {
      return refusal(Code.Forbidden, FORBIDDEN, { accessCode: endpoint.needs[0] });
    }
    return endpoint.run({ ...request, user, business, author: { device: grant.device, at } });
  };
}
