// The texts of a payment voucher, which the customer takes home: how much was paid, for which bills, and what he owes from now on. They are
// in English like the shop's other papers for its books, whatever the language of the till.

import { type Customer, customerPhoneOf } from '../../../../rules/shop/customers/customerRecord.ts';
import type { LedgerEntry, SettledBill } from '../../../../rules/shop/customers/ledgerRecord.ts';
import { amountInWords } from './amountInWords.ts';

export interface VoucherEntry {
  readonly entry: LedgerEntry;
  readonly customer: Customer;
  /** What the customer owes before and after the entry; below 0 it is an advance. */
  readonly balance: { readonly previous: number; readonly next: number };
}

export interface VoucherWriting {
  readonly formatMoney: (amount: number) => string;
  readonly formatDay: (day: unknown) => string;
  /** Only rupees are spelled out. */
  readonly isRupee: boolean;
}

export interface VoucherLine {
  readonly label: string;
  readonly amount: string;
  /** Marks a debt or an advance; left out for any other amount. */
  readonly look?: 'bad' | 'good';
}

export interface VoucherTexts {
  readonly isIn: boolean;
  readonly title: string;
  /** Null until the cloud has assigned one. */
  readonly number: string | null;
  readonly day: string;
  readonly amount: VoucherLine;
  readonly facts: readonly (readonly [label: string, value: string])[];
  readonly bills: readonly { readonly name: string; readonly about: string; readonly amount: string; readonly state: string }[];
  /** How the balance has changed. The last line is what the customer owes from now on. */
  readonly movement: readonly VoucherLine[];
  readonly words: string | null;
  readonly note: string | null;
}

const DASH = '—';
const ONLY_A_NUMBER = /^\d{12,}$/; // the number of a receipt, which says nothing to anybody as a note

export function voucherTexts({ entry, customer, balance }: VoucherEntry, writing: VoucherWriting): VoucherTexts {
  const { formatMoney, formatDay, isRupee } = writing;
  const dayText = (day: string | null) => (day ? formatDay(day) : '');
  const { amount, comment: note } = entry;
  const isIn = entry.kind === 'in';
  const serverId = entry.serverId ?? 0;

  const billOf = ({ receiptNumber, orderedDate, netPrice, amount: paid }: SettledBill) => ({
    name: `Order #${receiptNumber}`,
    about: `${dayText(orderedDate)} · Order total ${formatMoney(netPrice)}`,
    amount: formatMoney(paid),
    state: netPrice > 0 && paid >= netPrice ? 'Cleared' : 'Partial',
  });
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
      [isIn ? 'Received From' : 'Paid To', customer.displayName || DASH],
      ['Mobile', customerPhoneOf(customer) || DASH],
      ['Payment Mode', entry.paymentTypeName || DASH],
      [isIn ? 'Received By' : 'Paid By', entry.createdBy || DASH],
    ],
    bills: entry.settlements.filter(({ receiptNumber }) => receiptNumber !== '').map(billOf),
    movement: [
      balanceLine('Previous balance', balance.previous),
      isIn
        ? { label: 'This receipt (payment)', amount: `− ${formatMoney(amount)} Cr`, look: 'good' }
        : { label: 'This voucher (paid out)', amount: `+ ${formatMoney(amount)} Dr`, look: 'bad' },
      balance.next === 0 ? { ...next, amount: `${next.amount} — Settled` } : next,
    ],
    words: isRupee ? amountInWords(amount) : null,
    note: note === '' || ONLY_A_NUMBER.test(note) ? null : `Note: ${note}`,
  };
}
