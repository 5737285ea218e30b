// The payment types of a shop, as screens name and offer them. Three exist in every shop and are named in the cashier's language.
// Loyalty points are not in the list, because a customer must have some first.

import type { PaymentTypeRecord } from '../../../../contracts/records.ts';
import { isOff, numberOf, text, trimmedTextOf } from '../../../values.ts';
import { PAYMENT_TYPE_ID_CASH, PAYMENT_TYPE_ID_CREDIT, PAYMENT_TYPE_ID_LOYALTY } from '../billBody.ts';

export type PaymentType = {
  readonly id: number;
  /** As the shop named it. */
  readonly name: string;
  /** False only for one that the shop has switched off. */
  readonly isActive: boolean;
  /** Every shop has it, and none can change it. */
  readonly isBuiltIn: boolean;
  /** When the type was last changed, as the server writes it; null when the server gives no date. */
  readonly changedDate: string | null;
};

/** Reads a record of the server's list or of the local tables, which name the same fields differently. */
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

/** Null for a type with a name of the shop's own: many shops have a "Store credit" in place of credit. */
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

/** Ids by name, for rows that carry only a name. A name that two types share gives null. */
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
