// The payment types of a shop as its screens name and choose them. Three are the same everywhere and are named in the cashier's language;
// points are no choice of the list, since a customer has to have some first.

import type { PaymentTypeRecord } from '../../../../contracts/records.ts';
import { isOff, numberOf, text, trimmedTextOf } from '../../../values.ts';
import { PAYMENT_TYPE_ID_CASH, PAYMENT_TYPE_ID_CREDIT, PAYMENT_TYPE_ID_LOYALTY } from '../billBody.ts';

/** A way to pay, as every screen knows it. */
export type PaymentType = {
  readonly id: number;
  /** As the shop named it. */
  readonly name: string;
  /** False only for one that the shop has switched off. */
  readonly isActive: boolean;
  /** Every shop has it, and none can change it. */
  readonly isBuiltIn: boolean;
  /** As the server writes it; null for one that is as it came. */
  readonly changedDate: string | null;
};

/** Off the server's list or out of the local tables: the one place that knows how they spell it. */
export const readPaymentType = (type: PaymentTypeRecord): PaymentType => ({
  id: numberOf(type.paymentTypeId ?? type.serverId ?? type.id),
  name: trimmedTextOf(type.name),
  isActive: !isOff(type.status) && !isOff(type.isActive),
  isBuiltIn: Boolean(type.isDefault),
  changedDate: text(type.modifiedDate) ?? text(type.createdDate),
});

export type PaymentNameKey = 'payNames.cash' | 'payNames.credit' | 'payNames.online';

const ONLINE_PAYMENT_TYPE_ID = 3;

const plainName = (name: unknown) => text(name)?.toLowerCase() ?? '';

export const isLoyaltyPaymentType = (id: unknown): boolean => Number(id) === PAYMENT_TYPE_ID_LOYALTY;

export const withoutLoyaltyPaymentType = (types: readonly PaymentType[]): readonly PaymentType[] =>
  types.filter(({ id }) => !isLoyaltyPaymentType(id));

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
  for (const { name, id } of types) {
    const key = plainName(name);
    ids.set(key, ids.has(key) ? null : id);
  }
  return ids;
}

export const paymentTypeIdOf = (ids: ReadonlyMap<string, number | null>, id: unknown, name: unknown): unknown =>
  id == null || id === '' ? (ids.get(plainName(name)) ?? null) : id;
