// The payment types of a shop as its screens name and choose them. Three are the same everywhere and are named in the cashier's language;
// points are no choice of the list, since a customer has to have some first.

import type { Fields } from '../../../../contracts/records.ts';
import { numberOf, text } from '../../../values.ts';
import { PAYMENT_TYPE_ID_CASH, PAYMENT_TYPE_ID_CREDIT, PAYMENT_TYPE_ID_LOYALTY } from '../billBody.ts';

/** As the server lists them. */
export type PaymentType = Fields<'paymentTypeId' | 'id' | 'name' | 'status' | 'isActive' | 'isDefault' | 'serverId'>;

export type PaymentNameKey = 'payNames.cash' | 'payNames.credit' | 'payNames.online';

const ONLINE_PAYMENT_TYPE_ID = 3;

const plainName = (name: unknown) => text(name)?.toLowerCase() ?? '';

export const isLoyaltyPaymentType = (id: unknown): boolean => Number(id) === PAYMENT_TYPE_ID_LOYALTY;

export const withoutLoyaltyPaymentType = <Type extends PaymentType>(types: readonly Type[]): readonly Type[] =>
  types.filter(({ paymentTypeId, id }) => !isLoyaltyPaymentType(paymentTypeId ?? id));

/** Null for a type that bears the shop's own name: many have a "Store credit" in the place of credit. */
export function paymentTypeNameKey(id: unknown, name: unknown): PaymentNameKey | null {
  if (id == null || id === '') return null;
  if (Number(id) === PAYMENT_TYPE_ID_CASH) return 'payNames.cash';
  if (Number(id) === PAYMENT_TYPE_ID_CREDIT && plainName(name) === 'credit') return 'payNames.credit';
  return Number(id) === ONLINE_PAYMENT_TYPE_ID && plainName(name) === 'online payment' ? 'payNames.online' : null;
}

export function paymentTypeDisplayName(t: (key: PaymentNameKey) => string, id: unknown, name: unknown): string {
  const key = paymentTypeNameKey(id, name);
  return key === null ? String(name ?? '') : t(key);
}

/** Some rows carry a name alone. One that two types share finds neither. */
export function paymentTypeIdsByName(types: readonly PaymentType[]): ReadonlyMap<string, number | null> {
  const ids = new Map<string, number | null>();
  for (const { name, paymentTypeId } of types) {
    const key = plainName(name);
    ids.set(key, ids.has(key) ? null : numberOf(paymentTypeId));
  }
  return ids;
}

export const paymentTypeIdOf = (ids: ReadonlyMap<string, number | null>, id: unknown, name: unknown): unknown =>
  id == null || id === '' ? (ids.get(plainName(name)) ?? null) : id;
