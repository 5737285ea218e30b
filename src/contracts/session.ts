// The signed-in user as the data worker sees it. It never carries the login token or the access pair.

export const SessionState = Object.freeze({
  Active: 'active',
  /** The server ended the login; the same user and business must sign in again. */
  Reauth: 'reauth',
  /** Signed in on another device; treated like `Reauth`, with another message. */
  Terminated: 'terminated',
});
export type SessionState = (typeof SessionState)[keyof typeof SessionState];

/** The administrator role, which holds every permission. */
export const ADMIN_ROLE_ID = 1;

export interface Session {
  readonly userId: number;
  readonly businessId: number;
  /** The part of the login token before its first "|". */
  readonly orgKey: string;
  readonly channelDeviceId: string;
  /** Permission codes, never role names. */
  readonly permissions: readonly string[];
  /** Null when the server names no role. */
  readonly roleId: number | null;
  readonly state: SessionState;
}

/** The session holder's own record. It is changed in place, so that every reader sees a change at once. */
export type HeldSession = { -readonly [Field in keyof Session]: Session[Field] };

/** Why the server ended a session. */
export const SessionLostReason = Object.freeze({ Unauthorized: '401', LoggedInElsewhere: 'LOGGED_IN_ELSEWHERE' });
export type SessionLostReason = (typeof SessionLostReason)[keyof typeof SessionLostReason];

/** Why an account refuses a sign-in or sign-out. */
export const SessionRefusal = Object.freeze({
  BadSession: 'BAD_SESSION',
  UnsentOtherAccount: 'UNSENT_OTHER_ACCOUNT',
  UnsentRows: 'UNSENT_ROWS',
});
export type SessionRefusal = (typeof SessionRefusal)[keyof typeof SessionRefusal];

/** `resume`: uploads had been paused since a session ended, and may go on. */
export type SignInResult =
  | { readonly ok: true; readonly resume: boolean }
  | { readonly ok: false; readonly reason: SessionRefusal; readonly unsent?: number };

export type SignOutResult =
  { readonly ok: true } | { readonly ok: false; readonly reason: typeof SessionRefusal.UnsentRows; readonly unsent: number };
