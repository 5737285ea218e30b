import type { TextKey } from '../../../locales/english/dictionary.ts';
import type { ReportRow } from './reportDesk.ts';

/** A column of a report; without a mark it shows its field as it came. */
export interface ReportColumn {
  readonly key: string;
  readonly labelKey: TextKey;
  readonly currency?: boolean;
  readonly qty?: boolean;
  /** A margin, with one decimal. */
  readonly percent?: boolean;
  /** A plain number, which stands at the end of its column as amounts do. */
  readonly count?: boolean;
  /** Names and remarks that people typed: where there is no room they take several lines. */
  readonly typed?: boolean;
  /** Coloured by the sign of the row's profit. */
  readonly profitLoss?: boolean;
  /** Shows profit less loss. */
  readonly signedProfit?: boolean;
  /** Explains the column at its head. */
  readonly aboutKey?: TextKey;
  /** What explains it under "How is this calculated?". */
  readonly infoKey?: string;
  /** In words of its own. What is more than words is one of the table's `cells`. */
  readonly write?: (row: ReportRow) => string;
}

/** Nothing was told. A row of its own has then no such amount; where businesses are compared, one may keep it to itself. */
export const isGap = ({ currency }: Pick<ReportColumn, 'currency'>, value: unknown, gapsShow: boolean): boolean =>
  (value == null || value === '') && (gapsShow || !currency);
