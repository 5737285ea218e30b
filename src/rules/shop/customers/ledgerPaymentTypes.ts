// The payment types of a customer's ledger. The server has one list for all shops; a shop sees it under the names of its own
// payment types, so that a payment taken as "Paytm UPI" is shown as "Paytm UPI" again.

import type { PaymentTypeRecord } from '../../../contracts/records.ts';
import { numberOf, trimmedTextOf } from '../../values.ts';
import { PAYMENT_TYPE_ID_CREDIT, PAYMENT_TYPE_ID_LOYALTY } from '../billing/billBody.ts';
import type { PaymentType } from '../billing/payment/paymentTypes.ts';

export interface LedgerPaymentType {
  readonly id: number;
  readonly name: string;
  /** The shop's payment type whose name is shown; null when the type is shown under its own name. */
  readonly shopPaymentTypeId: number | null;
  /** Not offered any more, but old entries may still have it. */
  readonly hidden: boolean;
}

const FIXED_LEDGER_TYPE_IDS: readonly number[] = [1, 2];
const NOT_FOR_LEDGER_TYPE_IDS: readonly number[] = [PAYMENT_TYPE_ID_CREDIT, PAYMENT_TYPE_ID_LOYALTY];
const SHARED_WORDS = ['card', 'upi', 'cash'];

export const readLedgerPaymentType = (type: PaymentTypeRecord): LedgerPaymentType => ({
  id: numberOf(type.ledgerPaymentTypeId ?? type.paymentTypeId ?? type.id),
  name: trimmedTextOf(type.name),
  shopPaymentTypeId: null,
  hidden: false,
});

const plainName = (name: string) => name.trim().toLowerCase();
const isFixed = ({ id }: LedgerPaymentType) => FIXED_LEDGER_TYPE_IDS.includes(id);

export const isUpiName = (name: string): boolean => plainName(name).includes('upi');

/** The type with this name, else the first whose name shares a word such as "card" or "upi" with it. */
export function paymentTypeMatchFor(name: string, types: readonly LedgerPaymentType[]): LedgerPaymentType | null {
  const wanted = plainName(name);
  if (wanted === '') return null;
  const inOrder = types.toSorted((one, other) => one.id - other.id);
  const shared = SHARED_WORDS.filter((word) => wanted.includes(word));
  const tests = [(own: string) => own === wanted, ...shared.map((word) => (own: string) => own.includes(word))];
  for (const test of tests) {
    const found = inOrder.find((type) => test(plainName(type.name)));
    if (found) return found;
  }
  return null;
}

/** Types that every shop has come first; UPI is offered in India only. */
export function ledgerPaymentTypesFor(
  ledgerTypes: readonly LedgerPaymentType[],
  shopTypes: readonly PaymentType[],
  isIndia: boolean,
): readonly LedgerPaymentType[] {
  const fixed = ledgerTypes.filter(isFixed);
  const others = ledgerTypes.filter((type) => !isFixed(type));
  const shown = new Map<LedgerPaymentType, LedgerPaymentType>();
  for (const { id: shopPaymentTypeId, name, isActive } of shopTypes) {
    if (!isActive || NOT_FOR_LEDGER_TYPE_IDS.includes(shopPaymentTypeId)) continue;
    const match = paymentTypeMatchFor(name, others);
    if (!match || shown.has(match)) continue;
    shown.set(match, { ...match, name, shopPaymentTypeId });
  }
  if (shown.size === 0) return [...fixed, ...others.filter(({ name }) => isIndia || !isUpiName(name))];
  return [...fixed, ...shown.values(), ...others.filter((type) => !shown.has(type)).map((type) => ({ ...type, hidden: true }))];
}

const isCash = ({ name }: LedgerPaymentType) => plainName(name) === 'cash';

const paymentTypeClass = (type: LedgerPaymentType) => {
  if (isCash(type)) return 0;
  return isUpiName(type.name) ? 1 : 2;
};

export interface LedgerTypeChoice {
  /** True when the customer pays: the types that every shop has are not offered then. */
  readonly moneyIn?: boolean;
  /** The type that an edited entry has now; it is always offered. */
  readonly keepId?: number | null;
}

export const orderPaymentTypes = (types: readonly LedgerPaymentType[], { moneyIn = false, keepId }: LedgerTypeChoice = {}) =>
  types
    .filter((type) => {
      return type.id === keepId || !(type.hidden || (moneyIn && isFixed(type)));
    })
    .toSorted((one, other) => paymentTypeClass(one) - paymentTypeClass(other));

/** Cash, else the first; empty when there is none. */
export function defaultLedgerPaymentTypeId(types: readonly LedgerPaymentType[]): string {
  const first = types.find(isCash) ?? types[0];
  return first ? String(first.id) : '';
}
