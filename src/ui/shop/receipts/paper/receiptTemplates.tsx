// The four receipt templates by their id, as it is stored when a shop chooses one.

import type { ComponentType } from 'react';
import { DetailedReceipt } from './DetailedReceipt.tsx';
import { InvoiceReceipt } from './InvoiceReceipt.tsx';
import { ModernReceipt } from './ModernReceipt.tsx';
import type { ReceiptTemplateProps } from './receiptTemplate.ts';
import { StandardReceipt } from './StandardReceipt.tsx';

export const RECEIPT_TEMPLATES: ReadonlyMap<string, ComponentType<ReceiptTemplateProps>> = new Map([
  ['standard', StandardReceipt],
  ['modern', ModernReceipt],
  ['detailed', DetailedReceipt],
  ['invoice', InvoiceReceipt],
]);

/** An unknown id gives the standard template. */
export const receiptTemplateFor = (id: string | null | undefined): ComponentType<ReceiptTemplateProps> =>
  RECEIPT_TEMPLATES.get(id ?? '') ?? StandardReceipt;
