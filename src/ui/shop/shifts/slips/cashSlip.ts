import type { CashMovement } from '../../../../rules/shop/shifts/shiftRecord.ts';
import type { PrintDocument } from '../../../printing/printDocument.ts';
import { given, RULE, type SlipWriting, shiftNumberText } from './slipRows.ts';

export interface CashSlip extends Pick<CashMovement, 'isIn' | 'amount' | 'comment'> {
  readonly shopName: string;
  readonly cashierName: string;
  readonly shiftNumber: number | null;
  readonly when: string;
}

/** The slip that is kept in the drawer for cash taken out or put in. */
export function cashSlipDocument(slip: CashSlip, { t, fmt }: Pick<SlipWriting, 't' | 'fmt'>): PrintDocument {
  return [
    ['title', t(slip.isIn ? 'shift.cashIn' : 'shift.cashOut'), ''],
    ...given('center', slip.shopName.trim()),
    RULE,
    ['lr', t('columns.date'), slip.when],
    ...given('lr', shiftNumberText(slip.shiftNumber), t('shift.shiftNumber')),
    ...given('lr', slip.cashierName.trim(), t('receipt.cashier')),
    RULE,
    ['bold', t('shift.amount'), fmt(slip.amount)],
    ...given('text', slip.comment ?? '', t('shift.reason')),
  ];
}
