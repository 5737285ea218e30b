// How a profit is shown in a report's table, so that a loss is seen at a glance.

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

/** A margin above 100 per cent comes from a day whose refunds are nearly as high as its sales, and says nothing about the shop. */
export const isTellingMargin = (percent: number): boolean => percent <= 100;

export const marginText = (percent: number): string => (isTellingMargin(percent) ? `${percent.toFixed(1)}%` : '—');

/** An amount that is taken off, with its sign in the calculation; a negative one was added. */
export const deduction = (amount: number) => ({ sign: amount < 0 ? '+' : '−', amount: Math.abs(amount) }) as const;
