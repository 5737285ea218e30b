// The server works out the reports; this file passes them on unchanged and unchecked.

import type { REPORTS_FROM_SERVER } from '../../../rules/routes/routeTable.ts';
import { type ReorderReply, readReorderReply } from '../../../rules/shop/reports/reorderReply.ts';
import type { ReorderSettings } from '../../../rules/shop/reports/reorderSettings.ts';
import type { StaffRange } from '../../../rules/shop/reports/staffRange.ts';
import { readStaffReport, type StaffDetailedReply } from '../../../rules/shop/reports/staffReport.ts';
import type { JsonRecord } from '../../../rules/values.ts';
import { type ServerFile, serverFileIn } from '../serverFile.ts';
import type { ApiClient } from './apiClient.ts';

/** The names in the server's paths. */
export type ReportName = (typeof REPORTS_FROM_SERVER)[number] | 'DayWiseSales' | 'SalesByPaymentType';

export const ExportType = Object.freeze({ PDF: 1, EXCEL: 2 });
export type ExportType = (typeof ExportType)[keyof typeof ExportType];

/** Gives the whole answer: each report has figures beside its rows, and reads them itself. */
export type ReportCall = (body: Readonly<JsonRecord>) => Promise<JsonRecord>;
/** Null when the answer holds no complete file. */
export type ReportDownload = (body: { readonly exportType: ExportType }) => Promise<ServerFile | null>;

export interface ReportCallPair {
  readonly fetch: ReportCall;
  /** Missing for reports that can't be downloaded. */
  readonly download?: ReportDownload;
}

export interface ReportCalls {
  report(name: ReportName): Required<ReportCallPair>;
  /** Null when the answer holds no report; the same applies to the reorder list. */
  fetchStaffDetailedReport(days: StaffRange): Promise<StaffDetailedReply | null>;
  downloadStaffDetailedReport(days: StaffRange & { readonly exportType: ExportType }): Promise<ServerFile | null>;
  /** `refresh` makes the server work the list out anew instead of sending this morning's. */
  fetchReorderList(refresh?: boolean): Promise<ReorderReply | null>;
  /** The answer usually holds the new list. */
  saveReorderSettings(settings: ReorderSettings): Promise<ReorderReply | null>;
  fetchLoyaltyReport(days: { readonly fromDate?: string; readonly toDate?: string }): Promise<JsonRecord>;
}

const FILES = {
  [ExportType.PDF]: { ending: 'pdf', type: 'application/pdf' },
  [ExportType.EXCEL]: { ending: 'xlsx', type: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet' },
} as const;

export function createReportCalls({ apiGet, apiPost }: Pick<ApiClient, 'apiGet' | 'apiPost'>): ReportCalls {
  const download =
    (name: ReportName | 'StaffDetailed', usualName = 'report'): ReportDownload =>
    async (body) => {
      const { ending, type } = FILES[body.exportType];
      return serverFileIn(await apiPost(`/v1/Report/${name}/Download`, { ...body }), { type, name: `${usualName}.${ending}` });
    };
  return Object.freeze<ReportCalls>({
    report: (name: ReportName) => ({ fetch: (body) => apiPost(`/v1/Report/${name}`, body), download: download(name) }),
    fetchStaffDetailedReport: async (days: StaffRange) =>
      readStaffReport((await apiPost('/v1/Report/StaffDetailed', { ...days })).data),
    downloadStaffDetailedReport: download('StaffDetailed', 'detailed-staff-report'),
    fetchReorderList: async (refresh = false) =>
      readReorderReply((await apiGet('/v1/Insights/Reorder', refresh ? { refresh } : undefined)).data),
    saveReorderSettings: async (settings: ReorderSettings) =>
      readReorderReply((await apiPost('/v1/Insights/Reorder/settings', { ...settings })).data),
    fetchLoyaltyReport: (days: object) => apiGet('/v3/Report/Loyalty', { ...days }),
  });
}
