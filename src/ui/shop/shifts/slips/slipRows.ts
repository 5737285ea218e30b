// A slip of the drawer as rows of text, so that every way of printing shows the same. Whoever prints hands in how texts, amounts and times
// are written there.

import type { Translate } from '../../../locales/translate.ts';
import type { PrintDocument, SlipRow } from '../../../printing/printDocument.ts';

export interface SlipWriting {
  readonly t: Translate;
  readonly fmt: (amount: number) => string;
  readonly fmtDate: (time: string) => string;
}

export const RULE: SlipRow = Object.freeze(['rule', '', '']);

/** No row for what nobody knows. */
export const given = (kind: 'lr' | 'center' | 'text', value: string, label = ''): PrintDocument => {
  if (value === '') return [];
  if (kind === 'lr') return [[kind, label, value]];
  return [[kind, label === '' ? value : `${label}: ${value}`, '']];
};

/** A shift that has no number yet is shown without one. */
export const shiftNumberText = (number: number | null): string => (number ? String(number) : '');
