// Cash, QR payments and credit of the days that were searched last. They load after the report, which is shown without them when that fails.

import type { Log } from '../../../../contracts/log.ts';
import { type PaymentTypeRow, readPaymentTypeRow } from '../../../../rules/shop/reports/paymentTypes.ts';
import { rowsBy } from '../../../../rules/shop/reports/reportFields.ts';
import type { ReportCalls } from '../../../base/api/reports.ts';
import { createView } from '../../../base/desk.ts';
import type { TellsCurrency } from '../../../base/money.ts';
import { withBusinessIds } from '../frame/businessChoice.ts';
import { readOrigin } from '../frame/reportAnswer.ts';
import type { ReportScope } from '../frame/reportDesk.ts';

export interface DaySummaryView {
  /** Null when there is nothing to show. */
  readonly rows: readonly PaymentTypeRow[] | null;
  /** The dates and the business of these rows. */
  readonly scope: ReportScope | null;
  /** The currency of the amounts; null for the shop's own. */
  readonly currency: TellsCurrency | null;
}

export interface DaySummaryDeps {
  readonly reports: Pick<ReportCalls, 'report'>;
  readonly log: Log;
}

const MOST_TYPES = 1000;
const NOTHING: DaySummaryView = Object.freeze({ rows: null, scope: null, currency: null });

export function createDaySummaryDesk({ reports, log }: DaySummaryDeps) {
  const { change, ...shown } = createView<DaySummaryView>(NOTHING);
  let newest: ReportScope | null = null;
  return Object.freeze({
    ...shown,
    async follow(scope: ReportScope): Promise<void> {
      newest = scope;
      const { fromDate, toDate, businessIds } = scope;
      if (fromDate === null || toDate === null) return change(NOTHING);
      const body = withBusinessIds({ page: 1, pageSize: MOST_TYPES, fromDate, toDate }, businessIds);
      const read = await reports
        .report('SalesByPaymentType')
        .fetch(body)
        .then(
          (answer) => {
            const { currency, businesses } = readOrigin(answer);
            return businesses?.hasSeveralCurrencies
              ? NOTHING
              : { rows: rowsBy(readPaymentTypeRow)(answer).rows, scope, currency };
          },
          (error: unknown) => {
            log('reports.noDaySummary', { error: String(error) });
            return NOTHING;
          },
        );
      if (newest === scope) change(read);
    },
  });
}
