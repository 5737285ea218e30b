// A customer in the form that all screens use. The server, the local tables, online orders and older versions of this program
// name some fields differently; only this file knows those names. `totalBalance` is below 0 when the customer owes the shop, and
// above 0 when the shop holds his advance. A customer's account shows the opposite sign: what he owes.

import type { CustomerRecord, Fields } from '../../../contracts/records.ts';
import { cleanSum } from '../../rounding.ts';
import { digitsOf, idParam, isRecord, numberOf, numberOrNull, text, trimmedTextOf } from '../../values.ts';

type SpelledCustomer = CustomerRecord & Fields<'name' | 'phone' | 'dateOfBirth' | 'gstin' | 'totalDue'>;

const dayOf = (value: unknown) => text(value)?.slice(0, 10) ?? null;

export type Customer = ReturnType<typeof readCustomer>;
export function readCustomer(record: SpelledCustomer) {
  const limit = numberOf(record.creditLimit);
  const hasLimit = record.enableCreditLimit == null ? limit !== 0 : Boolean(record.enableCreditLimit);
  return {
    /** Empty when the customer was never saved. */
    uuid: trimmedTextOf(record.uuid),
    /** The id in request paths and bodies; below 0 until the customer is uploaded, null when he was never saved. */
    serverId: idParam(record.serverId ?? record.id),
    displayName: text(record.displayName) ?? text(record.name) ?? '',
    /** The shop's own code for the customer. */
    code: trimmedTextOf(record.code),
    /** Digits alone; empty when unknown. */
    mobileNumberCountryCode: digitsOf(record.mobileNumberCountryCode),
    /** As it was typed; empty without one. */
    mobileNumber: trimmedTextOf(record.mobileNumber ?? record.phone),
    email: text(record.email),
    address: text(record.address),
    /** 0 unknown, 1 male, 2 female. */
    gender: numberOf(record.gender),
    /** A date key such as "2026-12-30", like `nextCollectionDate`. */
    dob: dayOf(record.dob) ?? dayOf(record.dateOfBirth),
    nextCollectionDate: dayOf(record.nextCollectionDate),
    vatNumber: text(record.vatNumber) ?? text(record.gstin),
    note: text(record.note),
    enableCreditLimit: hasLimit,
    /** 0 without a limit. */
    creditLimit: hasLimit ? limit : 0,
    /** The customer wants no messages. */
    whatsappOptOut: record.whatsappOptOut === true,
    totalBalance: numberOf(record.totalBalance),
    /** What the customer owes; null when the record doesn't state it beside the balance. */
    totalDue: numberOrNull(record.totalDue),
    /** Null when unknown: only the server counts the points. */
    loyaltyPoints: numberOrNull(record.loyaltyPoints ?? record.totalLoyalityPoint),
    totalSpent: numberOf(record.totalSpent),
    totalOrders: numberOf(record.totalOrders),
    /** Null when the server did not say. */
    averageOrder: numberOrNull(record.averageOrder),
    returnsAmount: numberOf(record.returnsAmount),
    returnsCount: numberOf(record.returnsCount),
    /** A time as the server writes it, like the next two. */
    lastVisitDate: text(record.lastVisitDate),
    createdDate: text(record.createdDate),
    modifiedDate: text(record.modifiedDate),
    /** The original record, for storing the customer or sending him to the server; all other code reads the fields above. */
    record,
  };
}

/** Reads the customer in a stored bill or among the parameters of a screen; null when there is none. */
export function readKeptCustomer(given: unknown): Customer | null {
  if (!isRecord(given)) return null;
  return readCustomer(isRecord(given.record) ? given.record : given);
}

/** The customer with the given fields changed. */
export const changedCustomer = ({ record }: Customer, change: CustomerRecord): Customer => readCustomer({ ...record, ...change });

export const isSameCustomer = (one: Customer | null, other: Customer | null): boolean =>
  one === other ||
  (one !== null &&
    other !== null &&
    ((one.uuid !== '' && one.uuid === other.uuid) || (one.serverId !== null && one.serverId === other.serverId)));

/** "+91 98450 11276"; empty without a number. */
export const customerPhoneOf = ({
  mobileNumberCountryCode: code,
  mobileNumber,
}: Pick<Customer, 'mobileNumberCountryCode' | 'mobileNumber'>): string =>
  code !== '' && mobileNumber !== '' ? `+${code} ${mobileNumber}` : mobileNumber;

/** "receive": the customer owes the shop; "pay": the shop holds his advance. */
export type BalanceState = 'receive' | 'pay' | 'settled';

/** A balance below the shop's smallest coin counts as settled. */
export function balanceStateOf(totalBalance: number, decimals: number): BalanceState {
  const balance = cleanSum(totalBalance, decimals);
  if (balance === 0) return 'settled';
  return balance < 0 ? 'receive' : 'pay';
}

const MONEY_ZERO = 0.005; // currency units

/** Whether there is anything to settle with the customer. */
export const isNonZeroBalance = (totalBalance: number): boolean => Math.abs(totalBalance) > MONEY_ZERO;
