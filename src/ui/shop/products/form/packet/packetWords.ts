// Why a photo was not read, as a text that says what to do. The server's own words are meant for those who look after it.

import type { TextKey } from '../../../../locales/english/dictionary.ts';
import { menuImportText } from '../../../../locales/features/menuImport.ts';
import type { Translate } from '../../../../locales/translate.ts';
import { OCR_MAX_MB } from '../../reading/fileKinds.ts';

const REASONS: Readonly<Record<string, TextKey>> = {
  noAccess: 'packetPhoto.errNoAccess',
  unreadable: 'packetPhoto.errUnreadable',
  busy: 'packetPhoto.errBusy',
  limit: 'packetPhoto.errLimit',
  dailyLimit: 'packetPhoto.errLimit',
  timeout: 'packetPhoto.errTimeout',
  ocrUnavailable: 'packetPhoto.errUnavailable',
  needsInternet: 'packetPhoto.needsInternet',
};

export function packetErrorText(t: Translate, reason: string): string {
  if (reason === 'tooLarge') return menuImportText(t, 'ocrTooLarge', { max: OCR_MAX_MB });
  if (reason === 'wrongType') return menuImportText(t, 'ocrWrongType');
  return t((Object.hasOwn(REASONS, reason) ? REASONS[reason] : null) ?? 'packetPhoto.errTryAgain');
}
