// The words of this dialog come from the data worker, in English; where a language has them, it says them itself.

import { HandoverText } from '../../../rules/session/sessionTexts.ts';
import type { Translate } from '../../locales/translate.ts';

const ENGLISH = Object.freeze({
  title: HandoverText.title,
  uploadNow: HandoverText.uploadNow,
  tryAgain: HandoverText.tryAgain,
  cancel: HandoverText.cancel,
  export: 'Export',
  discard: HandoverText.discard,
  working: HandoverText.working,
  fixInSync: HandoverText.fixInSync,
  exportFailed: HandoverText.exportFailed,
});
export type HandoverWord = keyof typeof ENGLISH;

export const handoverText = (t: Translate, word: HandoverWord): string => t(`desktop.handover.${word}`, undefined, ENGLISH[word]);
