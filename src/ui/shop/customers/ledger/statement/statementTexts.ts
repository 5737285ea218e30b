// The texts of a customer's printed statement.

import type { Customer } from '../../../../../rules/shop/customers/customerRecord.ts';
import type { LedgerTimelineRow } from '../../../../../rules/shop/customers/ledgerTimeline.ts';
import type { BusinessHeader } from '../../../../../rules/shop/receipts/businessHeader.ts';
import type { Translate } from '../../../../locales/translate.ts';
import { formatDayMonthYear } from '../dayWords.ts';
import type { Statement, StatementPeriod } from './statement.ts';

export type StatementBusiness = Pick<BusinessHeader, 'name' | 'address' | 'phone' | 'taxNumber'>;

/** An amount with its direction, "to receive" or "to pay"; empty when nothing is owed. */
export interface StatementBalance {
  readonly amount: string;
  readonly side: string;
}

export interface StatementLine {
  readonly key: string;
  readonly day: string;
  readonly details: string;
  /** The amount stands in one of these two columns, and the other is empty. */
  readonly given: string;
  readonly taken: string;
  readonly balance: StatementBalance;
}

export interface StatementTexts {
  /** The title of the document. */
  readonly title: string;
  readonly shop: string;
  /** Address, phone and tax number, as far as they are known. */
  readonly shopLines: readonly string[];
  readonly customer: string;
  readonly mobile: string;
  readonly period: string;
  readonly opening: StatementBalance;
  readonly closing: StatementBalance;
  readonly lines: readonly StatementLine[];
  readonly labels: {
    readonly opening: string;
    readonly closing: string;
    readonly columns: readonly [day: string, details: string, given: string, taken: string, balance: string];
    readonly noEntries: string;
  };
}

export interface StatementFacts extends Statement, StatementPeriod {
  readonly customer: Customer;
  readonly business?: StatementBusiness | undefined;
}

export interface StatementWriting {
  readonly t: Translate;
  readonly describe: (row: LedgerTimelineRow) => string;
  readonly formatMoney: (amount: number) => string;
  /** "GSTIN" */
  readonly taxNumberLabel: string;
}

const NOTHING = 0.004; // smaller than the smallest coin of any currency

export function statementTexts(
  { rows, opening, closing, fromKey, toKey, customer, business }: StatementFacts,
  { t, describe, formatMoney, taxNumberLabel }: StatementWriting,
): StatementTexts {
  const heading = t('customers.statementTitle');
  const name = customer.displayName;
  const taxNumber = business?.taxNumber ? `${taxNumberLabel} ${business.taxNumber}` : '';

  const balanceText = (owed: number): StatementBalance => {
    if (Math.abs(owed) <= NOTHING) return { amount: formatMoney(0), side: '' };
    return { amount: formatMoney(Math.abs(owed)), side: t(owed > 0 ? 'customers.toReceiveSuffix' : 'customers.toPaySuffix') };
  };
  const ends = [fromKey || rows.at(-1)?.dayKey, toKey || rows[0]?.dayKey];

  return {
    title: `${heading} - ${name}`,
    shop: business?.name || heading,
    shopLines: [business?.address ?? '', business?.phone ?? '', taxNumber].filter((line) => line !== ''),
    customer: name,
    mobile: customer.mobileNumber,
    period: ends.some(Boolean) ? ends.map((day) => formatDayMonthYear(day) || '…').join(' – ') : '',
    opening: balanceText(opening),
    closing: balanceText(closing),
    lines: rows.toReversed().map((row) => ({
      key: row.key,
      day: formatDayMonthYear(row.dayKey),
      details: describe(row),
      given: row.kind === 'in' ? '' : formatMoney(row.amount),
      taken: row.kind === 'in' ? formatMoney(row.amount) : '',
      balance: balanceText(row.balanceAfter),
    })),
    labels: {
      opening: t('customers.statementOpening'),
      closing: t('customers.statementClosing'),
      columns: [
        t('columns.date'),
        t('customers.statementDetails'),
        t('customers.statementGiven'),
        t('customers.statementReceived'),
        t('columns.balance'),
      ],
      noEntries: t('customers.statementNoEntries'),
    },
  };
}
