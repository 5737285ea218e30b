import type { Translate } from '../../locales/translate.ts';

/** "Download for Windows (v2.1.0)"; without the brackets when no version is known. */
export function windowsDownloadLabel(t: Translate, version = ''): string {
  const label = t('downloadApps.downloadWindows', { version });
  return version === '' ? label.replace(/\s*\(v\)\s*/, ' ').trim() : label;
}
