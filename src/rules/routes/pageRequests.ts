// The requests that a page may make: known API paths, and nine local actions that are never sent to a server. The main process
// checks every request by these rules, and the data worker checks it again, because requests reach the worker in other ways too.

import type { DesktopRequest, HttpMethod } from '../../contracts/requests.ts';
import type { Right } from '../../contracts/rights.ts';
import type { Session } from '../../contracts/session.ts';
import { holdsAny } from '../session/permissions.ts';
import { isRecord } from '../values.ts';
import { matchRoute, pathOf } from './matchRoute.ts';

interface LocalAction {
  readonly action: string;
  readonly method: string;
  readonly pattern: string;
}

/** An action that loses or exposes data: the user confirms it in a native box, then the rights of his session are checked. */
export interface DestructiveAction extends LocalAction {
  /** Any one of the codes; null = every signed-in user. */
  readonly capability: readonly Right[] | null;
  /** The question of the native box. */
  readonly confirm: string;
}

export type DesktopAction = LocalAction;

export interface AcceptedRequest {
  readonly ok: true;
  /** The request in the form that may be forwarded: the method in capitals, without the fields that the page left out. */
  readonly value: DesktopRequest & { readonly method: HttpMethod };
  readonly destructive: DestructiveAction | null;
  readonly desktop: DesktopAction | null;
}

export interface RefusedRequest {
  readonly ok: false;
  readonly reason: string;
}

type Located = Pick<DesktopRequest, 'method' | 'url'>;

export const ALLOWED_METHODS: readonly HttpMethod[] = Object.freeze(['GET', 'POST', 'PUT', 'DELETE', 'PATCH']);
export const MAX_REQUEST_BYTES = 5 * 1024 * 1024; // the url and the JSON texts of params and data together
export const MAX_URL_LENGTH = 2048;

/** The rights that allow discarding data that was not uploaded. */
export const DISCARD_REFUSED_UPLOAD: readonly Right[] = Object.freeze(['ACCESS_BUSINESS_EDIT', 'ACCESS_SETTING_EDIT']);

export const DESTRUCTIVE: readonly DestructiveAction[] = Object.freeze([
  Object.freeze({
    action: 'discardUnsent',
    method: 'POST',
    pattern: '/v1/Desktop/SyncProblems/Discard',
    capability: DISCARD_REFUSED_UPLOAD,
    confirm: 'Discard these bills? They were not uploaded and will be removed from this computer. Export them first.',
  }),
  Object.freeze({
    action: 'exportSyncProblems',
    method: 'POST',
    pattern: '/v1/Desktop/SyncProblems/Export',
    capability: null,
    confirm: 'Save the sync problems list to a file on this computer? It contains customer names and mobile numbers.',
  }),
  Object.freeze({
    action: 'resetLocalData',
    method: 'POST',
    pattern: '/v1/Desktop/LocalData/Reset',
    capability: DISCARD_REFUSED_UPLOAD,
    confirm: "Remove this shop's data from this computer? Bills that are not uploaded will be lost.",
  }),
  Object.freeze({
    action: 'signOutWithUnsent',
    method: 'POST',
    pattern: '/v1/Desktop/SignOut/Discard',
    capability: DISCARD_REFUSED_UPLOAD,
    confirm: 'Sign out and discard the bills waiting to upload? Export them first.',
  }),
]);

export const DESKTOP_ACTIONS: readonly DesktopAction[] = Object.freeze([
  Object.freeze({ action: 'listSyncProblems', method: 'GET', pattern: '/v1/Desktop/SyncProblems/List' }),
  Object.freeze({ action: 'retrySyncProblems', method: 'POST', pattern: '/v1/Desktop/SyncProblems/Retry' }),
  Object.freeze({ action: 'useExistingCustomer', method: 'POST', pattern: '/v1/Desktop/SyncProblems/UseExisting' }),
  Object.freeze({ action: 'pullChanges', method: 'POST', pattern: '/v1/Desktop/Changes/Pull' }),
  Object.freeze({ action: 'billReprintAllowed', method: 'GET', pattern: '/v1/Desktop/Permission/BillReprint' }),
]);

const FIELDS: ReadonlySet<string> = new Set(['method', 'url', 'params', 'data']);

