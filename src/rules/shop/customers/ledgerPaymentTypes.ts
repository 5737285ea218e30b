// How money on a customer's ledger was paid. The server has one list for every shop; a shop sees it under the names of its own payment types,
// so that what was taken as "Paytm UPI" reads "Paytm UPI" again.

import type { PaymentTypeRecord } from '../../../contracts/records.ts';
import { numberOf, text } from '../../values.ts';
import { PAYMENT_TYPE_ID_CREDIT, PAYMENT_TYPE_ID_LOYALTY } from '../billing/billBody.ts';

export type LedgerPaymentType = PaymentTypeRecord & {
  /** The shop's type that it is shown as. */
  readonly shopPaymentTypeId?: unknown;
  /** Nobody chooses it; old entries may still name it. */
  readonly hidden?: boolean;
};

const FIXED_LEDGER_TYPE_IDS: readonly number[] = [1, 2];
const NOT_FOR_LEDGER: readonly number[] = [PAYMENT_TYPE_ID_CREDIT, PAYMENT_TYPE_ID_LOYALTY];
const SHARED_WORDS = ['card', 'upi', 'cash'];

export const paymentTypeIdOfRow = ({ ledgerPaymentTypeId, paymentTypeId, id }: PaymentTypeRecord): unknown =>
  ledgerPaymentTypeId ?? paymentTypeId ?? id;

const idOf = (type: PaymentTypeRecord) => numberOf(paymentTypeIdOfRow(type));
const nameOf = ({ name }: PaymentTypeRecord) => text(name)?.toLowerCase() ?? '';
const isFixed = (type: PaymentTypeRecord) => FIXED_LEDGER_TYPE_IDS.includes(idOf(type));

export const isUpiName = (name: unknown): boolean =>
  String(name ?? '')
    .toLowerCase()
    .includes('upi');

/** The type of that name, else the first that shares a telling word with it. */
export function paymentTypeMatchFor<Type extends PaymentTypeRecord>(name: unknown, types: readonly Type[]): Type | null {
  const wanted = nameOf({ name });
  if (wanted === '') return null;
  const inOrder = types.toSorted((one, other) => idOf(one) - idOf(other));
  const shared = SHARED_WORDS.filter((word) => wanted.includes(word));
  const tests = [(type: Type) => nameOf(type) === wanted, ...shared.map((word) => (type: Type) => nameOf(type).includes(word))];
  for (const test of tests) {
    const found = inOrder.find(test);
    if (found) return found;
  }
  return null;
}

/** The types that every shop has come first; UPI exists in India alone. */
export function ledgerPaymentTypesFor(
  ledgerTypes: readonly LedgerPaymentType[],
  shopTypes: readonly PaymentTypeRecord[],
  isIndia: boolean,
): readonly LedgerPaymentType[] {
  const fixed = ledgerTypes.filter(isFixed);
  const others = ledgerTypes.filter((type) => !isFixed(type));
  const shown = new Map<LedgerPaymentType, LedgerPaymentType>();
  for (const { status, isActive, paymentTypeId, serverId, id, name } of shopTypes) {
    const shopPaymentTypeId = paymentTypeId ?? serverId ?? id;
    if (status === false || isActive === false || NOT_FOR_LEDGER.includes(numberOf(shopPaymentTypeId))) continue;
    const match = paymentTypeMatchFor(name, others);
    if (!match || shown.has(match)) continue;
    const ledgerId = paymentTypeIdOfRow(match);
    shown.set(match, {
      ledgerPaymentTypeId: ledgerId,
      paymentTypeId: ledgerId,
      name: text(name) ?? match.name,
      shopPaymentTypeId,
    });
  }
  if (shown.size === 0) return [...fixed, ...others.filter(({ name }) => isIndia || !isUpiName(name))];
  return [...fixed, ...shown.values(), ...others.filter((type) => !shown.has(type)).map((type) => ({ ...type, hidden: true }))];
}

const classOf = (type: PaymentTypeRecord) => {
  if (nameOf(type) === 'cash') return 0;
  return isUpiName(type.name) ? 1 : 2;
};

export interface LedgerTypeChoice {
  /** The customer pays: the types that every shop has are no choice then. */
  readonly moneyIn?: boolean;
  /** What an entry has now stays a choice. */
  readonly keepId?: unknown;
}

export const orderPaymentTypes = (types: readonly LedgerPaymentType[], { moneyIn = false, keepId }: LedgerTypeChoice = {}) =>
  types
    .filter((type) => {
      const isKept = keepId != null && String(paymentTypeIdOfRow(type)) === String(keepId);
      return isKept || !(type.hidden === true || (moneyIn && isFixed(type)));
    })
    .toSorted((one, other) => classOf(one) - classOf(other));

/** Cash, else the first; empty when there is none. */
export function defaultLedgerPaymentTypeId(types: readonly LedgerPaymentType[]): string {
  const first = types.find((type) => nameOf(type) === 'cash') ?? types[0];
  return first ? String(paymentTypeIdOfRow(first) ?? '') : '';
}
