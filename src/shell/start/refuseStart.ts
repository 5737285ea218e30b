// Ends a start with one message. When the desktop layer isn't open yet, it is opened just for this, in a folder of its own, so
// that none of the shop's data is touched.

import { join } from 'node:path';
import { APP_ORIGIN } from '../../contracts/channels.ts';
import type { Platform, PlatformOptions } from '../../platform/index.ts';
import { APP_DIALOG_TITLE, withAppTitle } from '../appDialogs.ts';
import { messageOf, StartRefused } from './startRefused.ts';

/** A desktop layer in which no page ever opens. */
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

/** The text is always written to the terminal too, but a shop has none. */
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
