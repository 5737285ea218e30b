// The props that every receipt template gets.

import type { BusinessHeader } from '../../../../rules/shop/receipts/businessHeader.ts';
import type { ReceiptOrder } from '../../../../rules/shop/receipts/receiptOrder.ts';
import type { PaperSize } from '../../../base/receipt/receiptForms.ts';
import type { ReceiptSettings } from '../../../base/settings/receiptLayout.ts';

export interface TemplateSettings extends ReceiptSettings {
  /** Blank lines at the end. */
  readonly extraLinePrintEnd?: number;
}

export interface ReceiptTemplateProps {
  readonly orderData: ReceiptOrder;
  /** Null until the shop's details are known. */
  readonly business: Partial<BusinessHeader> | null;
  readonly settings: TemplateSettings;
  readonly receiptSize: PaperSize;
  /** Empty when unknown. */
  readonly cashierName: string;
}
