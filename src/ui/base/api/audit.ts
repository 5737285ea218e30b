// Who did what in the shop. The server keeps the log and gives it a page at a time.

import { isRecord, type JsonRecord, numberOf, recordsOf } from '../../../rules/values.ts';
import type { ApiClient } from './apiClient.ts';

export interface AuditEntry {
  readonly id: number;
  /** What it was done to. */
  readonly module: string;
  readonly action: string;
  readonly actionCode: number;
  readonly description: string;
  /** 0 when the system did it by itself. */
  readonly userId: number;
  readonly userName: string;
  /** As the server writes it: in the shop's time. */
  readonly time: string;
  readonly channel: number | null;
  readonly ipAddress: string;
}

export interface AuditQuestion {
  readonly page: number;
  readonly pageSize: number;
  /** Codes; null for all. */
  readonly objectType: number | null;
  readonly actionType: number | null;
  /** Days; null for no bound. */
  readonly fromDate: string | null;
  readonly toDate: string | null;
}

export interface AuditPage {
  readonly entries: readonly AuditEntry[];
  /** Of all pages; null when the server didn't say. */
  readonly totals: { readonly records: number; readonly pages: number } | null;
}

export interface AuditDetail extends Pick<AuditEntry, 'channel' | 'ipAddress'> {
  readonly changes: readonly { readonly field: string; readonly oldValue: string; readonly newValue: string }[];
}

export interface AuditModule {
  readonly code: number;
  readonly name: string;
}

export interface AuditCalls {
  listAuditEntries(question: AuditQuestion): Promise<AuditPage>;
  getAuditDetail(id: number): Promise<AuditDetail>;
  listAuditTypes(): Promise<readonly AuditModule[]>;
}

const words = (value: unknown): string => String(value ?? '');

const placeOf = ({ channelType, ipAddress }: JsonRecord) => ({
  channel: channelType == null ? null : numberOf(channelType),
  ipAddress: words(ipAddress),
});

const entryOf = (row: JsonRecord): AuditEntry => ({
  id: numberOf(row.id),
  module: words(row.refTypeName),
  action: words(row.typeName),
  actionCode: numberOf(row.type),
  description: words(row.description),
  userId: numberOf(row.updatedById),
  userName: words(row.updatedUserDisplayName),
  time: words(row.updatedTime),
  ...placeOf(row),
});

export const createAuditCalls = ({ apiGet, apiPost }: ApiClient): AuditCalls =>
  Object.freeze<AuditCalls>({
    async listAuditEntries(question) {
      const { data, info } = await apiPost('/v3/Audit/list', { ...question });
      const totals = isRecord(info) && { records: numberOf(info.totalRecords), pages: numberOf(info.totalPages) || 1 };
      return { entries: recordsOf(data).map(entryOf), totals: totals || null };
    },
    async getAuditDetail(id) {
      const { audit, details } = await apiGet(`/v3/Audit/Detail/${id}`);
      const changes = recordsOf(details).map(({ field, oldValue, newValue }) => ({
        field: words(field),
        oldValue: words(oldValue),
        newValue: words(newValue),
      }));
      return { ...placeOf(isRecord(audit) ? audit : {}), changes };
    },
    async listAuditTypes() {
      const { data } = await apiGet('/v3/Audit/Types');
      return recordsOf(data).map(({ value, label }) => ({ code: numberOf(value), name: words(label) }));
    },
  });
