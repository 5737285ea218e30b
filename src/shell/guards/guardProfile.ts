// The settings that the guards use, computed once at the start: the run profile, and the outside origins that the owner of this
// computer has set beside it. An origin that is not permitted is dropped, and the till starts anyway.

import { type Profile, ProfileName } from '../../contracts/profile.ts';
import { isLoopbackOrigin } from '../../core/config/addresses.ts';
import { DEV_STORE_BASE, type Environment, isOwnerFlagSet, OWNER_FLAGS } from '../../core/config/runProfile.ts';
import type { Permission, PlatformOptions } from '../../platform/index.ts';

export interface ExternalConfig {
  /** Pages of payment gateways that may open in the system's browser. */
  readonly paymentOrigins: readonly string[];
  /** Origin and path of the shop's public page, without a slash at its end; empty when there is none. */
  readonly storeBase: string;
  /** Where product photos and the shop's logo come from, besides the API. */
  readonly imageOrigins: readonly string[];
  /** Download pages of the program itself, besides the API. */
  readonly downloadOrigins: readonly string[];
}

export interface GuardProfile extends Profile, ExternalConfig {
  readonly storeBase: string;
  /** Whole addresses of the program's editions for other devices. */
  readonly otherApps: readonly string[];
}

type Schemes = 'https' | 'http or https';

/** Lets pages copy links. Full screen needs no permission, and everything else is denied. */
export const ALLOWED_PERMISSIONS: readonly Permission[] = Object.freeze(['clipboardSanitizedWrite']);

export function externalConfig(env: Environment, profile: Profile): ExternalConfig {
  const isOnlineAllowed = isOwnerFlagSet(env, OWNER_FLAGS.ONLINE);

  function accepted(text: string, schemes: Schemes): URL | null {
    const url = URL.parse(text.trim());
    if (!url || !/^https?:$/.test(url.protocol) || url.username || url.password) return null;
    if (isLoopbackOrigin(url.origin)) return url;
    return isOnlineAllowed && (schemes === 'http or https' || url.protocol === 'https:') ? url : null;
  }

  function originsOf(list: string | undefined, schemes: Schemes): readonly string[] {
    const urls = (list ?? '').split(',').map((text) => accepted(text, schemes));
    return Object.freeze([...new Set(urls.flatMap((url) => (url ? [url.origin] : [])))]);
  }

  function storeBaseOf(): string {
    const named = env.ZELMAR_STORE_BASE_URL?.trim();
    if (named) {
      const url = accepted(named, 'http or https');
      return url ? (url.origin + url.pathname).replace(/\/+$/, '') : '';
    }
    return profile.storeBase || (profile.name === ProfileName.Dev ? DEV_STORE_BASE : '');
  }

  return Object.freeze({
    paymentOrigins: originsOf(env.ZELMAR_PAYMENT_ORIGINS, 'https'),
    storeBase: storeBaseOf(),
    imageOrigins: originsOf(env.ZELMAR_IMAGE_ORIGINS, 'http or https'),
    downloadOrigins: originsOf(env.ZELMAR_DOWNLOAD_ORIGINS, 'https'),
  });
}

export function withExternal(profile: Profile, external: ExternalConfig, otherApps: readonly string[] = []): GuardProfile {
  return Object.freeze({ ...profile, ...external, otherApps });
}

/** The API's origin comes first. */
export function imageOriginsOf({ apiOrigin, imageOrigins }: Pick<GuardProfile, 'apiOrigin' | 'imageOrigins'>): string[] {
  return [...new Set([apiOrigin, ...imageOrigins].flatMap((address) => URL.parse(address)?.origin ?? []))];
}

/**
 * What the desktop layer applies to every window. It does the rest of the hardening by itself (sandbox, a separate world for the
 * program's script, no page script in print windows). A shop's build has no port for test tools, because through it any program
 * on the computer could control the pages.
 */
export function windowHardening({ name, bundled }: Profile): Pick<PlatformOptions, 'permissions' | 'devTools' | 'devPort'> {
  return { permissions: [...ALLOWED_PERMISSIONS], devTools: name !== ProfileName.Prod, devPort: bundled !== true };
}
