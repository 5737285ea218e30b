// An entry of a customer's account in words, for its bubble and for the printed statement. Dates, names and amounts come set apart, so that
// they keep their order in an Arabic line.

import { refundNumberOf } from '../../../../rules/shop/customers/ledgerEntries.ts';
import type { LedgerTimelineRow } from '../../../../rules/shop/customers/ledgerTimeline.ts';
import {
  type AdvanceLine,
  type SettledBillLine,
  type SettlementBreakdown,
  settlementBreakdownLines,
  shortBillNumber,
  withoutHash,
} from '../../../../rules/shop/customers/settlementBreakdown.ts';
import { text } from '../../../../rules/values.ts';
import type { BidiIsolate } from '../../../base/numbers/bidi.ts';
import type { Translate } from '../../../locales/translate.ts';
import { formatDayMonth } from './dayWords.ts';

export interface LedgerWriting {
  readonly t: Translate;
  readonly isolate: BidiIsolate;
}

export interface RowWords {
  readonly title: string;
  /** Day, and how it was paid. */
  readonly about: readonly string[];
  readonly note: string;
  /** Who wrote it down; empty when unknown. */
  readonly author: string;
}

/** Its upload gives an entry another id; the row stays, and a key in it that has the focus. */
export const slipKeyOf = ({ entry, key }: Pick<LedgerTimelineRow, 'entry' | 'key'>): string => String(entry.uuid ?? key);

const TOLD_WAYS = ['upi', 'card', 'cash']; // other names are the shop's own and say little beside a payment

const wordOf = (value: unknown) => text(String(value ?? '')) ?? '';

export function createRowWords({ t, isolate }: LedgerWriting) {
  /** A text that names a bill by "#", which belongs to the number on an Arabic page too. */
  const numbered = (key: 'customers.ledgerCreditBill' | 'customers.ledgerCreditRefund' | 'customers.lineBill', number: string) =>
    t(key, { number }).replace(`#${number}`, isolate);

  const withInvoice = (words: string, invoice: string | null) =>
    invoice === null ? words : t('customers.withInvoice', { text: words, invoice });

  const billInvoice = ({ invoiceNo, awaitingInvoice }: Pick<SettledBillLine, 'invoiceNo' | 'awaitingInvoice'>): string | null => {
    if (invoiceNo !== null) return isolate(invoiceNo);
    return awaitingInvoice ? t('receipt.invoiceNoLine', { number: t('receipt.invoiceAfterPayment') }) : null;
  };

  function titleOf(row: LedgerTimelineRow): string {
    const { kind, entry, invoiceNo, receiptNumber } = row;
    if (kind === 'bill') {
      return withInvoice(numbered('customers.ledgerCreditBill', shortBillNumber(receiptNumber)), billInvoice(row));
    }
    const owner = entry.dueReceiptNumber ?? entry.dueSalesOrderId;
    const refund = owner == null ? refundNumberOf(entry) : (entry.dueReceiptNumber ?? entry.comment ?? entry.dueSalesOrderId);
    if (kind === 'in' && refund === null) return t('customers.ledgerPaymentReceived');
    const words =
      kind === 'in' ? numbered('customers.ledgerCreditRefund', shortBillNumber(refund)) : t('customers.ledgerPaidToCustomer');
    return withInvoice(words, invoiceNo === null ? null : t('receipt.againstInvoiceLine', { number: isolate(invoiceNo) }));
  }

  function noteOf({ kind, entry, receiptNumber }: LedgerTimelineRow): string {
    const note = wordOf(entry.comment) || wordOf(entry.description);
    const isNumber = kind === 'bill' && receiptNumber !== '' && (note === '' || withoutHash(note) === receiptNumber);
    return isNumber ? `#${receiptNumber}` : note || t('customers.ledgerDetails');
  }

  function wayOf({ kind, entry }: LedgerTimelineRow): string {
    if (kind === 'bill') return t('customers.ledgerCreditWord');
    const name = wordOf(entry.paymentTypeName);
    return TOLD_WAYS.some((way) => name.toLowerCase().includes(way)) ? isolate(name) : '';
  }

  return Object.freeze({
    wordsOf(row: LedgerTimelineRow): RowWords {
      const author = wordOf(row.entry.createdBy);
      return {
        title: titleOf(row),
        about: [isolate(formatDayMonth(row.dayKey)), wayOf(row)].filter((word) => word !== ''),
        note: noteOf(row),
        author: author === '-' ? '' : author,
      };
    },
    /** As a statement lists it. */
    describe(row: LedgerTimelineRow): string {
      const comment = wordOf(row.entry.comment);
      return comment === '' ? titleOf(row) : `${titleOf(row)} — ${comment}`;
    },
    lineLabel(line: SettledBillLine | AdvanceLine, number: 'shortNumber' | 'receiptNumber' = 'shortNumber'): string {
      if (line.kind === 'advance') return t('customers.lineAdvance');
      const name = line[number];
      return withInvoice(name === '' ? t('customers.lineBillUnknown') : numbered('customers.lineBill', name), billInvoice(line));
    },
  });
}

export type LedgerRowWords = ReturnType<typeof createRowWords>;

/** What a payment went to; null for anything else. */
export const settledBy = ({ kind, entry, amount }: LedgerTimelineRow, decimals: number): SettlementBreakdown | null =>
  kind === 'in' && refundNumberOf(entry) === null ? settlementBreakdownLines(amount, entry.settlements, decimals) : null;
