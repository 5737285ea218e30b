// The words for a bill's state and for how it is paid, each with its colour. The list uses shorter ones than the bill's own page.

import { PaymentStatus, STATUS_REFUND, STATUS_SALE } from '../../../../rules/shop/billing/billBody.ts';
import type { BillHead } from '../../../../rules/shop/receipts/billRecord.ts';
import type { TextKey } from '../../../locales/english/dictionary.ts';

export interface StateWord {
  readonly key: TextKey;
  readonly kind: 'success' | 'warning' | 'info' | 'danger' | 'muted';
}

const FAILED = 13;
const UNKNOWN = { key: 'orders.unknown', kind: 'info' } as const;
const UNSURE = { key: 'orders.unknown', kind: 'muted' } as const;
const PENDING = { key: 'orders.pending', kind: 'warning' } as const;
const PAID = { key: 'orders.paid', kind: 'success' } as const;
const NOT_PAID = { key: 'orders.failed', kind: 'danger' } as const;

const TYPES: ReadonlyMap<number, StateWord> = new Map<number, StateWord>([
  [STATUS_SALE, { key: 'orders.sales', kind: 'success' }],
  [STATUS_REFUND, { key: 'orders.refund', kind: 'danger' }],
]);
const LISTED_PAYMENTS: ReadonlyMap<number, StateWord> = new Map<number, StateWord>([
  [PaymentStatus.Pending, PENDING],
  [PaymentStatus.Paid, PAID],
  [PaymentStatus.PartiallyPaid, { key: 'orders.partial', kind: 'info' }],
  [FAILED, NOT_PAID],
]);
const PAYMENTS: ReadonlyMap<number, StateWord> = new Map<number, StateWord>([
  [PaymentStatus.Pending, PENDING],
  [PaymentStatus.Paid, PAID],
  [PaymentStatus.PartiallyPaid, { key: 'orders.partiallyPaid', kind: 'warning' }],
  [FAILED, NOT_PAID],
]);

export const listedTypeOf = ({ status }: BillHead): StateWord => TYPES.get(status) ?? UNKNOWN;
export const listedPaymentOf = ({ paymentStatus }: BillHead): StateWord => LISTED_PAYMENTS.get(paymentStatus) ?? UNKNOWN;

export const orderTypeBadge = ({ status }: BillHead): StateWord => TYPES.get(status) ?? UNSURE;

/** A refund always counts as paid, so the word says instead that the money went back. */
export const paymentStatusBadge = ({ status, paymentStatus }: BillHead): StateWord =>
  status === STATUS_REFUND ? { key: 'customers.refunded', kind: 'danger' } : (PAYMENTS.get(paymentStatus) ?? UNSURE);
