// Decides on every request of every page from its address alone, without touching a file or the network. Only the server's API
// can be reached: pictures of the shop come from this computer's cache, and web fonts from the program's own files.

import { FONT_FILE_HOST, FONT_SHEET_HOST } from '../../contracts/outsideHosts.ts';
import { ProfileName } from '../../contracts/profile.ts';
import { appImgUrlFor } from '../../core/net/appImageAddress.ts';
import { APP_PREFIX, isApiOrigin, isAppUrl, plainUrl } from './addressKinds.ts';
import { type GuardProfile, imageOriginsOf } from './guardProfile.ts';

export type RequestDecision =
  | { readonly action: 'allow' | 'cancel'; readonly reason: string }
  | { readonly action: 'redirect'; readonly reason: string; readonly redirectURL: string };

export interface RequestFacts {
  /** True when the pages contain their own fonts. */
  readonly hasFonts: boolean;
  /** As the browser names it, in lower case: "image", "font", "script"… */
  readonly type: string;
}

const allow = (reason: string): RequestDecision => ({ action: 'allow', reason });
const cancel = (reason: string): RequestDecision => ({ action: 'cancel', reason });
const redirect = (redirectURL: string, reason: string): RequestDecision => ({ action: 'redirect', reason, redirectURL });

const LOCAL_SCHEMES: readonly string[] = ['app-img:', 'data:', 'blob:'];
const SAFE_NAME = /^[a-z0-9][a-z0-9._-]{0,120}$/i; // no path in it
const FONT_FILE = /\.(woff2?|ttf|otf)$/i;

export function requestDecision(address: string, profile: GuardProfile, { hasFonts, type }: RequestFacts): RequestDecision {
  const url = URL.parse(address);
  if (!url) return cancel('invalid-url');
  if (isAppUrl(address)) return allow('app');
  if (LOCAL_SCHEMES.includes(url.protocol)) return allow('local');
  if (url.protocol === 'devtools:') return profile.name === ProfileName.Dev ? allow('devtools-dev') : cancel('devtools-not-dev');
  if (type === 'image' && plainUrl(address) && imageOriginsOf(profile).includes(url.origin)) {
    const kept = appImgUrlFor(address);
    return kept === null ? cancel('image-url-too-long') : redirect(kept, 'image-cache');
  }
  if (isApiOrigin(address, profile)) return allow('api-origin');
  const font = fontRedirect(address);
  if (font !== null) return hasFonts ? redirect(font, 'font-local') : cancel('font-blocked');
  return cancel('not-allowed');
}

/** The address of the program's own copy of a web font or of its style sheet; null for any other address. */
export function fontRedirect(address: string): string | null {
  const url = plainUrl(address);
  if (url?.protocol !== 'https:') return null;
  if (url.hostname === FONT_SHEET_HOST) {
    const family = url.searchParams.get('family')?.split(':')[0] ?? '';
    const name = family
      .trim()
      .toLowerCase()
      .replace(/\s+|\+/g, '-');
    return SAFE_NAME.test(name) ? `${APP_PREFIX}fonts/${name}.css` : null;
  }
  if (url.hostname !== FONT_FILE_HOST) return null;
  const file = url.pathname.split('/').findLast((segment) => segment !== '') ?? '';
  return SAFE_NAME.test(file) && FONT_FILE.test(file) ? `${APP_PREFIX}fonts/files/${file}` : null;
}
