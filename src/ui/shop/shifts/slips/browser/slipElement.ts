// The printing code recognises a drawer slip by its root, which has no attribute but its class. So each row has language and direction.

import type { PrintDocument, SlipRow } from '../../../../printing/printDocument.ts';

export interface SlipLanguage {
  readonly lang: string;
  readonly dir: 'ltr' | 'rtl';
}

/** With so many blank lines at the end, the paper can be torn off below the last row. */
const MIN_SLIP_END_LINES = 4;

const LOOKS: Readonly<Record<SlipRow[0], { readonly className?: string; readonly style?: string }>> = {
  title: { className: 'receipt-title', style: 'text-align:center' },
  center: { className: 'receipt-biz-name', style: 'text-align:center' },
  rule: { className: 'receipt-sep' },
  head: { style: 'font-weight:700;margin-top:2px' },
  text: { style: 'padding:1px 0;word-break:break-word' },
  lr: { className: 'receipt-info-row' },
  bold: { className: 'receipt-info-row', style: 'font-weight:700' },
};

/** `endLines`: blank lines that the printing code adds by itself. The returned element is not attached to the page. */
export function slipElement(rows: PrintDocument, { lang, dir }: SlipLanguage, endLines: number): HTMLElement {
  const root = boxOf('div', 'receipt');
  for (const [kind, left, right] of rows) {
    const { className, style } = LOOKS[kind];
    const row = boxOf('div', className, style);
    if (kind !== 'rule') Object.assign(row, { lang, dir });
    if (kind === 'lr' || kind === 'bold') {
      const [label, value] = [boxOf('span'), boxOf('span', undefined, 'text-align:right')];
      label.textContent = left;
      value.textContent = right;
      row.append(label, value);
    } else row.textContent = left;
    root.append(row);
  }
  for (let line = endLines; line < MIN_SLIP_END_LINES; line += 1) {
    const blank = boxOf('div', 'receipt-end-line');
    blank.textContent = '\u00a0';
    root.append(blank);
  }
  return root;
}

function boxOf(tag: 'div' | 'span', className?: string, style?: string): HTMLElement {
  const box = document.createElement(tag);
  if (className !== undefined) box.className = className;
  if (style !== undefined) box.setAttribute('style', style);
  return box;
}
