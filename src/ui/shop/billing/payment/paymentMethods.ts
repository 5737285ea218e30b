// The ways to pay that a cashier chooses from: cash first, since most pay so, and credit last, since nobody should press it by mistake.

import { PAYMENT_TYPE_ID_CASH, PAYMENT_TYPE_ID_CREDIT } from '../../../../rules/shop/billing/billBody.ts';
import { type PaymentType, withoutLoyaltyPaymentType } from '../../../../rules/shop/billing/payment/paymentTypes.ts';

export interface PaymentMethodOption {
  readonly id: number;
  readonly label: string;
  /** "F1" to "F8"; empty from the ninth on. */
  readonly shortcut: string;
}

const KEYS = 8; // F9 and above belong to the whole program

const placeOf = (id: number) => (id === PAYMENT_TYPE_ID_CASH ? 0 : id === PAYMENT_TYPE_ID_CREDIT ? 2 : 1);

export const paymentMethodOptionsOf = (types: readonly PaymentType[]): readonly PaymentMethodOption[] =>
  withoutLoyaltyPaymentType(types)
    .filter(({ isActive }) => isActive)
    .toSorted((one, other) => placeOf(one.id) - placeOf(other.id))
    .map(({ id, name }, at) => ({ id, label: name, shortcut: at < KEYS ? `F${at + 1}` : '' }));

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
