// The signed-in user as the data worker sees it. It never carries the login token or the access pair.

export const SessionState = Object.freeze({
  Active: 'active',
  /** The server ended the login; the same user and business must sign in again. */
  Reauth: 'reauth',
  /** Signed in on another device; the same rules as `Reauth`, other words. */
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
  readonly roleId: number;
  readonly state: SessionState;
}

/** Why the server ended a session; given to whoever must end it here. */
export const SessionLostReason = Object.freeze({ Unauthorized: '401', LoggedInElsewhere: 'LOGGED_IN_ELSEWHERE' });
export type SessionLostReason = (typeof SessionLostReason)[keyof typeof SessionLostReason];
