// A start that ends with one message. When the desktop layer does not stand yet, it opens for this alone, in a folder of its own, and
// touches nothing of the shop's.

import { join } from 'node:path';
import { APP_ORIGIN } from '../../contracts/channels.ts';
import type { Platform, PlatformOptions } from '../../platform/index.ts';
import { APP_DIALOG_TITLE, withAppTitle } from '../appDialogs.ts';
import { messageOf, StartRefused } from './startRefused.ts';

/** No page ever opens in it. */
export const bareLayer = (pagesDir: string): PlatformOptions => ({
  name: 'zelmar',
  title: APP_DIALOG_TITLE,
  dataDir: null,
  appId: '',
  outer: APP_ORIGIN,
  inner: 'https://zelmar.invalid',
  icon: join(pagesDir, 'icon.png'),
  permissions: [],
  schemes: {},
  rules: {
    request: () => ({ action: 'cancel' }),
    navigate: () => false,
    open: () => 'none',
    popup: (popup) => popup.destroy(),
    download: () => null,
    downloaded: () => {},
  },
  shortcuts: [],
  devTools: false,
  devPort: false,
  log: () => {},
});

export interface RefusalWays {
  /** Fails when this computer can show no window. */
  readonly layer: () => Promise<Platform>;
  readonly tellWithoutBrowser: (title: string, message: string) => Promise<void>;
  readonly exit: (code: number) => void;
}

/** The terminal has the text in any case, but in a shop there is none. */
export async function refuseStart(error: unknown, { layer, tellWithoutBrowser, exit }: RefusalWays): Promise<void> {
  const { message, exitCode } = error instanceof StartRefused ? error : new StartRefused(messageOf(error));
  if (message !== '') console.error(message);
  try {
    const platform = await layer();
    if (message !== '') await withAppTitle(platform.dialogs).error(null, message);
    await platform.close();
  } catch (failure) {
    console.error(messageOf(failure));
    if (message !== '') await tellWithoutBrowser(APP_DIALOG_TITLE, message);
  }
  exit(exitCode);
}