/** The reason why a URL is refused; null when its form is allowed. The first checks include the query, the later ones don't. */
export function urlShapeError(url: unknown): string | null {
  if (typeof url !== 'string' || url === '') return 'url-missing';
  if (url.length > MAX_URL_LENGTH) return 'url-too-long';
  if (/[\u0000-\u001f\u007f\s]/.test(url)) return 'url-control-char';
  if (/^[a-z][a-z0-9+.-]*:/i.test(url)) return 'url-absolute';
  if (!url.startsWith('/') || url.startsWith('//')) return 'url-not-relative';
  if (url.includes('\\')) return 'url-backslash';
  const path = pathOf(url);
  if (path.includes('@')) return 'url-at-sign';
  if (/%(2e|2f|5c|00|40)/i.test(path)) return 'url-encoded-traversal';
  if (path.split('/').some((segment) => segment === '.' || segment === '..')) return 'url-traversal';
  if (path.includes('//')) return 'url-double-slash';
  return /^\/v[0-9]+\//i.test(path) ? null : 'url-not-api-path';
}

/** Without a route table any API path passes. */
export function validateRequest(
  request: unknown,
  { routeTable }: { readonly routeTable?: readonly LocatedRoute[] } = {},
): AcceptedRequest | RefusedRequest {
  if (!isPlainRecord(request)) return refused('not-an-object');
  if (Object.keys(request).some((name) => !FIELDS.has(name))) return refused('unknown-field');
  const { url, params, data } = request;
  const wanted = typeof request.method === 'string' ? request.method.toUpperCase() : '';
  const method = ALLOWED_METHODS.find((allowed) => allowed === wanted);
  if (!method) return refused('method-not-allowed');
  const shapeError = urlShapeError(url);
  if (shapeError !== null || typeof url !== 'string') return refused(shapeError ?? 'url-missing');
  if (params != null && !isPlainRecord(params)) return refused('params-not-object');
  const paramsBytes = params == null ? 0 : jsonBytes(params);
  const dataBytes = data === undefined ? 0 : jsonBytes(data);
  if (paramsBytes === null || dataBytes === null) return refused('not-serialisable');
  if (paramsBytes + dataBytes + url.length > MAX_REQUEST_BYTES) return refused('too-large');

  const destructive = destructiveActionOf({ method, url });
  const desktop = destructive ? null : desktopActionOf({ method, url });
  if (routeTable && !destructive && !desktop && !matchRoute(routeTable, method, url)) return refused('unknown-route');
  const value = { method, url, ...(params != null && { params }), ...(data !== undefined && { data }) };
  return Object.freeze({ ok: true, value, destructive, desktop });
}

type LocatedRoute = Pick<LocalAction, 'method' | 'pattern'>;

export function destructiveActionOf({ method, url }: Located): DestructiveAction | null {
  return matchRoute(DESTRUCTIVE, method, url)?.entry ?? null;
}

export function desktopActionOf({ method, url }: Located): DesktopAction | null {
  return matchRoute(DESKTOP_ACTIONS, method, url)?.entry ?? null;
}

/** `rowsBusinessId`: the business that owns the rows which the action touches; users of another business are refused. */
export function capabilityAllows(
  action: Pick<DestructiveAction, 'capability'> | null | undefined,
  session: Session | null | undefined,
  rowsBusinessId?: unknown,
): boolean {
  if (!action || !session) return false;
  if (rowsBusinessId != null && Number(rowsBusinessId) !== Number(session.businessId)) return false;
  return action.capability === null || holdsAny(session, action.capability);
}

/** The data worker's code for a refused request, such as IPC_URL_MISSING; the main process writes IPC_url-missing. */
export function refusalCodeOf(reason: string): string {
  return `IPC_${reason.toUpperCase().replaceAll('-', '_')}`;
}

function refused(reason: string): RefusedRequest {
  return Object.freeze({ ok: false, reason });
}

/** False for dates, maps and byte arrays: they have one more prototype than a plain object. */
function isPlainRecord(value: unknown): value is Record<string, unknown> {
  if (!isRecord(value)) return false;
  const prototype: unknown = Object.getPrototypeOf(value);
  return prototype === null || Object.getPrototypeOf(prototype) === null;
}

/** Null when the value can't be written as JSON, such as an object with a cycle. */
function jsonBytes(value: unknown): number | null {
  try {
    const json: string | undefined = JSON.stringify(value);
    return json === undefined ? null : new TextEncoder().encode(json).length;
  } catch {
    return null;
  }
}
