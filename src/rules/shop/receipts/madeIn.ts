// The kind of device on which a bill was made, as shown on the bill's page.

import { DESKTOP_APP_CHANNEL_TYPE, WEB_CHANNEL_TYPE } from '../billing/channelType.ts';

export const CHANNEL_TYPE = Object.freeze({
  ANDROID: 2,
  TABLET: 4,
  MOBILE: 5,
  WEB: WEB_CHANNEL_TYPE,
  DESKTOP: DESKTOP_APP_CHANNEL_TYPE,
});

const LABELS: ReadonlyMap<number, 'orders.madeInWeb' | 'orders.madeInPhone' | 'orders.madeInTablet' | 'orders.madeInDesktop'> =
  new Map([
    [CHANNEL_TYPE.WEB, 'orders.madeInWeb'],
    [CHANNEL_TYPE.MOBILE, 'orders.madeInPhone'],
    [CHANNEL_TYPE.ANDROID, 'orders.madeInPhone'],
    [CHANNEL_TYPE.TABLET, 'orders.madeInTablet'],
    [CHANNEL_TYPE.DESKTOP, 'orders.madeInDesktop'],
  ]);

/** Null for an unknown device. */
export const channelLabelKey = (channelType: unknown) =>
  channelType == null || channelType === '' ? null : (LABELS.get(Number(channelType)) ?? null);
