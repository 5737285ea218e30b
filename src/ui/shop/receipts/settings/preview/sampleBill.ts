// The bill that the preview shows. It has something for every switch, so that an owner sees at once what each one does.

import type { NoteSettings } from '../../../../../rules/shop/online/orderNotes.ts';
import type { ReceiptOrder } from '../../../../../rules/shop/receipts/receiptOrder.ts';
import { sampleReceiptOrder } from '../../../../base/receipt/sampleReceipt.ts';
import { mergeSplitTaxRows, type TaxMode } from '../../../../locales/taxWording.ts';

const ONLINE = 'Online #17 · ';

export interface SampleShop {
  readonly phoneCode: string;
  readonly taxWord: TaxMode;
  /** An ISO time. */
  readonly paidAt: string;
}

/**
 * Two switches print notes: one for every note of a bill, one for what a customer wrote online. No single note shows the effect of both, so
 * the sample becomes an online bill as soon as the two differ.
 */
export function sampleBill(
  { phoneCode, taxWord, paidAt }: SampleShop,
  { showOrderComment, printCustomerNote }: NoteSettings,
): ReceiptOrder {
  const order = sampleReceiptOrder(phoneCode, paidAt);
  const isOnline = showOrderComment !== printCustomerNote;
  return { ...mergeSplitTaxRows(order, taxWord), note: isOnline ? `${ONLINE}${order.note}` : order.note };
}
