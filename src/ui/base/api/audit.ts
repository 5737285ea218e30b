// The log of who did what in the shop. The server keeps it and sends it page by page.

import { type JsonRecord, numberOf, recordOf, recordsOf, textOf } from '../../../rules/values.ts';
import { type ListInfo, listIn, listInfoIn } from './answer.ts';
import type { ApiClient } from './apiClient.ts';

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
  /** Null when the answer holds no totals. */
  readonly info: ListInfo | null;
}

export interface AuditCalls {
  listAuditEntries(question: AuditQuestion): Promise<AuditPage>;
  getAuditDetail(id: number): Promise<AuditDetail>;
  listAuditTypes(): Promise<readonly AuditModule[]>;
}

const readPlace = ({ channelType, ipAddress }: JsonRecord) => ({
  channel: channelType == null ? null : numberOf(channelType),
  ipAddress: textOf(ipAddress),
});

export type AuditEntry = ReturnType<typeof readEntry>;
const readEntry = (row: JsonRecord) => ({
  id: numberOf(row.id),
  /** The kind of record that was changed. */
  module: textOf(row.refTypeName),
  action: textOf(row.typeName),
  actionCode: numberOf(row.type),
  description: textOf(row.description),
  /** 0 when the system did it by itself. */
  userId: numberOf(row.updatedById),
  userName: textOf(row.updatedUserDisplayName),
  /** As the server writes it: in the shop's time. */
  time: textOf(row.updatedTime),
  ...readPlace(row),
});

export type AuditDetail = ReturnType<typeof readDetail>;
const readDetail = ({ audit, details }: JsonRecord) => ({
  ...readPlace(recordOf(audit)),
  changes: recordsOf(details).map(({ field, oldValue, newValue }) => ({
    field: textOf(field),
    oldValue: textOf(oldValue),
    newValue: textOf(newValue),
  })),
});

export type AuditModule = ReturnType<typeof readModule>;
const readModule = ({ value, label }: JsonRecord) => ({ code: numberOf(value), name: textOf(label) });

export const createAuditCalls = ({ apiGet, apiPost }: ApiClient): AuditCalls =>
  Object.freeze<AuditCalls>({
    async listAuditEntries(question) {
      const reply = await apiPost('/v3/Audit/list', { ...question });
      return { entries: listIn(reply, readEntry), info: listInfoIn(reply) };
    },
    getAuditDetail: async (id) => readDetail(await apiGet(`/v3/Audit/Detail/${id}`)),
    listAuditTypes: async () => listIn(await apiGet('/v3/Audit/Types'), readModule),
  });
