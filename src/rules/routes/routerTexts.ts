// The messages of the local API. The worker answers in English, and pages replace each of these texts by its translation, so a
// text must be changed here and in the desktop message catalog together.

export const RouterText = Object.freeze({
  NEEDS_INTERNET_WRITE: 'Changing items and setup needs the internet. You can keep selling.',
  NEEDS_INTERNET: 'This needs the internet. You can keep selling; bills are saved on this computer.',
  NEEDS_INTERNET_SIGN_IN: 'No internet. Signing in needs internet; connect and try again.',
  NEEDS_INTERNET_SWITCH: 'Switching business needs internet. Connect and try again.',
  NEEDS_INTERNET_ADD_BUSINESS: 'No internet. Adding a business needs internet; connect and try again.',
  NEEDS_INTERNET_REPORTS: 'Reports come from the server. Connect to the internet and try again. Selling still works offline.',
  NEEDS_INTERNET_LOYALTY: 'Using loyalty points needs the internet. Take another payment, or connect and try again.',
  CHECK_CLOCK: 'There is no safe connection to the server. Check the date and time of this computer, then try again.',
  NOT_TRUSTED:
    'There is no safe connection to the server: an antivirus program or this network reads along. Please ask whoever looks after this computer.',
  REAUTH_REQUIRED: 'Sign in again to continue. Your bills are safe on this computer.',
  NO_SESSION: 'Please sign in.',
  FORBIDDEN: 'You do not have permission for this action. Please ask the business owner.',
  BAD_REQUEST: 'This request is not allowed on this computer.',
  LOCAL_FAILED: 'Could not save on this computer. Nothing was saved; please try again.',
  SERVER_BUSY: 'The server is busy. Nothing was saved; please try again in a moment.',
  REGISTER_REFUSED: 'The server refused the last register. Open Sync problems.',
  RATE_LIMITED: 'Too many attempts. Please wait a few minutes and try again.',
  NOT_ON_DESKTOP: 'This is not available in the desktop app.',
});

/** The message of a failed answer that brought none. It is meant for the log; screens show a text of their own instead. */
export const failedWith = (status: number | null): string => `Request failed with status code ${status ?? 0}`;
export const isWordless = (message: string): boolean => /^Request failed with status code \d+$/.test(message);

export const RouterTextKey = Object.freeze({
  NEEDS_INTERNET_WRITE: 'desktop.needsInternetWrite',
  NEEDS_INTERNET: 'desktop.needsInternet',
  NEEDS_INTERNET_SIGN_IN: 'desktop.needsInternetSignIn',
  NEEDS_INTERNET_SWITCH: 'desktop.needsInternetSwitch',
  NEEDS_INTERNET_ADD_BUSINESS: 'desktop.needsInternetAddBusiness',
  NEEDS_INTERNET_REPORTS: 'desktop.needsInternetReports',
  NEEDS_INTERNET_LOYALTY: 'desktop.needsInternetLoyalty',
  CHECK_CLOCK: 'desktop.checkClock',
  NOT_TRUSTED: 'desktop.notTrusted',
  REAUTH_REQUIRED: 'desktop.reauth',
  NO_SESSION: 'desktop.noSession',
  FORBIDDEN: 'desktop.forbidden',
  BAD_REQUEST: 'desktop.badRequest',
  LOCAL_FAILED: 'desktop.localFailed',
  SERVER_BUSY: 'desktop.serverBusy',
  REGISTER_REFUSED: 'desktop.registerRefused',
  RATE_LIMITED: 'desktop.rateLimited',
  NOT_ON_DESKTOP: 'desktop.notOnDesktop',
} as const satisfies Record<keyof typeof RouterText, string>);

export const UnknownWriteText = Object.freeze({
  MAYBE_SAVED:
    'The server took too long to answer. This may have been saved - checking. Please look at the list before you save it again.',
  STILL_CHECKING:
    'Still checking whether your last save reached the server. Please wait a minute, then look at the list before you save it again.',
  ALREADY_SAVED: 'It was already saved on the server. Nothing was added twice.',
  STOCK_CHECK:
    'The last stock change may already have been saved. Check the stock of this item first; press Save again only if it is missing.',
});

export const UnknownWriteTextKey = Object.freeze({
  MAYBE_SAVED: 'desktop.maybeSaved',
  STILL_CHECKING: 'desktop.stillChecking',
  ALREADY_SAVED: 'desktop.alreadySaved',
  STOCK_CHECK: 'desktop.stockCheck',
} as const satisfies Record<keyof typeof UnknownWriteText, string>);

type TextKey =
  (typeof RouterTextKey)[keyof typeof RouterTextKey] | (typeof UnknownWriteTextKey)[keyof typeof UnknownWriteTextKey];

const KEY_OF_TEXT: ReadonlyMap<unknown, TextKey> = new Map([
  ...Object.entries(RouterText).map(([name, text]) => [text, RouterTextKey[name as keyof typeof RouterText]] as const),
  ...Object.entries(UnknownWriteText).map(
    ([name, text]) => [text, UnknownWriteTextKey[name as keyof typeof UnknownWriteText]] as const,
  ),
]);

/** The translation key of one of our own texts; null for a server's own words. */
export function routerTextKeyOf(message: unknown): TextKey | null {
  return KEY_OF_TEXT.get(message) ?? null;
}
