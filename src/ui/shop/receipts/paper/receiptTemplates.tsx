// The four forms of a receipt, by the name under which a shop has chosen one.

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

/** The standard one for a name that nobody knows. */
export const receiptTemplateFor = (id: string | null | undefined): ComponentType<ReceiptTemplateProps> =>
  RECEIPT_TEMPLATES.get(id ?? '') ?? StandardReceipt;
