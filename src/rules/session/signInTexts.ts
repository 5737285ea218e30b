// Error codes, texts and refusals for signing in and out. Screens and the main process compare the codes; the page shows the
// texts, translated where possible.

import type { HandoverState } from '../../contracts/handover.ts';
import { type ApiErrorExtra, ApiErrorType, type ErrorReply, makeApiErrorShape } from '../../contracts/requests.ts';
import { SessionRefusal } from '../../contracts/session.ts';
import { HandoverText } from './handoverText.ts';

export const AuthErrorCode = Object.freeze({
  UnsentRows: SessionRefusal.UnsentRows,
  UnsentOtherAccount: SessionRefusal.UnsentOtherAccount,
  SignInIncomplete: 'SIGNIN_INCOMPLETE',
  NoBusiness: 'NO_BUSINESS',
  AccountLocked: 'ACCOUNT_LOCKED',
  PinLocked: 'PIN_LOCKED',
});
export type AuthErrorCode = (typeof AuthErrorCode)[keyof typeof AuthErrorCode];

/** `n` = the number of items that wait. */
export const AuthText = Object.freeze({
  unsentSwitch: HandoverText.switchBlocked,
  unsentSignOut: (n: number) =>
    `${n === 1 ? '1 item has' : `${n} items have`} not uploaded yet. Upload now, or fix them in Sync problems. They are safe on this computer.`,
  unsentOtherAccount: (n: number) =>
    `${n === 1 ? '1 bill of the account signed in on this computer is' : `${n} bills of the account signed in on this computer are`} not uploaded yet. Sign in with that account to upload first. They are safe on this computer.`,
  unsentOtherBusiness: (n: number) =>
    `${n === 1 ? '1 bill of another business is' : `${n} bills of another business are`} not uploaded yet. Sign in to that business to upload first. They are safe on this computer.`,
  SIGNIN_INCOMPLETE: 'Sign-in could not finish. Please try again.',
  NO_BUSINESS: 'This account has no business yet. Add a business on the web app, then sign in again.',
  PIN_LOCKED: 'Unlock with your PIN first.',
  SIGNED_OUT: 'Signed out on this computer.',
  SIGNED_OUT_KEPT: 'Signed out on this computer. Your saved bills are kept and upload after you sign in again.',
  LOGGED_IN_ELSEWHERE: HandoverText.elsewhereMessage,
});

export const AuthEvent = Object.freeze({
  /** Another account's database is open now. */
  Account: 'account',
});
export type AuthEvent = (typeof AuthEvent)[keyof typeof AuthEvent];

export function refuse(message: string, code: string, extra: Omit<ApiErrorExtra, 'code'> = {}): ErrorReply {
  return { ok: false, error: makeApiErrorShape(message, ApiErrorType.BUSINESS_ERROR, { ...extra, code }) };
}

export function refuseWithHandover(message: string, code: string, unsent: number, handover: HandoverState | null): ErrorReply {
  return refuse(message, code, { data: { unsent, handover } });
}
