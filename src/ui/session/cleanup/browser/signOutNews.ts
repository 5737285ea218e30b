import { isRecord } from '../../../../rules/values.ts';
import { StorageKey } from '../../../base/storageKeys.ts';
import type { SignOutNews } from '../signOutNews.ts';

const CHANNEL = 'zelmar-pos-auth';
const SIGN_OUT = 'signout';
const LOCK = 'lock';

export function announceLock(): void {
  const authBroadcastChannel = new BroadcastChannel(CHANNEL);
  authBroadcastChannel.postMessage({ type: LOCK });
  authBroadcastChannel.close();
}

/** For a window beside the till's: whoever comes to a till that was locked or left must find no second way in. */
export const onTillLeft = (heard: () => void): void => new BroadcastChannel(CHANNEL).addEventListener('message', heard);

/** Told twice, since a window that is being closed may get only one of the two through: as a message, and by the token that goes. */
export function createSignOutNews(page: Window): SignOutNews {
  const channel = new BroadcastChannel(CHANNEL); // never speaks to the window that it stands in

  return Object.freeze<SignOutNews>({
    announceSignOut: () => channel.postMessage({ type: SIGN_OUT, at: Date.now() }),
    onSignedOutElsewhere(heard) {
      const onMessage = ({ data }: MessageEvent<unknown>) => {
        if (isRecord(data) && data.type === SIGN_OUT) heard();
      };
      const onStorage = ({ storageArea, key, oldValue, newValue }: StorageEvent) => {
        if (storageArea !== null && storageArea !== page.localStorage) return;
        if (key === null || (key === StorageKey.AUTH_TOKEN && oldValue && !newValue)) heard(); // null: all was cleared
      };
      channel.addEventListener('message', onMessage);
      page.addEventListener('storage', onStorage);
      return () => {
        channel.removeEventListener('message', onMessage);
        page.removeEventListener('storage', onStorage);
      };
    },
  });
}
