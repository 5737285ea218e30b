// Builds the file of rows that did not upload, which a shop keeps or sends to somebody who helps. Its fields are chosen one by
// one; only the stored payload is copied whole, without its secrets.

import type { OutboxRow } from '../../contracts/outbox.ts';
import type { ProblemItem, ShopMoney } from '../../contracts/syncProblems.ts';
import { scrubSecrets, scrubText } from './secrets.ts';

type StoredPayload = Pick<OutboxRow, 'payloadJson'> | undefined;

export type ExportedRow = {
  readonly outboxId: number;
  readonly type: string;
  readonly entityType: string;
  readonly operation: string;
  readonly entityUuid: string;
  readonly receiptNumber: string | null;
  readonly amount: number | null;
  readonly amountText: string | null;
  readonly status: string;
  readonly state: string;
  readonly message: string;
  readonly reason: string | null;
  readonly problem: {
    readonly kind: string;
    readonly message: string;
    readonly amountDifference: number;
    readonly atUtc: string | null;
  } | null;
  readonly attempts: number;
  readonly refusals: number;
  readonly createdAtUtc: string | null;
  readonly updatedAtUtc: string | null;
  readonly payload: unknown;
};

export type SyncProblemsExport = {
  readonly format: string;
  readonly app: string;
  readonly appVersion: string | null;
  readonly businessId: number;
  readonly currency: ShopMoney | null;
  readonly exportedAtUtc: string | null;
  readonly count: number;
  readonly note: string;
  readonly items: readonly ExportedRow[];
};

export interface ExportInput {
  readonly businessId: number;
  readonly appVersion?: string | null;
  readonly nowMs: number;
  readonly items: readonly ProblemItem[];
  readonly rowsById: ReadonlyMap<number, StoredPayload>;
  readonly money?: ShopMoney | null;
}

/** The number at the end goes up whenever the name of a field changes. */
const EXPORT_FORMAT = 'zelmar-pos-desktop/sync-problems@1';

const APP = 'Zelmar POS Desktop';
const NOTE = 'Bills and entries that are not uploaded yet. No passwords, OTPs or sign-in tokens are included.';
const DEFAULT_PREFIX = 'sync-problems';

function utcIso(ms: number): string | null {
  return Number.isFinite(ms) && ms > 0 ? new Date(ms).toISOString() : null;
}

function payloadOf(row: StoredPayload): unknown {
  if (!row?.payloadJson) return null;
  try {
    return scrubSecrets(JSON.parse(row.payloadJson));
  } catch {
    return { unreadable: true };
  }
}

function exportRow(item: ProblemItem, row?: StoredPayload): ExportedRow {
  const { problem } = item;
  return {
    outboxId: item.id,
    type: item.label,
    entityType: item.entityType,
    operation: item.op,
    entityUuid: item.entityUuid,
    receiptNumber: item.receiptNumber,
    amount: item.amount,
    amountText: item.amountText || null,
    status: item.status,
    state: item.state,
    message: scrubText(item.text),
    reason: item.reason,
    problem: problem && {
      kind: problem.kind,
      message: scrubText(problem.message),
      amountDifference: problem.amountDifference,
      atUtc: utcIso(problem.createdAt),
    },
    attempts: item.attempts,
    refusals: item.refusals,
    createdAtUtc: utcIso(item.createdAt),
    updatedAtUtc: utcIso(item.updatedAt),
    payload: payloadOf(row),
  };
}

export function buildExport({ businessId, appVersion, nowMs, items, rowsById, money }: ExportInput): SyncProblemsExport {
  return {
    format: EXPORT_FORMAT,
    app: APP,
    appVersion: appVersion ?? null,
    businessId,
    currency: money ? { symbol: money.symbol, decimals: money.decimals } : null,
    exportedAtUtc: utcIso(nowMs),
    count: items.length,
    note: NOTE,
    items: items.map((item) => exportRow(item, rowsById.get(item.id))),
  };
}

/** "sync-problems-42-20260105-093000.json", in UTC. */
export function exportFileName(businessId: unknown, nowMs: number, prefix = DEFAULT_PREFIX): string {
  const [day, time] = new Date(Number.isFinite(nowMs) ? nowMs : 0).toISOString().replace(/[-:]/g, '').slice(0, 15).split('T');
  const business = Number(businessId);
  const cleanPrefix = prefix.replace(/[^A-Za-z0-9-]/g, '') || DEFAULT_PREFIX;
  return `${cleanPrefix}-${Number.isSafeInteger(business) ? business : 'unknown'}-${day}-${time}.json`;
}
