import { numberOf } from '../../../../rules/values.ts';
import type { PrintDocument } from '../../../printing/printDocument.ts';
import { given, RULE, type SlipWriting, shiftNumberText, trimText } from './slipRows.ts';

export interface CashSlip {
  readonly isIn: boolean;
  readonly amount: unknown;
  readonly comment: unknown;
  readonly shopName: string;
  readonly cashierName: string;
  readonly shiftNo: unknown;
  readonly when: string;
}

/** Lies in the drawer instead of the money, or beside it. */
export function cashSlipDocument(slip: CashSlip, { t, fmt }: Pick<SlipWriting, 't' | 'fmt'>): PrintDocument {
  return [
    ['title', t(slip.isIn ? 'shift.cashIn' : 'shift.cashOut'), ''],
    ...given('center', trimText(slip.shopName)),
    RULE,
    ['lr', t('columns.date'), trimText(slip.when)],
    ...given('lr', shiftNumberText(slip.shiftNo), t('shift.shiftNumber')),
    ...given('lr', trimText(slip.cashierName), t('receipt.cashier')),
    RULE,
    ['bold', t('shift.amount'), fmt(numberOf(slip.amount))],
    ...given('text', trimText(slip.comment), t('shift.reason')),
  ];
}
