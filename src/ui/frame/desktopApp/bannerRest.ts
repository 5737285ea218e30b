// Decides when the banner for the Windows program is shown in a browser: not on a screen too narrow for the program, not without internet,
// and not before the time until which the user has hidden it.

import type { Right } from '../../../contracts/rights.ts';
import type { PageStore } from '../../base/pageStore.ts';

const DAY_MS = 86_400_000;
export const REMIND_LATER_MS = 7 * DAY_MS;
export const HIDE_MS = 30 * DAY_MS;
const BANNER_FROM_PX = 1024;

const keyOf = (userId: number) => `apps.bannerHiddenUntil.${userId}`;

export interface BannerAudience {
  readonly hasPermission: (code: Right) => boolean;
  readonly desktopUrl: string;
  readonly isDesktop: boolean;
  readonly isOnline: boolean;
  readonly width: number;
  readonly userId: number | null;
}

export function bannerHiddenUntil(store: PageStore, userId: number): number {
  const until = Number(store.get(keyOf(userId)));
  return Number.isFinite(until) && until > 0 ? until : 0;
}

export const hideDesktopBanner = (store: PageStore, userId: number, until: number): boolean =>
  store.set(keyOf(userId), String(until));

export function shouldShowDesktopBanner(audience: BannerAudience, store: PageStore, now: number): boolean {
  const { hasPermission, desktopUrl, isDesktop, isOnline, width, userId } = audience;
  return (
    !isDesktop &&
    desktopUrl !== '' &&
    isOnline &&
    width >= BANNER_FROM_PX &&
    userId !== null &&
    hasPermission('ACCESS_BACK_OFFICE') &&
    bannerHiddenUntil(store, userId) <= now
  );
}
