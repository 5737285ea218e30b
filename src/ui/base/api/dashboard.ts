// The figures of the dashboard. The server answers for the business that is selected in the session; without a network, this computer
// returns the last cached answers, except for the daily summary.

import {
  readHourSales,
  readPayments,
  readRecentBills,
  readSalesSeries,
  readStockAlerts,
  readTopItems,
} from '../../../rules/shop/reports/dashboard/cardRecords.ts';
import { readDailySummary } from '../../../rules/shop/reports/dashboard/dailySummaryRecord.ts';
import { readDashboardSummary } from '../../../rules/shop/reports/dashboard/summaryRecord.ts';
import { recordOf } from '../../../rules/values.ts';
import { type ApiClient, type ApiPath, KEPT_AT } from './apiClient.ts';

export type DashboardCalls = ReturnType<typeof createDashboardCalls>;

export function createDashboardCalls({ apiGet }: Pick<ApiClient, 'apiGet'>) {
  const card =
    <Card>(path: ApiPath, read: (body: unknown) => Card) =>
    async () => {
      const reply = await apiGet(path);
      return read(reply.data ?? reply);
    };
  return Object.freeze({
    async getDashboardSummary() {
      const reply = await apiGet('/v1/Dashboard/Summary');
      return readDashboardSummary({ ...recordOf(reply.data ?? reply), [KEPT_AT]: reply[KEPT_AT] });
    },
    getStockAlerts: card('/v1/Dashboard/StockAlerts', readStockAlerts),
    getRecentOrders: card('/v1/Dashboard/RecentOrders', readRecentBills),
    getPaymentBreakdown: card('/v1/Dashboard/PaymentBreakdown', readPayments),
    getSalesSummary: card('/v1/Dashboard/SalesSummary', readSalesSeries),
    getTopProducts: card('/v1/Dashboard/TopProducts', readTopItems),
    getTopCategories: card('/v1/Dashboard/TopCategories', readTopItems),
    /** Both days are counted, "YYYY-MM-DD". */
    getSalesByDateHour: async (fromDate: string, toDate: string) =>
      readHourSales((await apiGet('/v3/Dashboard/SalesByDateHour', { fromDate, toDate })).data),
    /** Written in `lang`; of yesterday unless `date` is given. Null when the answer holds no summary. */
    getDailySummary: async (lang?: string, date?: string) =>
      readDailySummary((await apiGet('/v1/Insights/DailySummary', { ...(date && { date }), ...(lang && { lang }) })).data),
  });
}
