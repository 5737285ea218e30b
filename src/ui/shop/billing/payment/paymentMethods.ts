// The ways to pay that a cashier chooses from: cash first, since most pay so, and credit last, since nobody should press it by mistake.

import { PAYMENT_TYPE_ID_CASH, PAYMENT_TYPE_ID_CREDIT } from '../../../../rules/shop/billing/billBody.ts';
import { type PaymentType, withoutLoyaltyPaymentType } from '../../../../rules/shop/billing/payment/paymentTypes.ts';
import { numberOf } from '../../../../rules/values.ts';

export interface PaymentMethod {
  readonly id: number;
  readonly label: string;
  /** "F1" to "F8"; empty from the ninth on. */
  readonly shortcut: string;
  readonly isDefault: boolean;
}

const KEYS = 8; // F9 and above belong to the whole program

const placeOf = (id: unknown) => {
  if (Number(id) === PAYMENT_TYPE_ID_CASH) return 0;
  return Number(id) === PAYMENT_TYPE_ID_CREDIT ? 2 : 1;
};

export const paymentMethodOptionsOf = (types: readonly PaymentType[]): readonly PaymentMethod[] =>
  withoutLoyaltyPaymentType(types)
    .filter(({ status }) => status === true || status === 1)
    .toSorted((one, other) => placeOf(one.paymentTypeId) - placeOf(other.paymentTypeId))
    .map(({ paymentTypeId, name, isDefault }, at) => ({
      id: numberOf(paymentTypeId),
      label: String(name ?? ''),
      shortcut: at < KEYS ? `F${at + 1}` : '',
      isDefault: Boolean(isDefault),
    }));

export type MethodIcon = 'credit' | 'cash' | 'phone' | 'card' | 'online' | 'other';

const ICON_WORDS: readonly (readonly [icon: MethodIcon, words: readonly string[]])[] = [
  ['cash', ['cash']],
  ['phone', ['upi', 'gpay', 'google', 'phonepe', 'phone pe', 'paytm', 'bhim']],
  ['card', ['card', 'visa', 'master', 'amex', 'rupay', 'debit', 'benefit']],
  ['online', ['online', 'net', 'bank', 'transfer', 'wallet']],
];

/** By the name that the shop gave it. */
export function paymentMethodIcon(label: string, isCredit: boolean): MethodIcon {
  if (isCredit) return 'credit';
  const name = label.toLowerCase();
  return ICON_WORDS.find(([, words]) => words.some((word) => name.includes(word)))?.[0] ?? 'other';
}
