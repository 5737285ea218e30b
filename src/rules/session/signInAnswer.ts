import { type JsonRecord, recordOf, text, trimmedTextOf } from '../values.ts';
import { readBusinesses } from './businesses.ts';
import { codesIn } from './permissions.ts';

/** What comes back to somebody who signs in, by whatever way. */
export type SignInAnswer = ReturnType<typeof readSignInAnswer>;
export function readSignInAnswer({ detail, message }: JsonRecord) {
  const told = recordOf(detail);
  return {
    /** Null when he isn't signed in by it. */
    token: text(told.token),
    /** Why he isn't; null when nobody says. */
    message: text(message),
    businesses: readBusinesses(told.listBusiness),
    permissions: codesIn(told.permissions),
    /** With it, whoever has no account yet opens one. */
    signupToken: text(told.signupToken),
    countryName: trimmedTextOf(told.countryName),
  };
}
