// Decides what the user gets for the screen in the address. Nobody should see an empty page: he is redirected, or told which right he
// lacks, in the frame whose menu leads to other screens.

import { isScreenId, ScreenId } from '../../base/screenId.ts';

export interface Visitor {
  readonly isSignedIn: boolean;
  readonly maySell: boolean;
  readonly canOpen: (screen: string) => boolean;
}

export interface Visit extends Visitor {
  readonly screen: string;
  readonly isFirst: boolean;
  readonly isCounterShop: boolean;
}

export type Refusal = 'common.noPosPermission' | 'common.noScreenPermission';

/** The screen is shown, or refused with a reason, or the user is redirected to another one. */
export type Guarded =
  | { readonly screen: ScreenId; readonly refusal?: Refusal; readonly redirect?: undefined }
  | { readonly screen: string; readonly refusal?: undefined; readonly redirect: ScreenId };

const PUBLIC_SCREENS: ReadonlySet<string> = new Set([
  ScreenId.LOGIN,
  ScreenId.SELECTION,
  ScreenId.WIKI,
  ScreenId.DOWNLOAD_APPS,
  ScreenId.RELEASE_NOTES,
  ScreenId.DOWNLOAD_LATEST,
]);
const POS_SCREENS: ReadonlySet<string> = new Set([
  ScreenId.BILLING,
  ScreenId.COUNTER_BILLING,
  ScreenId.PAYMENT,
  ScreenId.CUSTOMER_SELECT,
  ScreenId.HELD_ORDERS,
]);

export const isBillingScreen = (screen: string): boolean => screen === ScreenId.BILLING || screen === ScreenId.COUNTER_BILLING;

/** The ids of both billing screens open the one that the shop has chosen. */
export function homeBillingScreen<Screen extends string>(screen: Screen, isCounterShop: boolean): Screen | ScreenId {
  if (!isBillingScreen(screen)) return screen;
  return isCounterShop ? ScreenId.COUNTER_BILLING : ScreenId.BILLING;
}

export function guard({ screen: routed, isFirst, isCounterShop, isSignedIn, maySell, canOpen }: Visit): Guarded {
  const [id = ''] = routed.split('?', 1);
  if (!isScreenId(id)) return { screen: id, redirect: isSignedIn ? ScreenId.DASHBOARD : ScreenId.LOGIN };
  if (isSignedIn && isFirst && id === ScreenId.LOGIN) return { screen: id, redirect: ScreenId.DASHBOARD };
  const screen = homeBillingScreen(id, isCounterShop);
  if (PUBLIC_SCREENS.has(screen)) return { screen };
  if (!isSignedIn) return { screen, redirect: ScreenId.LOGIN };
  if (POS_SCREENS.has(screen) && !maySell) return { screen, refusal: 'common.noPosPermission' };
  return canOpen(screen) ? { screen } : { screen, refusal: 'common.noScreenPermission' };
}
