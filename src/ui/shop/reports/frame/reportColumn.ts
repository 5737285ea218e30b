import type { ReportAnswer } from '../../../../rules/shop/reports/reportFields.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import type { TextKey } from '../../../locales/english/dictionary.ts';
import type { Translate } from '../../../locales/translate.ts';
import type { whoseIn } from './reportAnswer.ts';

/** A figure of a report; without a mark it shows what it is. */
export interface SumColumn {
  readonly key: string;
  readonly labelKey: TextKey;
  readonly currency?: boolean;
  readonly qty?: boolean;
  /** A margin, with one decimal. */
  readonly percent?: boolean;
  /** A plain number, which stands at the end of its column as amounts do. */
  readonly count?: boolean;
  /** An amount that nobody told is a dash, and not 0. */
  readonly gapsShow?: boolean;
  /** Coloured by the sign of the row's profit. */
  readonly profitLoss?: boolean;
  /** Shows profit less loss. */
  readonly signedProfit?: boolean;
  /** What explains it under "How is this calculated?". */
  readonly infoKey?: string;
}

export interface ReportColumn<Row> extends SumColumn {
  readonly key: keyof Row & string;
  readonly day?: boolean;
  /** Names and remarks that people typed: where there is no room they take several lines. */
  readonly typed?: boolean;
  /** Explains the column at its head. */
  readonly aboutKey?: TextKey;
  /** In words of its own. What is more than words is one of the table's `cells`. */
  readonly write?: (row: Row, t: Translate) => string;
}

/** Those of the rows that `read` finds in an answer. */
export type ColumnsOf<Read extends (answer: JsonRecord) => ReportAnswer<unknown>> = readonly ReportColumn<
  ReturnType<Read>['rows'][number]
>[];

/** For the rows of several businesses. */
export const BUSINESS_COLUMN: ReportColumn<ReturnType<typeof whoseIn>> = {
  key: 'businessName',
  labelKey: 'reports.bizLabel',
  write: ({ businessName, businessCount: count }, t) =>
    businessName ?? (count > 1 ? t('reports.bizCountBusinesses', { count }) : ''),
};

/** Nothing was told. A row of its own has then no such amount; where businesses are compared, one may keep it to itself. */
export const isGap = ({ currency, gapsShow }: Pick<SumColumn, 'currency' | 'gapsShow'>, value: unknown): boolean =>
  (value == null || value === '') && (gapsShow === true || !currency);
