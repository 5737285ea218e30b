// Checks an address before its host name is looked up: the origin must be one of the few that the caller allows, wherever the
// address came from. Origins are compared in their serialised form, so that a written-out default port or a host in capitals
// makes no difference.

export const DenyReason = Object.freeze({
  NoAllowList: 'no-allow-list',
  InvalidUrl: 'invalid-url',
  BadScheme: 'bad-scheme',
  UserInfo: 'userinfo',
  NotAllowed: 'origin-not-allowed',
});
export type DenyReason = (typeof DenyReason)[keyof typeof DenyReason];

/** The run profile has this shape; the image cache passes a list of its own. */
export interface AllowList {
  readonly allowedOrigins: readonly string[];
}

export interface GuardVerdict {
  readonly allowed: boolean;
  readonly reason: DenyReason | null;
  /** For logs, which never show a refused address itself. */
  readonly origin: string | null;
}

export function checkUrl(url: string, profile: AllowList | null | undefined): GuardVerdict {
  const entries = profile?.allowedOrigins;
  if (!Array.isArray(entries) || entries.length === 0) return deny(DenyReason.NoAllowList);
  const parsed = URL.parse(url);
  if (!parsed) return deny(DenyReason.InvalidUrl);
  if (!isWeb(parsed)) return deny(DenyReason.BadScheme);
  if (hasUserInfo(parsed)) return deny(DenyReason.UserInfo, parsed.origin);
  if (!entries.some((entry) => originOf(entry) === parsed.origin)) return deny(DenyReason.NotAllowed, parsed.origin);
  return Object.freeze({ allowed: true, reason: null, origin: parsed.origin });
}

export function isAllowed(url: string, profile: AllowList | null | undefined): boolean {
  return checkUrl(url, profile).allowed;
}

function deny(reason: DenyReason, origin: string | null = null): GuardVerdict {
  return Object.freeze({ allowed: false, reason, origin });
}

/** Null for an entry that is not a plain web address: such an entry allows nothing. */
function originOf(entry: string): string | null {
  const parsed = URL.parse(entry);
  return parsed && isWeb(parsed) && !hasUserInfo(parsed) ? parsed.origin : null;
}

function isWeb(url: URL): boolean {
  return url.protocol === 'http:' || url.protocol === 'https:';
}

function hasUserInfo(url: URL): boolean {
  return url.username !== '' || url.password !== '';
}
