import { type JsonRecord, recordOf, text, trimmedTextOf } from '../values.ts';
import { readBusinesses } from './businesses.ts';
import { codesIn } from './permissions.ts';

/** The server's answer to any way of signing in. */
export type SignInAnswer = ReturnType<typeof readSignInAnswer>;
export function readSignInAnswer({ detail, message }: JsonRecord) {
  const told = recordOf(detail);
  return {
    /** Null when this answer doesn't sign the user in. */
    token: text(told.token),
    /** Why the user isn't signed in; null when the server gives no reason. */
    message: text(message),
    businesses: readBusinesses(told.listBusiness),
    permissions: codesIn(told.permissions),
    /** Lets a user who has no account yet create one. */
    signupToken: text(told.signupToken),
    countryName: trimmedTextOf(told.countryName),
  };
}
