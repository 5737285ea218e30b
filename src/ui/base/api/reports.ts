// Reports. The server works them out; nothing is added here, and nothing is checked.

import type { ReorderSettings } from '../../../rules/shop/reports/reorderSettings.ts';
import type { StaffRange } from '../../../rules/shop/reports/staffRange.ts';
import type { JsonRecord } from '../../../rules/values.ts';
import type { ApiClient, ApiPath } from './apiClient.ts';

/** As the server's paths name them. */
export const REPORTS = Object.freeze([
  'DayWiseSales',
  'HourlySales',
  'SalesByItem',
  'SalesByCategory',
  'SalesByPaymentType',
  'SalesByEmployee',
  'FastSellingProducts',
  'ZeroSalesProducts',
  'StockHistory',
  'StockAlert',
  'OutOfStock',
  'ProfitAndLoss',
  'TaxSummary',
  'DiscountSummary',
  'OutstandingCreditSummary',
  'CreditCollection',
  'SettlementHistory',
  'CustomerLedgerHistory',
  'TopCustomers',
  'CustomerVisitFrequency',
] as const);
export type ReportName = (typeof REPORTS)[number];

export type ReportCall = (body: Readonly<JsonRecord>) => Promise<JsonRecord>;

type Fetches = { readonly [Name in ReportName as `fetch${Name}Report`]: ReportCall };
type Downloads = { readonly [Name in ReportName as `download${Name}Report`]: ReportCall };

export interface ReportCalls extends Fetches, Downloads {
  fetchStaffDetailedReport(days: StaffRange): Promise<JsonRecord>;
  downloadStaffDetailedReport(days: StaffRange & { readonly exportType: number }): Promise<JsonRecord>;
  /** `refresh`: worked out anew, not as this morning. */
  fetchReorderList(refresh?: boolean): Promise<JsonRecord>;
  /** The answer is usually the new list. */
  saveReorderSettings(settings: ReorderSettings): Promise<JsonRecord>;
  fetchLoyaltyReport(days: { readonly fromDate?: string; readonly toDate?: string }): Promise<JsonRecord>;
}

export function createReportCalls({ apiGet, apiPost }: Pick<ApiClient, 'apiGet' | 'apiPost'>): ReportCalls {
  const post =
    (path: ApiPath): ReportCall =>
    (body) =>
      apiPost(path, body);
  const calls = REPORTS.flatMap((name) => [
    [`fetch${name}Report`, post(`/v1/Report/${name}`)],
    [`download${name}Report`, post(`/v1/Report/${name}/Download`)],
  ]);
  return Object.freeze({
    ...(Object.fromEntries(calls) as Fetches & Downloads), // the names are those of the list
    fetchStaffDetailedReport: (days: StaffRange) => apiPost('/v1/Report/StaffDetailed', { ...days }),
    downloadStaffDetailedReport: (ask: object) => apiPost('/v1/Report/StaffDetailed/Download', { ...ask }),
    fetchReorderList: (refresh = false) => apiGet('/v1/Insights/Reorder', refresh ? { refresh } : undefined),
    saveReorderSettings: (settings: ReorderSettings) => apiPost('/v1/Insights/Reorder/settings', { ...settings }),
    fetchLoyaltyReport: (days: object) => apiGet('/v3/Report/Loyalty', { ...days }),
  });
}
