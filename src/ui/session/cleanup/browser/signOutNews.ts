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

/** For the other windows of the program: when the till is locked or its user has signed out, they must not stay usable. */
export const onTillLeft = (heard: () => void): void => new BroadcastChannel(CHANNEL).addEventListener('message', heard);

/** Windows learn of a sign-out by a message and by the removed token: the one that signs out may close after only one of the two. */
export function createSignOutNews(page: Window): SignOutNews {
  const channel = new BroadcastChannel(CHANNEL); // a channel doesn't get the messages that it has sent itself

  return Object.freeze<SignOutNews>({
    announceSignOut: () => channel.postMessage({ type: SIGN_OUT, at: Date.now() }),
    onSignedOutElsewhere(heard) {
      const onMessage = ({ data }: MessageEvent<unknown>) => {
        if (isRecord(data) && data.type === SIGN_OUT) heard();
      };
      const onStorage = ({ storageArea, key, oldValue, newValue }: StorageEvent) => {
        if (storageArea !== null && storageArea !== page.localStorage) return;
        if (key === null || (key === StorageKey.AUTH_TOKEN && oldValue && !newValue)) heard(); // null when the whole storage was cleared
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
