import type { RecentBillRow } from '../../../../../rules/shop/reports/dashboard/cardRecords.ts';
import type { TextKey } from '../../../../locales/english/dictionary.ts';

type Bill = Pick<RecentBillRow, 'orderStatus' | 'paymentStatus'>;

const TO_BE_PAID: readonly number[] = [10, 12]; // pending, partly paid

const WORDS: Readonly<Record<string, TextKey>> = Object.freeze({
  Success: 'dashboard.paid',
  Refund: 'dashboard.refund',
  Cancelled: 'dashboard.statusCancelled',
  Draft: 'dashboard.statusDraft',
});

const isDue = ({ orderStatus, paymentStatus }: Bill) => orderStatus === 'Success' && TO_BE_PAID.includes(paymentStatus);

export const billStatusKey = (bill: Bill): TextKey =>
  isDue(bill) ? 'dashboard.statusDue' : (WORDS[bill.orderStatus ?? ''] ?? 'dashboard.statusUnknown');

export function billStatusTone(bill: Bill): 'success' | 'warning' | 'danger' | 'muted' {
  if (bill.orderStatus === 'Success') return isDue(bill) ? 'warning' : 'success';
  return bill.orderStatus === 'Refund' ? 'danger' : 'muted';
}
