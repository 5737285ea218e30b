import { roundPoints } from '../../../../rules/shop/customers/loyaltyRedeem.ts';
import { isRecord, type JsonRecord, numberOf, text } from '../../../../rules/values.ts';
import type { ReportCall, ReportCalls } from '../../../base/api/reports.ts';

/** This report has no rows. Its points are null when no customer of the shop has earned or used any. */
export const readLoyaltyReport = ({ data }: JsonRecord) => ({
  rows: [],
  points:
    isRecord(data) && data.isEmpty !== true
      ? {
          issued: roundPoints(data.issued),
          redeemed: roundPoints(data.redeemed),
          returned: roundPoints(data.returnedByRefund),
          outstanding: roundPoints(data.outstanding),
          cost: numberOf(data.loyaltyRedeemedCost),
        }
      : null,
});

/** Adapts the request for the loyalty report, which takes nothing but its dates. */
export const loadLoyaltyReport =
  (reports: Pick<ReportCalls, 'fetchLoyaltyReport'>): ReportCall =>
  (asked) => {
    const [fromDate, toDate] = [text(asked.fromDate), text(asked.toDate)];
    return reports.fetchLoyaltyReport({ ...(fromDate && { fromDate }), ...(toDate && { toDate }) });
  };
