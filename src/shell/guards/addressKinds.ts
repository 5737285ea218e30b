// Decides what an address is: a page of the program, the API, or one of the few outside places that the program links to.
// Addresses come from pages, so each is read as the browser itself will read it, and none with a user name or password is
// accepted.

import { APP_ORIGIN, HELP_LINK_PATH } from '../../contracts/channels.ts';
import { CHAT_HOSTS } from '../../contracts/outsideHosts.ts';
import { isLoopbackOrigin } from '../../core/config/addresses.ts';
import { safeMapsLink } from '../../rules/shop/online/mapsLink.ts';
import type { GuardProfile } from './guardProfile.ts';

/** All pages of the program begin with it. The slash ends the host name, so that no other address can begin the same way. */
export const APP_PREFIX = `${APP_ORIGIN}/`;

/** Null when no browser could open the address, or when it contains a login. */
export function plainUrl(address: string): URL | null {
  const url = URL.parse(address);
  return url && !url.username && !url.password ? url : null;
}

const isWeb = ({ protocol }: URL) => protocol === 'https:' || protocol === 'http:';
const isSecure = (url: URL) => url.protocol === 'https:' || isLoopbackOrigin(url.href);

export function isAppUrl(address: string): boolean {
  return address.startsWith(APP_PREFIX) && URL.canParse(address);
}

export function isHelpLink(address: string): boolean {
  return isAppUrl(address) && `${new URL(address).pathname}/`.startsWith(HELP_LINK_PATH);
}

export function isApiOrigin(address: string, { apiOrigin }: Pick<GuardProfile, 'apiOrigin'>): boolean {
  const url = plainUrl(address);
  return url !== null && isWeb(url) && url.origin === URL.parse(apiOrigin)?.origin;
}

export function isWhatsAppUrl(address: string): boolean {
  const url = plainUrl(address);
  return url?.protocol === 'https:' && url.port === '' && CHAT_HOSTS.includes(url.hostname);
}

export const isMapsUrl = (address: string): boolean => safeMapsLink(address) !== null;

export function isStoreUrl(address: string, { storeBase }: Pick<GuardProfile, 'storeBase'>): boolean {
  const url = plainUrl(address);
  return url !== null && isSecure(url) && liesUnder(url, storeBase);
}

/** The shop's guide on the website. */
export function isHelpSiteUrl(address: string, { helpUrl }: Pick<GuardProfile, 'helpUrl'>): boolean {
  const url = plainUrl(address);
  return url !== null && liesUnder(url, helpUrl ?? '');
}

function liesUnder(url: URL, base: string): boolean {
  const place = URL.parse(base);
  if (place?.origin !== url.origin || !isWeb(url)) return false;
  return `${url.pathname}/`.startsWith(`${place.pathname.replace(/\/+$/, '')}/`);
}

/** `pending`: pages of payment gateways that the server has just named. */
export function isPaymentUrl(
  address: string,
  profile: Pick<GuardProfile, 'apiOrigin' | 'paymentOrigins'>,
  pending: readonly string[] = [],
): boolean {
  const url = plainUrl(address);
  if (!url) return false;
  const isApi = isApiOrigin(address, profile);
  if (url.protocol !== 'https:' && !isApi) return false;
  if (profile.paymentOrigins.includes(url.origin)) return true;
  if (isApi && url.pathname.toLowerCase().split('/').includes('pay')) return true;
  return url.protocol === 'https:' && pending.some((page) => URL.parse(page)?.href === url.href);
}

/** The program's edition for another device. */
function isOtherAppUrl(address: string, { otherApps }: Pick<GuardProfile, 'otherApps'>): boolean {
  const url = plainUrl(address);
  return url?.protocol === 'https:' && otherApps.some((app) => URL.parse(app)?.href === url.href);
}

/** The outside places that a page may lead to, in the system's browser. */
export function isExternalUrl(address: string, profile: GuardProfile, pending: readonly string[] = []): boolean {
  return (
    isWhatsAppUrl(address) ||
    isPaymentUrl(address, profile, pending) ||
    isStoreUrl(address, profile) ||
    isMapsUrl(address) ||
    isOtherAppUrl(address, profile)
  );
}
