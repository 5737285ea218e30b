// What a customer takes home when money went to or fro: how much, for which bills, and what is owed from now on. English like the shop's
// other papers for its books, whatever language the till speaks.

import type { LedgerRecord } from '../../../../contracts/records.ts';
import { type Customer, customerPhoneOf } from '../../../../rules/shop/customers/customerRecord.ts';
import { entryAmount, isMoneyIn } from '../../../../rules/shop/customers/ledgerEntries.ts';
import { type JsonRecord, numberOf, recordsOf, text } from '../../../../rules/values.ts';
import { amountInWords } from './amountInWords.ts';

export interface VoucherEntry {
  readonly entry: LedgerRecord;
  readonly customer: Customer;
  /** What the customer owes before and after the entry; below 0 it is an advance. */
  readonly balance: { readonly previous: number; readonly next: number };
}

export interface VoucherWriting {
  readonly formatMoney: (amount: number) => string;
  readonly formatDay: (day: unknown) => string;
  /** No other currency is spelled out. */
  readonly isRupee: boolean;
}

export interface VoucherLine {
  readonly label: string;
  readonly amount: string;
  /** Owed, an advance, or neither. */
  readonly look?: 'bad' | 'good';
}

export interface VoucherTexts {
  readonly isIn: boolean;
  readonly title: string;
  /** Null until the cloud has given one. */
  readonly number: string | null;
  readonly day: string;
  readonly amount: VoucherLine;
  readonly facts: readonly (readonly [label: string, value: string])[];
  readonly bills: readonly { readonly name: string; readonly about: string; readonly amount: string; readonly state: string }[];
  /** The last one is what is owed from now on. */
  readonly movement: readonly VoucherLine[];
  readonly words: string | null;
  readonly note: string | null;
}

const DASH = '—';
const ONLY_A_NUMBER = /^\d{12,}$/; // a receipt's: as a note it says nothing to anybody

const trimmed = (value: unknown) => text(String(value ?? ''));
const known = (value: unknown) => {
  const word = trimmed(value);
  return word === null || word === '-' ? DASH : word;
};

export function voucherTexts({ entry, customer, balance }: VoucherEntry, writing: VoucherWriting): VoucherTexts {
  const { formatMoney, formatDay, isRupee } = writing;
  const dayText = (day: unknown) => (day ? formatDay(day) : '');
  const isIn = isMoneyIn(entry);
  const amount = entryAmount(entry);
  const serverId = numberOf(entry.serverId);
  const note = trimmed(entry.comment);

  const billOf = ({ receiptNumber, orderedDate, netPrice, amount: part }: JsonRecord) => {
    const [paid, total] = [numberOf(part), numberOf(netPrice)];
    return {
      name: `Order #${String(receiptNumber).trim().replace(/^#/, '')}`,
      about: `${dayText(orderedDate)} · Order total ${formatMoney(total)}`,
      amount: formatMoney(paid),
      state: total > 0 && paid >= total ? 'Cleared' : 'Partial',
    };
  };
  const balanceLine = (label: string, owed: number): VoucherLine => {
    if (owed === 0) return { label, amount: formatMoney(0) };
    return owed > 0
      ? { label: `${label} (to receive)`, amount: `${formatMoney(owed)} Dr`, look: 'bad' }
      : { label: `${label} (advance / to pay)`, amount: `${formatMoney(-owed)} Cr`, look: 'good' };
  };
  const next = balanceLine('New balance', balance.next);

  return {
    isIn,
    title: isIn ? 'PAYMENT RECEIPT' : 'PAYMENT VOUCHER',
    number: serverId > 0 ? `No. ${serverId}` : null,
    day: dayText(entry.paymentDate),
    amount: { label: isIn ? 'Amount Received' : 'Amount Paid', amount: formatMoney(amount) },
    facts: [
      [isIn ? 'Received From' : 'Paid To', known(customer.displayName)],
      ['Mobile', customerPhoneOf(customer) || DASH],
      ['Payment Mode', known(entry.paymentTypeName)],
      [isIn ? 'Received By' : 'Paid By', known(entry.createdBy)],
    ],
    bills: recordsOf(entry.settlements)
      .filter(({ receiptNumber }) => trimmed(receiptNumber) !== null)
      .map(billOf),
    movement: [
      balanceLine('Previous balance', balance.previous),
      isIn
        ? { label: 'This receipt (payment)', amount: `− ${formatMoney(amount)} Cr`, look: 'good' }
        : { label: 'This voucher (paid out)', amount: `+ ${formatMoney(amount)} Dr`, look: 'bad' },
      balance.next === 0 ? { ...next, amount: `${next.amount} — Settled` } : next,
    ],
    words: isRupee ? amountInWords(amount) : null,
    note: note === null || ONLY_A_NUMBER.test(note) ? null : `Note: ${note}`,
  };
}
