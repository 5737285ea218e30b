// A slip of the cash drawer as rows of text, so that every way of printing shows the same. The caller hands in how texts, amounts and times
// are written.

import type { Translate } from '../../../locales/translate.ts';
import type { PrintDocument, SlipRow } from '../../../printing/printDocument.ts';

export interface SlipWriting {
  readonly t: Translate;
  readonly fmt: (amount: number) => string;
  readonly fmtDate: (time: string) => string;
}

export const RULE: SlipRow = Object.freeze(['rule', '', '']);

/** No row for an empty value. */
export const given = (kind: 'lr' | 'center' | 'text', value: string, label = ''): PrintDocument => {
  if (value === '') return [];
  if (kind === 'lr') return [[kind, label, value]];
  return [[kind, label === '' ? value : `${label}: ${value}`, '']];
};

/** Empty for a shift that has no number yet. */
export const shiftNumberText = (number: number | null): string => (number ? String(number) : '');
