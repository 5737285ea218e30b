// Writes an entry of a customer's account in words, for the chat and for the printed statement. Dates, names and amounts are isolated, so
// that they keep their order in an Arabic line.

import { withoutHash } from '../../../../rules/shop/customers/ledgerEntries.ts';
import type { LedgerTimelineRow } from '../../../../rules/shop/customers/ledgerTimeline.ts';
import {
  type AdvanceLine,
  type SettledBillLine,
  type SettlementBreakdown,
  settlementBreakdownLines,
  shortBillNumber,
} from '../../../../rules/shop/customers/settlementBreakdown.ts';
import type { BidiIsolate } from '../../../base/numbers/bidi.ts';
import type { Translate } from '../../../locales/translate.ts';
import { formatDayMonth } from './dayWords.ts';

export interface LedgerWriting {
  readonly t: Translate;
  readonly isolate: BidiIsolate;
}

export interface RowWords {
  readonly title: string;
  /** The day, and how it was paid. */
  readonly about: readonly string[];
  readonly note: string;
  /** Who made the entry; empty when unknown. */
  readonly author: string;
}

const TOLD_WAYS = ['upi', 'card', 'cash']; // other names are the shop's own and say little beside a payment

export function createRowWords({ t, isolate }: LedgerWriting) {
  /** Writes a text that names a bill by "#" and its number. The two must stay together on an Arabic page too. */
  const numbered = (key: 'customers.ledgerCreditBill' | 'customers.ledgerCreditRefund' | 'customers.lineBill', number: string) =>
    t(key, { number }).replace(`#${number}`, isolate);

  const withInvoice = (words: string, invoice: string | null) =>
    invoice === null ? words : t('customers.withInvoice', { text: words, invoice });

  const billInvoice = ({ invoiceNo, awaitingInvoice }: Pick<SettledBillLine, 'invoiceNo' | 'awaitingInvoice'>): string | null => {
    if (invoiceNo !== null) return isolate(invoiceNo);
    return awaitingInvoice ? t('receipt.invoiceNoLine', { number: t('receipt.invoiceAfterPayment') }) : null;
  };

  function titleOf(row: LedgerTimelineRow): string {
    const { kind, invoiceNo, receiptNumber, refundNumber } = row;
    if (kind === 'bill') {
      return withInvoice(numbered('customers.ledgerCreditBill', shortBillNumber(receiptNumber)), billInvoice(row));
    }
    if (kind === 'in' && refundNumber === null) return t('customers.ledgerPaymentReceived');
    const words =
      refundNumber === null
        ? t('customers.ledgerPaidToCustomer')
        : numbered('customers.ledgerCreditRefund', shortBillNumber(refundNumber));
    return withInvoice(words, invoiceNo === null ? null : t('receipt.againstInvoiceLine', { number: isolate(invoiceNo) }));
  }

  function noteOf({ comment, receiptNumber }: LedgerTimelineRow): string {
    const isNumber = receiptNumber !== '' && (comment === '' || withoutHash(comment) === receiptNumber);
    return isNumber ? `#${receiptNumber}` : comment || t('customers.ledgerDetails');
  }

  function wayOf({ kind, paymentTypeName: name }: LedgerTimelineRow): string {
    if (kind === 'bill') return t('customers.ledgerCreditWord');
    return TOLD_WAYS.some((way) => name.toLowerCase().includes(way)) ? isolate(name) : '';
  }

  return Object.freeze({
    wordsOf: (row: LedgerTimelineRow): RowWords => ({
      title: titleOf(row),
      about: [isolate(formatDayMonth(row.dayKey)), wayOf(row)].filter((word) => word !== ''),
      note: noteOf(row),
      author: row.createdBy,
    }),
    /** The entry as a statement lists it. */
    describe: (row: LedgerTimelineRow): string => (row.comment === '' ? titleOf(row) : `${titleOf(row)} — ${row.comment}`),
    lineLabel(line: SettledBillLine | AdvanceLine, number: 'shortNumber' | 'receiptNumber' = 'shortNumber'): string {
      if (line.kind === 'advance') return t('customers.lineAdvance');
      const name = line[number];
      return withInvoice(name === '' ? t('customers.lineBillUnknown') : numbered('customers.lineBill', name), billInvoice(line));
    },
  });
}

export type LedgerRowWords = ReturnType<typeof createRowWords>;

/** The bills that a payment was used for; null for any other entry. */
export const settledBy = (
  { kind, refundNumber, amount, settlements }: LedgerTimelineRow,
  decimals: number,
): SettlementBreakdown | null =>
  kind === 'in' && refundNumber === null ? settlementBreakdownLines(amount, settlements, decimals) : null;
