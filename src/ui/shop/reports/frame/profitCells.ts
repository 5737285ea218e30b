// How a profit looks in a report's table, where a loss has to be seen at a glance.

import { signedProfit } from '../../../../rules/shop/reports/profitView.ts';
import { classNames } from '../../../kit/base/classNames.ts';
import type { ReportRow } from './reportAnswer.ts';
import type { SumColumn } from './reportColumn.ts';

export const profitClass = (profit: number) => (profit < 0 ? 'profit-down' : 'profit-up');

export const profitCellClass = (
  { profitLoss }: Pick<SumColumn, 'profitLoss'>,
  row: ReportRow,
  base?: string,
): string | undefined => classNames(base, profitLoss && profitClass(signedProfit(row))) || undefined;

export const profitCellValue = (
  { key, signedProfit: isSigned }: Pick<SumColumn, 'key' | 'signedProfit'>,
  row: ReportRow,
): ReportRow[string] => (isSigned ? signedProfit(row) : (row[key] ?? null));

/** More profit than sales: the day has given back nearly all that it sold, and what is left says nothing of the shop. */
export const isTellingMargin = (percent: number): boolean => percent <= 100;

export const marginText = (percent: number): string => (isTellingMargin(percent) ? `${percent.toFixed(1)}%` : '—');

/** What was taken off, as a sum writes it; what is below zero was added. */
export const deduction = (amount: number) => ({ sign: amount < 0 ? '+' : '−', amount: Math.abs(amount) }) as const;
