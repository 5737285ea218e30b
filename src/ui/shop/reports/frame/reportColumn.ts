import type { ReportAnswer } from '../../../../rules/shop/reports/reportFields.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import type { TextKey } from '../../../locales/english/dictionary.ts';
import type { Translate } from '../../../locales/translate.ts';
import type { whoseIn } from './reportAnswer.ts';

/** A figure of a report. Without any of the marks below, its value is shown as it is. */
export interface SumColumn {
  readonly key: string;
  readonly labelKey: TextKey;
  readonly currency?: boolean;
  readonly qty?: boolean;
  /** A margin in per cent, with one decimal. */
  readonly percent?: boolean;
  /** A plain number, aligned to the end of its column as amounts are. */
  readonly count?: boolean;
  /** A missing amount is shown as a dash, not as 0. */
  readonly gapsShow?: boolean;
  /** Coloured by the sign of the row's profit. */
  readonly profitLoss?: boolean;
  /** Shows profit less loss. */
  readonly signedProfit?: boolean;
  /** The key of its explanation under "How is this calculated?". */
  readonly infoKey?: string;
}

export interface ReportColumn<Row> extends SumColumn {
  readonly key: keyof Row & string;
  readonly day?: boolean;
  /** Names and remarks that people typed: they wrap where there is no room. */
  readonly typed?: boolean;
  /** The explanation that appears at the column's head. */
  readonly aboutKey?: TextKey;
  /** Writes the text of the cell. Cells that are more than text are passed to the table as `cells`. */
  readonly write?: (row: Row, t: Translate) => string;
}

/** The columns for the rows that `read` finds in an answer. */
export type ColumnsOf<Read extends (answer: JsonRecord) => ReportAnswer<unknown>> = readonly ReportColumn<
  ReturnType<Read>['rows'][number]
>[];

/** Names the business of a row in a report about several. */
export const BUSINESS_COLUMN: ReportColumn<ReturnType<typeof whoseIn>> = {
  key: 'businessName',
  labelKey: 'reports.bizLabel',
  write: ({ businessName, businessCount: count }, t) =>
    businessName ?? (count > 1 ? t('reports.bizCountBusinesses', { count }) : ''),
};

/**
 * Whether a missing value is shown as a dash. A missing amount counts as 0, unless its column has `gapsShow`: where businesses are compared,
 * one may keep an amount to itself.
 */
export const isGap = ({ currency, gapsShow }: Pick<SumColumn, 'currency' | 'gapsShow'>, value: unknown): boolean =>
  (value == null || value === '') && (gapsShow === true || !currency);
