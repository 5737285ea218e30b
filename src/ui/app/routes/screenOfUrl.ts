// Reads the screen from the page's address. It is the word after the "#"; a few public pages can also be reached by a path, since links to
// them are printed and sent.

import { ScreenId } from '../../base/screenId.ts';

export interface PageUrl {
  readonly path: string;
  /** With its "#", or empty. */
  readonly hash: string;
}

const PUBLIC_ROUTES: ReadonlySet<string> = new Set([ScreenId.DOWNLOAD_APPS, ScreenId.RELEASE_NOTES, ScreenId.DOWNLOAD_LATEST]);

const PUBLIC_PATHS: readonly (readonly [path: RegExp, screen: ScreenId])[] = [
  [/\/download\/latest\/[\w-]{1,20}\/?$/, ScreenId.DOWNLOAD_LATEST],
  [/\/download\/?$/, ScreenId.DOWNLOAD_APPS],
  [/\/release-notes\/?$/, ScreenId.RELEASE_NOTES],
];

/** The id alone: "#/reports?from=…" is "reports". */
export const screenOfHash = (hash: string): string => hash.replace(/^#?\/?/, '').split(/[?/]/, 1)[0] ?? '';

/** Null for every page that needs a sign-in. */
export function publicRouteOf({ path, hash }: PageUrl): string | null {
  const asked = hash.replace(/^#/, '');
  if (asked === '') return PUBLIC_PATHS.find(([pattern]) => pattern.test(path))?.[1] ?? null;
  const [first = ''] = asked.split(/[?/]/, 1);
  return PUBLIC_ROUTES.has(first) ? first : null;
}

export const screenFromUrl = (url: PageUrl): string => publicRouteOf(url) ?? (url.hash.replace(/^#/, '') || ScreenId.LOGIN);
