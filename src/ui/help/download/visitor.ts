// Tells which device visits the download page, and what it is offered: phones get a link to their app store, computers a code to scan.

export type DeviceKind = 'android' | 'ios' | 'phone' | 'pc';
/** A code to scan with a phone, the program in the browser, or the app store. */
export type DownloadMode = 'qr' | 'web' | 'play';

const LATEST_PATH = /\/download\/latest\/([\w-]{1,20})\/?$/;
const LATEST_HASH = /^#?downloadLatest(?:[/?](?:platform=)?([\w-]{0,20}))?$/;

/** The platform in a link to the newest version, such as "win64"; null for any other address. */
export function latestPlatformOf({ path, hash }: { readonly path: string; readonly hash: string }): string | null {
  const [, ofPath] = LATEST_PATH.exec(path) ?? [];
  if (ofPath) return ofPath.toLowerCase();
  const ofHash = LATEST_HASH.exec(hash);
  return ofHash && (ofHash[1]?.toLowerCase() || 'win64');
}

export const installerTargetOf = (platform: string | null): 'win64' | 'android' | 'apps' =>
  platform === 'win64' || platform === 'android' ? platform : 'apps';

/** Decided by the browser's user agent. */
export function deviceKindOf(userAgent: string, touchPoints: number): DeviceKind {
  const says = (words: RegExp) => words.test(userAgent);
  if (says(/Android/i)) return 'android';
  if (says(/iPhone|iPad|iPod/i) || (says(/Macintosh/i) && touchPoints > 1)) return 'ios'; // a tablet calls itself a computer
  return says(/Mobi|Windows Phone|BlackBerry|Opera Mini/i) ? 'phone' : 'pc';
}

export function downloadModeOf(device: DeviceKind): DownloadMode {
  if (device === 'pc') return 'qr';
  return device === 'ios' ? 'web' : 'play';
}

/** Relative to the folder of the pages. */
export function signInPathOf(base: string): string {
  const folder = base.trim().replace(/^\/*/, '/').replace(/\/*$/, '/');
  return `${folder}auth/`;
}
