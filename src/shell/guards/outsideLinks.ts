// Opens addresses in the system's browser, always after a question, because a page can name an address without any click. All of
// them need the internet, so offline the user is told that instead.

import type { Clock } from '../../contracts/clock.ts';
import type { Log } from '../../contracts/log.ts';
import { CHAT_HOSTS } from '../../contracts/outsideHosts.ts';
import type { Dialogs, Outside, PageWindow } from '../../platform/index.ts';
import { isApiOrigin, isHelpSiteUrl, isMapsUrl, isStoreUrl, plainUrl } from './addressKinds.ts';
import type { GuardProfile } from './guardProfile.ts';

export interface OutsideLinksDeps {
  readonly profile: GuardProfile;
  readonly dialogs: Pick<Dialogs, 'box'>;
  readonly outside: Pick<Outside, 'openAddress'>;
  readonly appWindow: () => PageWindow | null;
  readonly isOnline: () => boolean;
  /** Called when the user has this page open in his browser. */
  readonly opened: (address: string) => void;
  readonly clock: Clock;
  readonly log: Log;
}

/** No method fails; `true` means that the system's browser has opened the address. */
export interface OutsideLinks {
  openExternalAfterConfirm(address: string): Promise<boolean>;
  /** The user guide on the website. */
  openHelp(): Promise<boolean>;
  /** Says why a web page did not open. */
  blockedPageNotice(): Promise<void>;
}

const NOTICE_EVERY_MS = 3000; // one notice for a series of redirects
const OPEN = 1;

export function externalConfirmText(address: string, profile: GuardProfile): string {
  const url = URL.parse(address);
  const host = url?.host ?? '';
  if (url && CHAT_HOSTS.includes(url.hostname)) return 'Open WhatsApp in your browser? This needs internet.';
  if (isMapsUrl(address)) return 'Open the delivery address in Google Maps in your browser? This needs internet.';
  if (isHelpSiteUrl(address, profile)) return `Open the user guide (${host}) in your browser? This needs internet.`;
  if (isStoreUrl(address, profile)) return `Open your store page (${host}) in your browser? This needs internet.`;
  return `Open ${host} in your browser? This needs internet.`;
}

/** A page from which a new version of the program may be fetched. */
export function isDownloadPageUrl(address: string, profile: GuardProfile): boolean {
  const url = plainUrl(address);
  if (!url) return false;
  return isApiOrigin(address, profile) || (url.protocol === 'https:' && profile.downloadOrigins.includes(url.origin));
}

export function createOutsideLinks(deps: OutsideLinksDeps): OutsideLinks {
  const { profile, dialogs, outside, appWindow, isOnline, opened, clock, log } = deps;
  let noticeAt = Number.NEGATIVE_INFINITY; // monotonic ms

  const failed = (error: unknown) => log('outside-link-failed', { error: String(error) });
  const say = async (message: string, detail: string) => {
    await dialogs.box(appWindow(), { type: 'info', message, detail, buttons: ['OK'] }).catch(failed);
  };

  async function openExternalAfterConfirm(address: string): Promise<boolean> {
    if (!isOnline()) {
      await say('Needs internet', 'Connect to the internet and try again.');
      return false;
    }
    try {
      const message = externalConfirmText(address, profile);
      const choices = { buttons: ['Cancel', 'Open'], defaultId: 0, cancelId: 0 };
      if ((await dialogs.box(appWindow(), { type: 'question', message, ...choices })) !== OPEN) return false;
      await outside.openAddress(address);
      opened(address);
      return true;
    } catch (error) {
      failed(error);
      return false;
    }
  }

  return Object.freeze<OutsideLinks>({
    openExternalAfterConfirm,
    async openHelp() {
      if (profile.helpUrl) return openExternalAfterConfirm(`${profile.helpUrl}/`);
      await say('User guide', 'The user guide is on the Zelmar website (Help). This build has no website address set.');
      return false;
    },
    async blockedPageNotice() {
      if (clock.elapsed() - noticeAt < NOTICE_EVERY_MS) return;
      noticeAt = clock.elapsed();
      await say(
        "This page can't open in the app.",
        'This web page is not on the allowed list of this computer. Payments: ask the owner to set the payment page for the desktop app.',
      );
    },
  });
}
