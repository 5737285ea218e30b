import { roundPoints } from '../../../../rules/shop/customers/loyaltyRedeem.ts';
import { isRecord, type JsonRecord, text } from '../../../../rules/values.ts';
import type { ReportCall, ReportCalls } from '../../../base/api/reports.ts';

const FIGURES = [
  { key: 'issued', field: 'issued' },
  { key: 'redeemed', field: 'redeemed' },
  { key: 'returned', field: 'returnedByRefund' },
  { key: 'outstanding', field: 'outstanding' },
] as const;

/** None when the shop's customers have had nothing to do with points. */
export const loyaltyFigures = (report: unknown) =>
  isRecord(report) && report.isEmpty !== true
    ? FIGURES.map(({ key, field }) => ({ key, value: roundPoints(report[field]) }))
    : [];

/** This report has no rows: its figures stand beside them, where other reports have their totals. */
export const loadLoyaltyReport =
  (reports: Pick<ReportCalls, 'fetchLoyaltyReport'>): ReportCall =>
  async (asked: Readonly<JsonRecord>) => {
    const [fromDate, toDate] = [text(asked.fromDate), text(asked.toDate)];
    const { data, ...reply } = await reports.fetchLoyaltyReport({ ...(fromDate && { fromDate }), ...(toDate && { toDate }) });
    return { ...reply, loyalty: data ?? null };
  };
