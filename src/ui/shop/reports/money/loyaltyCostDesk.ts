// What loyalty points cost the shop, for a server whose profit figures lack it. The loyalty report covers only the current business, so it is
// asked for no other, and always for the days of the overview on the page.

import type { Log } from '../../../../contracts/log.ts';
import type { LoyaltyTotals } from '../../../../rules/shop/reports/profitView.ts';
import type { ReportCalls } from '../../../base/api/reports.ts';
import { createView } from '../../../base/desk.ts';
import type { ReportScope } from '../frame/reportDesk.ts';
import { readLoyaltyReport } from './loyaltyReport.ts';

type Overview = Pick<LoyaltyTotals, 'loyaltyRedeemed'>;

export interface LoyaltyCostDeps {
  readonly reports: Pick<ReportCalls, 'fetchLoyaltyReport'>;
  readonly log: Log;
}

export function createLoyaltyCostDesk({ reports, log }: LoyaltyCostDeps) {
  /** 0 until the cost is known: the profit is then shown as the server sent it. */
  const { change, ...shown } = createView<{ readonly cost: number }>({ cost: 0 });
  let newest: Overview | null = null;
  return Object.freeze({
    ...shown,
    /** Takes the overview on the page, and the request that brought it. */
    async follow(overview: Overview | null, scope: ReportScope | null): Promise<void> {
      newest = overview;
      change({ cost: 0 });
      if (!overview || overview.loyaltyRedeemed !== null || !scope) return;
      const { fromDate, toDate, businessIds } = scope;
      if (businessIds !== undefined || fromDate === null || toDate === null) return;
      const cost = await reports.fetchLoyaltyReport({ fromDate, toDate }).then(
        (answer) => readLoyaltyReport(answer).points?.cost ?? 0,
        (error: unknown) => {
          log('reports.noLoyaltyCost', { error: String(error) });
          return 0;
        },
      );
      if (newest === overview) change({ cost });
    },
  });
}
