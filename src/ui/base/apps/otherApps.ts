// The editions of the program for other devices. An edition without an address is left out, except for the running one.

import type { BuildSettings } from '../buildSettings.ts';

export interface AppEdition {
  readonly id: 'android' | 'windows' | 'web';
  /** Empty for this device. */
  readonly url: string;
  readonly isThisDevice: boolean;
}

type Addresses = Pick<BuildSettings, 'phoneAppUrl' | 'webAppUrl' | 'desktopDownloadUrl'>;

export function appsOf({ phoneAppUrl, webAppUrl, desktopDownloadUrl }: Addresses, isDesktop: boolean): readonly AppEdition[] {
  const android: AppEdition = { id: 'android', url: phoneAppUrl, isThisDevice: false };
  const others: readonly AppEdition[] = isDesktop
    ? [
        { id: 'windows', url: '', isThisDevice: true },
        { id: 'web', url: webAppUrl, isThisDevice: false },
      ]
    : [{ id: 'windows', url: desktopDownloadUrl, isThisDevice: false }];
  return [android, ...others].filter(({ url, isThisDevice }) => url !== '' || isThisDevice);
}

export const otherAppsOf = (addresses: Addresses, isDesktop: boolean): readonly AppEdition[] =>
  appsOf(addresses, isDesktop).filter(({ isThisDevice }) => !isThisDevice);
