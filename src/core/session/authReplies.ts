// Recognises the sign-in calls and reads their replies. The page keeps the `token` of a reply as its login token, but the real
// token never leaves the data worker: the page gets a reference in its place, which opens nothing.

import { isSuccess } from '../../rules/routes/replies.ts';
import { zoneOfSettings } from '../../rules/session/timeZones.ts';
import { isRecord, type JsonRecord, recordOf } from '../../rules/values.ts';
import type { RandomBytes } from './accounts/accountKeyring.ts';

export const AuthKind = Object.freeze({
  Logon: 'logon',
  OtpVerify: 'otpVerify',
  /** The last sign-up step. */
  SignupBusiness: 'signupBusiness',
  Switch: 'switch',
  CreateBusiness: 'createBusiness',
  Signout: 'signout',
  /** Calls made before any sign-in. */
  Guest: 'guest',
});
export type AuthKind = (typeof AuthKind)[keyof typeof AuthKind];

export interface SignInInfo {
  /** Never leaves the data worker. */
  readonly token: string;
  readonly permissions: readonly string[];
  readonly businessId: number | null;
  readonly businesses: readonly unknown[];
  readonly channelDeviceId: string;
}

export interface ProfileInfo {
  readonly userId: number;
  readonly roleId: number | null;
}

export interface PermissionsInfo {
  readonly list: readonly string[];
  readonly roleId: number | null;
}

const AUTH_ROUTES: readonly (readonly [method: string, path: RegExp, kind: AuthKind])[] = [
  ['POST', /^\/v1\/account\/logon[em]$/i, AuthKind.Logon],
  ['POST', /^\/v1\/account\/register\/verify$/i, AuthKind.OtpVerify],
  ['POST', /^\/v1\/account\/register\/business$/i, AuthKind.SignupBusiness],
  ['POST', /^\/v1\/business\/switch$/i, AuthKind.Switch],
  ['POST', /^\/v1\/business\/create$/i, AuthKind.CreateBusiness],
  ['POST', /^\/v1\/account\/signout$/i, AuthKind.Signout],
  ['GET', /^\/v1\/list\/country$/i, AuthKind.Guest],
  ['GET', /^\/v1\/list\/businesstype$/i, AuthKind.Guest],
  ['POST', /^\/v1\/account\/register\/(email|mobilenumber)$/i, AuthKind.Guest],
];

const TOKEN_KINDS: ReadonlySet<AuthKind> = new Set([
  AuthKind.Logon,
  AuthKind.OtpVerify,
  AuthKind.SignupBusiness,
  AuthKind.Switch,
]);

const DEVICE_ID_MAX = 128;
export const SESSION_REF_PREFIX = 'dsk:';
const SESSION_REF_BYTES = 16;

/** `path` without its query. */
export function authKindOf(method: unknown, path: unknown): AuthKind | null {
  const verb = String(method ?? '').toUpperCase();
  const route = AUTH_ROUTES.find(([routeMethod, pattern]) => routeMethod === verb && pattern.test(String(path ?? '')));
  return route?.[2] ?? null;
}

/** Whether a successful reply of this kind carries a new login token. */
export function issuesToken(kind: AuthKind | null): boolean {
  return kind !== null && TOKEN_KINDS.has(kind);
}

export function makeSessionRef(randomBytes: RandomBytes): string {
  return SESSION_REF_PREFIX + Buffer.from(randomBytes(SESSION_REF_BYTES)).toString('base64url');
}

export function isSessionRef(value: unknown): boolean {
  return typeof value === 'string' && /^dsk:[A-Za-z0-9_-]{16,64}$/.test(value);
}

export function parsePermissions(value: unknown): string[] {
  const pieces: unknown[] = Array.isArray(value) ? value : String(value ?? '').split(',');
  return pieces.map((piece) => String(piece ?? '').trim()).filter((code) => code !== '');
}

/** The business that the login is for: the selected one, otherwise the first of the list. */
export function selectedBusinessId(businesses: unknown): number | null {
  const list: unknown[] = Array.isArray(businesses) ? businesses : [];
  const selected = list.find((business) => isRecord(business) && business.selected === true) ?? list[0];
  return isRecord(selected) ? idOf(selected.businessId) : null;
}

export function signInFromReply(kind: AuthKind, body: unknown, raw: unknown): SignInInfo | null {
  if (!issuesToken(kind) || !isSuccess(raw)) return null;
  const detail = recordOf(raw.detail);
  const request = recordOf(body);
  if (typeof detail.token !== 'string' || detail.token === '') return null;
  const businesses: unknown[] = Array.isArray(detail.listBusiness) ? detail.listBusiness : [];
  return Object.freeze({
    token: detail.token,
    permissions: parsePermissions(detail.permissions),
    // The reply of a business switch carries no list.
    businessId: kind === AuthKind.Switch ? idOf(request.businessId) : selectedBusinessId(businesses),
    businesses,
    channelDeviceId: typeof request.channelDeviceId === 'string' ? request.channelDeviceId.slice(0, DEVICE_ID_MAX) : '',
  });
}

/** The reply as the page gets it: a copy with the reference in the token's place. */
export function rewriteReply(reply: unknown, ref: string | null, detailPatch: JsonRecord = {}): unknown {
  const copy: unknown = JSON.parse(JSON.stringify(reply ?? null));
  if (isRecord(copy) && isRecord(copy.detail)) {
    Object.assign(copy.detail, detailPatch);
    // After the patch, so that no patch can put a token back.
    if ('token' in copy.detail) copy.detail.token = ref;
  }
  return copy;
}

export function profileOf(raw: unknown): ProfileInfo | null {
  const user = recordOf(isSuccess(raw) && raw.user);
  const userId = idOf(user.userId);
  return userId === null ? null : Object.freeze({ userId, roleId: roleOf(user.roleId) });
}

export function timeZoneOf(raw: unknown): string | null {
  return isSuccess(raw) ? zoneOfSettings(raw.data) : null;
}

/** Null for a reply that can't be trusted: the session then keeps the codes it has. */
export function permissionsFromMyPermissions(raw: unknown): PermissionsInfo | null {
  if (!isRecord(raw) || typeof raw.permissions !== 'string') return null;
  const code = raw.code ?? raw.responseCode;
  if (code != null && Number(code) !== 0) return null;
  return Object.freeze({ list: parsePermissions(raw.permissions), roleId: roleOf(raw.roleId) });
}

export function samePermissionList(a: readonly unknown[] | null | undefined, b: readonly unknown[] | null | undefined): boolean {
  const codesOf = (list: readonly unknown[] | null | undefined) =>
    new Set(parsePermissions(list).map((code) => code.toUpperCase()));
  return codesOf(a).symmetricDifference(codesOf(b)).size === 0;
}

/** Ids come as numbers or as their text. */
function idOf(value: unknown): number | null {
  const id = typeof value === 'number' || typeof value === 'string' ? Number(value) : 0;
  return Number.isSafeInteger(id) && id > 0 ? id : null;
}

function roleOf(value: unknown): number | null {
  if (value == null || value === '') return null;
  const role = Number(value);
  return Number.isFinite(role) ? role : null;
}
