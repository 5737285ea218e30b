// What the user is told while a photo is read, and when that has failed.

import { menuImportText } from '../../../locales/features/menuImport.ts';
import type { TextValues } from '../../../locales/fillText.ts';
import type { Translate } from '../../../locales/translate.ts';
import { OCR_MAX_MB } from '../reading/fileKinds.ts';
import type { OcrJobStatus, ReaderRefusal } from '../reading/readerAnswer.ts';

type OcrKey = Parameters<typeof menuImportText>[1];

const PLAIN: ReadonlyMap<string, OcrKey> = new Map([
  ['busy', 'ocrBusy'],
  ['ocrUnavailable', 'ocrUnavailable'],
  ['unreadable', 'ocrNothingFound'],
  ['nothingFound', 'ocrNothingFound'],
  ['timeout', 'ocrTimeout'],
  ['wrongType', 'ocrWrongType'],
  ['lost', 'ocrTryAgain'],
  ['gaveUp', 'ocrTryAgain'],
  ['noAnswer', 'ocrTryAgain'],
]);

export function ocrRefusalText(
  t: Translate,
  { reason, message = '', maxPages = null, limit = null }: Partial<ReaderRefusal>,
  max = OCR_MAX_MB,
): string {
  const say = (key: OcrKey, values?: TextValues) => menuImportText(t, key, values);
  if (reason === 'tooManyPages') return maxPages ? say('ocrTooManyPages', { max: maxPages }) : say('ocrTooManyPagesNoMax');
  if (reason === 'dailyLimit') return limit ? say('ocrDailyLimit', { limit }) : say('ocrDailyLimitNoMax');
  if (reason === 'tooLarge') return say('ocrTooLarge', { max });
  const key = PLAIN.get(reason ?? '');
  return key ? say(key) : message || say('ocrTryAgain');
}

/** Null when there is nothing to tell yet. */
export function ocrProgressText(t: Translate, { state, page, pages, queuePosition }: OcrJobStatus): string | null {
  if (state === 'queued') return menuImportText(t, 'ocrWaiting', { n: queuePosition });
  if (state !== 'reading' || pages === 0) return null;
  return menuImportText(t, 'ocrReadingPage', { page: Math.min(Math.max(page, 1), pages), pages });
}
