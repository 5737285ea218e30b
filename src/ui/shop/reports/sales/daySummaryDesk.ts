// Cash, QR payments and credit of the days that were asked for last. It follows the report; when it can't be had, the report stands alone.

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
  /** Null: nothing to show. */
  readonly rows: readonly PaymentTypeRow[] | null;
  /** The days of these rows, and whose they are. */
  readonly scope: ReportScope | null;
  /** In which they are; null: the report's own. */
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
