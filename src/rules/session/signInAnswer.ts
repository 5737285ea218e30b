import { isRecord, type JsonRecord, text } from '../values.ts';
import { type Business, businessesIn } from './businesses.ts';
import { codesIn } from './permissions.ts';

/** What comes back to somebody who signs in, by whatever way. */
export interface SignInAnswer {
  /** Null when he isn't signed in by it. */
  readonly token: string | null;
  /** Why he isn't; null when nobody says. */
  readonly message: string | null;
  readonly businesses: readonly Business[];
  readonly permissions: readonly string[];
  /** With it, whoever has no account yet opens one. */
  readonly signupToken: string | null;
  readonly countryName: string;
}

export function readSignInAnswer({ detail, message }: JsonRecord): SignInAnswer {
  const told = isRecord(detail) ? detail : {};
  return {
    token: text(told.token),
    message: text(message),
    businesses: businessesIn(told.listBusiness),
    permissions: codesIn(told.permissions),
    signupToken: text(told.signupToken),
    countryName: text(told.countryName) ?? '',
  };
}
