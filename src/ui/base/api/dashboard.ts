// What the owner looks at in the morning. The server answers for the business that the session has selected; without a network this computer
// gives the last answers that it kept, but for the daily summary.

import type { ApiClient } from './apiClient.ts';

export type DashboardCalls = ReturnType<typeof createDashboardCalls>;

export const createDashboardCalls = ({ apiGet }: Pick<ApiClient, 'apiGet'>) =>
  Object.freeze({
    getDashboardSummary: () => apiGet('/v1/Dashboard/Summary'),
    getStockAlerts: () => apiGet('/v1/Dashboard/StockAlerts'),
    getRecentOrders: () => apiGet('/v1/Dashboard/RecentOrders'),
    getPaymentBreakdown: () => apiGet('/v1/Dashboard/PaymentBreakdown'),
    getSalesSummary: () => apiGet('/v1/Dashboard/SalesSummary'),
    getTopProducts: () => apiGet('/v1/Dashboard/TopProducts'),
    getTopCategories: () => apiGet('/v1/Dashboard/TopCategories'),
    /** Both days are counted, "YYYY-MM-DD". */
    getSalesByDateHour: (fromDate: string, toDate: string) => apiGet('/v3/Dashboard/SalesByDateHour', { fromDate, toDate }),
    /** Written in `lang`; of yesterday unless another day is named. */
    getDailySummary: (lang?: string, date?: string) =>
      apiGet('/v1/Insights/DailySummary', { ...(date && { date }), ...(lang && { lang }) }),
  });
