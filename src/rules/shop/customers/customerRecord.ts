// A customer as every screen knows him. The server, the local tables, online orders and older versions of this program each spell some of him
// otherwise; this is the one place that knows how.
// One sign for every screen: `totalBalance` is below 0 when the customer owes the shop, and above 0 when the shop holds his advance. A running
// account shows it the other way round, as what he owes.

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
    /** Empty for one who was never saved. */
    uuid: trimmedTextOf(record.uuid),
    /** What screens call him in paths and bodies; below 0 while he is not uploaded. Null for one who was never saved. */
    serverId: idParam(record.serverId ?? record.id),
    displayName: text(record.displayName) ?? text(record.name) ?? '',
    /** The shop's own for him. */
    code: trimmedTextOf(record.code),
    /** Digits alone; empty when unknown. */
    mobileNumberCountryCode: digitsOf(record.mobileNumberCountryCode),
    /** As it was typed; empty without one. */
    mobileNumber: trimmedTextOf(record.mobileNumber ?? record.phone),
    email: text(record.email),
    address: text(record.address),
    /** 0 when nobody asked, 1 male, 2 female. */
    gender: numberOf(record.gender),
    /** Days are keys, "2026-12-30". */
    dob: dayOf(record.dob) ?? dayOf(record.dateOfBirth),
    nextCollectionDate: dayOf(record.nextCollectionDate),
    vatNumber: text(record.vatNumber) ?? text(record.gstin),
    note: text(record.note),
    enableCreditLimit: hasLimit,
    /** 0 without one. */
    creditLimit: hasLimit ? limit : 0,
    /** He wants no messages. */
    whatsappOptOut: record.whatsappOptOut === true,
    totalBalance: numberOf(record.totalBalance),
    /** What he owes, where the record says so beside his balance. */
    totalDue: numberOrNull(record.totalDue),
    /** Null while nobody knows: the server alone does. */
    loyaltyPoints: numberOrNull(record.loyaltyPoints ?? record.totalLoyalityPoint),
    totalSpent: numberOf(record.totalSpent),
    totalOrders: numberOf(record.totalOrders),
    /** Null when the server did not say. */
    averageOrder: numberOrNull(record.averageOrder),
    returnsAmount: numberOf(record.returnsAmount),
    returnsCount: numberOf(record.returnsCount),
    /** Times as the server writes them. */
    lastVisitDate: text(record.lastVisitDate),
    createdDate: text(record.createdDate),
    modifiedDate: text(record.modifiedDate),
    /** As he came. What is stored or sent back is written from it, and nobody else looks into it. */
    record,
  };
}

/** Out of a stored bill, or handed over with the way to a screen; null when there is none. */
export function readKeptCustomer(given: unknown): Customer | null {
  if (!isRecord(given)) return null;
  return readCustomer(isRecord(given.record) ? given.record : given);
}

/** The same customer, with what has changed of him. */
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

/** "receive": he owes; "pay": the shop holds his advance. */
export type BalanceState = 'receive' | 'pay' | 'settled';

/** A rest below the shop's smallest coin is none. */
export function balanceStateOf(totalBalance: number, decimals: number): BalanceState {
  const balance = cleanSum(totalBalance, decimals);
  if (balance === 0) return 'settled';
  return balance < 0 ? 'receive' : 'pay';
}

const MONEY_ZERO = 0.005; // currency units

/** Only then is there anything to settle with him. */
export const isNonZeroBalance = (totalBalance: number): boolean => Math.abs(totalBalance) > MONEY_ZERO;
