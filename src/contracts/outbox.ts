// The types and constants of the outbox: every change made at the counter is committed with one outbox row and uploaded later.
// The values are stored as text, so an existing value must never be changed; new ones may be added.

import type { Entity } from './entities.ts';
import type { Settlement } from './records.ts';
import type { Session } from './session.ts';

export const EntityType = Object.freeze({
  Customer: 'Customer',
  Shift: 'Shift',
  Order: 'Order',
  Cash: 'Cash',
  Refund: 'Refund',
  Ledger: 'Ledger',
  OnlineOrderUsed: 'OnlineOrderUsed',
});
export type EntityType = (typeof EntityType)[keyof typeof EntityType];

export const Op = Object.freeze({ Create: 'Create', Update: 'Update', Close: 'Close', Delete: 'Delete' });
export type Op = (typeof Op)[keyof typeof Op];

export const OutboxStatus = Object.freeze({
  /** Waits for a release gate; counted as open, never sent. */
  Held: 'Held',
  Pending: 'Pending',
  InFlight: 'InFlight',
  Done: 'Done',
  /** Parked as a sync problem; only the rows that depend on it wait. */
  Conflict: 'Conflict',
});
export type OutboxStatus = (typeof OutboxStatus)[keyof typeof OutboxStatus];

/** The rows that count as not uploaded yet. */
export const OPEN_STATUSES: readonly OutboxStatus[] = Object.freeze([
  OutboxStatus.Held,
  OutboxStatus.Pending,
  OutboxStatus.InFlight,
  OutboxStatus.Conflict,
]);

/** A lower number goes first. */
export const Priority = Object.freeze({
  CUSTOMER: 0,
  SHIFT_OPEN: 1,
  ORDER_AND_CASH: 2,
  REFUND: 3,
  SHIFT_CLOSE: 4,
  LEDGER: 5,
  CUSTOMER_UPDATE: 6,
  ONLINE_ORDER_USED: 7,
});
export type Priority = (typeof Priority)[keyof typeof Priority];

/** Kept free for later uploads of master data; no row uses them. */
export const RESERVED_MASTER_MIN = 20;
export const RESERVED_MASTER_MAX = 29;

export const ConflictKind = Object.freeze({
  Validation: 'Validation',
  /** The server's net amount of a refund differs from the local one; the row itself is Done. */
  RefundVariance: 'RefundVariance',
  NotFound: 'NotFound',
  Unknown: 'Unknown',
});
export type ConflictKind = (typeof ConflictKind)[keyof typeof ConflictKind];

export const ConflictResolution = Object.freeze({ Retry: 'Retry', Accept: 'Accept' });
export type ConflictResolution = (typeof ConflictResolution)[keyof typeof ConflictResolution];

export interface OutboxRow {
  readonly id: number;
  readonly entityType: EntityType;
  readonly entityUuid: string;
  readonly op: Op;
  /** The exact body that the server is sent, plus the fields that the sender needs at send time. */
  readonly payloadJson: string;
  /** The text form of `encodeDeps`. */
  readonly dependsOnUuids: string;
  readonly userId: number | null;
  readonly businessId: number | null;
  readonly status: OutboxStatus;
  readonly priority: number;
  readonly attempts: number;
  readonly failures: number;
  readonly refusals: number;
  /** Epoch ms before which the row is not sent; 0 = now. */
  readonly nextAttemptAt: number;
  /** For display and export only; never parsed. */
  readonly lastError: string | null;
  readonly createdAt: number;
  readonly updatedAt: number;
  readonly serverId: number | null;
  /** 1 = the server has the record, or may have it because a try got no answer, and its id isn't known yet. */
  readonly needsId: 0 | 1;
  readonly isLegacy: 0 | 1;
}

export interface NewOutboxRow {
  readonly entityType: EntityType;
  readonly entityUuid: string;
  readonly op: Op;
  readonly payloadJson: string;
  readonly dependsOnUuids?: readonly unknown[] | string | null;
  readonly userId: number | null;
  readonly businessId: number | null;
  readonly status?: OutboxStatus;
  readonly priority?: number;
  readonly isLegacy?: boolean | 0 | 1;
  /** The record was already sent before this row was made, and no answer came. */
  readonly isMaybeThere?: boolean;
  readonly createdAt: number;
}

export interface AutoSettlement {
  readonly orderUUId: string;
  readonly amount: number;
  readonly [field: string]: unknown;
}

/** What the server answered to a successful upload; written in the same transaction that marks the row Done. */
export interface Delivery {
  readonly serverId?: number | null;
  readonly refundVariance?: number | null;
  readonly serverReceiptNumber?: string | null;
  readonly autoSettlements?: readonly AutoSettlement[] | null;
  /** The amounts that a payment has settled on its bills, when some of them owed less than the payment had assigned to them. */
  readonly settlements?: readonly Settlement[];
  readonly serverInvoiceNo?: string | null;
  readonly serverPaymentStatus?: number | null;
  /** Maps the uuid of a settled bill to its new invoice number. */
  readonly settledInvoiceNos?: Readonly<Record<string, string>> | null;
  readonly needsId?: boolean;
  /** Another till has deleted the record. */
  readonly isGone?: boolean;
}

export interface RetryUpdate {
  readonly attempts: number;
  readonly failures: number;
  readonly refusals: number;
  readonly nextAttemptAt: number;
  readonly lastError: string | null;
  /** The row was sent, and no answer came; remembered for as long as the row waits. */
  readonly isMaybeThere?: boolean;
}

export interface ConflictInput {
  readonly kind: ConflictKind;
  readonly message: string;
  readonly amountDifference?: number;
}

export const SyncClass = Object.freeze({
  Offline: 'Offline',
  AlreadyApplied: 'AlreadyApplied',
  SessionLost: 'SessionLost',
  Permanent: 'Permanent',
  Refused: 'Refused',
  Transient: 'Transient',
  Delivered: 'Delivered',
});
export type SyncClass = (typeof SyncClass)[keyof typeof SyncClass];

export const DrainResult = Object.freeze({
  Completed: 'Completed',
  Retry: 'Retry',
  Frozen: 'Frozen',
  NoSession: 'NoSession',
  PushDisabled: 'PushDisabled',
});
export type DrainResult = (typeof DrainResult)[keyof typeof DrainResult];

/** The upload state that the status bar and banners show. */
export const SyncState = Object.freeze({
  Idle: 'Idle',
  Uploading: 'Uploading',
  Offline: 'Offline',
  Backoff: 'Backoff',
  Reauth: 'Reauth',
  Frozen: 'Frozen',
  PushDisabled: 'PushDisabled',
  Restarting: 'Restarting',
});
export type SyncState = (typeof SyncState)[keyof typeof SyncState];

/** The 25th transient failure makes a row a sync problem. */
export const MAX_ATTEMPTS = 25;
/** The third refusal in a row makes a row a sync problem. */
export const REFUSALS_TO_PARK = 3;
/** Passes over the ready rows in one drain. */
export const MAX_PASSES = 10;
/** After its n-th attempt a row waits 30 s × 2^(n−1), at most 15 minutes. */
export const ROW_BACKOFF_BASE_MS = 30_000;
export const ROW_BACKOFF_CAP_MS = 900_000;
/** How long the whole program waits after the server was unavailable; the next failure in a row takes the next step. */
export const SERVER_BACKOFF_STEPS_MS: readonly number[] = Object.freeze([30_000, 60_000, 120_000, 300_000]);
/** Each step is lengthened by a random 0 to 20 %, so that many tills don't all come back at the same moment. */
export const SERVER_BACKOFF_JITTER = 0.2;
export const RETRY_AFTER_MAX_MS = 900_000;
/** From this age of the oldest open row on, the warning of items not uploaded is red. */
export const NOT_UPLOADED_ALARM_MS = 1_800_000;
/** A real network change may end the server wait at most once in this time. */
export const NETWORK_CHANGE_DEBOUNCE_MS = 60_000;
/** A difference of exactly one hundredth is within the tolerance. */
export const REFUND_TOLERANCE = 0.01 + 1e-9;

export interface SendOutcome {
  readonly cls: SyncClass;
  readonly kind?: ConflictKind;
  readonly message?: string;
  readonly retryAfterMs?: number | null;
  readonly delivery?: Delivery;
}

/** Ids are translated at send time; one that cannot be resolved means that the row is not ready yet. */
export interface SendTimeResolver {
  serverIdOf(entity: Entity, uuid: string): number | null;
  shiftIdOf(uuid: string): number | null;
  customerRowOf(uuid: string): Record<string, unknown> | null;
  /** Server id of the customer whose account the entry belongs to. */
  customerIdOfEntry(uuid: string): number | null;
  /** Whether a bill that this customer owes, wholly or in part, still waits to upload. */
  hasUnsentCredit(customerUuid: string): boolean;
  /** The bills and amounts that this customer's payments will settle, counting only payments that were never sent yet. */
  settlementsToCome(customerUuid: string): readonly Settlement[];
  /** True when the server was sent this bill before it was queued, and never confirmed it: it may have an old version. */
  wasSentStraight(billUuid: string): boolean;
  /** Call when the server has the bill as it is stored here. */
  forgetSentStraight(billUuid: string): void;
  /** The categories of the last pull, each with `id` and `type`; a cash movement without a category gets one of them. */
  cashCategories(): readonly unknown[];
}

export interface SendContext {
  readonly session: Session;
  readonly resolver?: SendTimeResolver;
  readonly now: number;
  readonly openRowsOfUuid?: (uuid: string) => readonly Pick<OutboxRow, 'entityType' | 'op' | 'status'>[];
}

export interface Sender {
  /** Never throws: every failure comes back as an outcome. */
  send(row: OutboxRow, context: SendContext): Promise<SendOutcome>;
}

export function priorityOf(entityType: EntityType, op: Op): number {
  switch (entityType) {
    case EntityType.Customer:
      return op === Op.Update ? Priority.CUSTOMER_UPDATE : Priority.CUSTOMER;
    case EntityType.Shift:
      return op === Op.Close ? Priority.SHIFT_CLOSE : Priority.SHIFT_OPEN;
    case EntityType.Order:
    case EntityType.Cash:
      return Priority.ORDER_AND_CASH;
    case EntityType.Refund:
      return Priority.REFUND;
    case EntityType.Ledger:
      return Priority.LEDGER;
    case EntityType.OnlineOrderUsed:
      return Priority.ONLINE_ORDER_USED;
    default:
      throw new TypeError(`Unknown outbox entityType: ${String(entityType)}`);
  }
}

/** A dependency with this prefix holds a row back while any open row of the uuid exists, whatever its priority. */
export const AFTER_PREFIX = 'after:';

export function after(uuid: string): string {
  return AFTER_PREFIX + uuid;
}

const byCodeUnits = (a: string, b: string) => (a < b ? -1 : a > b ? 1 : 0);

export function encodeDeps(list: readonly unknown[] | null | undefined): string {
  if (!list) return '';
  const entries = list.filter((entry): entry is string => typeof entry === 'string' && entry.trim() !== '');
  return [...new Set(entries)].sort(byCodeUnits).join(',');
}

export interface Deps {
  readonly plain: readonly string[];
  readonly after: readonly string[];
}

export function decodeDeps(column: unknown): Deps {
  if (typeof column !== 'string' || column.trim() === '') return { plain: [], after: [] };
  const parts = new Set(column.split(',').filter((part) => part.trim() !== ''));
  const plain: string[] = [];
  const held: string[] = [];
  for (const part of parts) {
    if (part.startsWith(AFTER_PREFIX)) held.push(part.slice(AFTER_PREFIX.length));
    else plain.push(part);
  }
  return { plain: plain.sort(byCodeUnits), after: held.sort(byCodeUnits) };
}

/** A key that is absent is not applied; one that is present is compared, null included. */
export interface OutboxFilter {
  readonly userId?: number | null;
  readonly businessId?: number | null;
  readonly entityType?: EntityType;
  /** Only rows that wait for the record of this uuid: a bill waits for its customer and its shift. */
  readonly dependsOn?: string;
}

export interface BusinessFilter {
  readonly businessId?: number | null;
}

export interface InsertResult {
  readonly inserted: boolean;
  /** The new row's id, or the existing row's when the insert was ignored. */
  readonly id: number;
  readonly reopened?: true;
}

/** What the function passed to `writeWithOutbox` returns after its entity writes. */
export interface WriteResult<T> {
  readonly value: T;
  readonly outbox?: QueuedRow | readonly QueuedRow[] | null;
  /** False = nothing to queue: the record already existed, or the change went into a row that already waits. */
  readonly enqueue?: boolean;
}

export type QueuedRow = NewOutboxRow & { readonly reopenIfDone?: boolean };

export interface WrittenResult<T> {
  readonly value: T;
  readonly outbox: readonly InsertResult[];
}

/** Runs entity writes and the insert of their outbox rows in one transaction: both or neither. */
export type WriteTx = <T>(fn: () => WriteResult<T>) => WrittenResult<T>;

export interface OpenConflict {
  readonly id: number;
  readonly outboxId: number;
  readonly entityType: EntityType;
  readonly entityUuid: string;
  readonly kind: ConflictKind;
  readonly message: string;
  readonly amountDifference: number | null;
  readonly createdAt: number;
  readonly resolvedAt: number | null;
  readonly resolution: ConflictResolution | null;
}

export interface DoneSinceFilter extends BusinessFilter {
  readonly entityTypes: readonly EntityType[];
  /** Epoch ms; null = every delivered row. */
  readonly since: number | null;
  readonly limit?: number;
  readonly ops?: readonly Op[];
}

export interface BalanceMovesFilter extends Required<BusinessFilter> {
  /** Null = of every customer. */
  readonly customerUuid: string | null;
  /** Epoch ms; null = every delivered row. */
  readonly since: number | null;
}

export interface OutboxStore {
  /** Inserts once per (entityType, entityUuid, op), never replaces. */
  insertIgnore(row: QueuedRow): InsertResult;
  writeWithOutbox: WriteTx;
  /** The rows not Done, in (priority, createdAt, id) order. */
  listOpen(filter?: OutboxFilter): OutboxRow[];
  getById(id: number): OutboxRow | undefined;
  rowsOfEntity(entityUuid: string): OutboxRow[];
  updatePayloadIfWaiting(
    id: number,
    payloadJson: string,
    dependsOnUuids?: readonly unknown[] | string | null,
    now?: number,
  ): boolean;
  supersedeRefused(id: number, payloadJson: string, now?: number): boolean;
  deleteUnsentRows(ids: readonly number[]): number;
  markInFlight(id: number, now?: number): void;
  markDelivered(id: number, delivery?: Delivery, now?: number): void;
  markRetry(id: number, update: RetryUpdate, now?: number): void;
  markConflict(id: number, conflict: ConflictInput, now?: number): void;
  resolveConflict(id: number, resolution: ConflictResolution, now?: number): void;
  listOpenConflicts(filter?: BusinessFilter): OpenConflict[];
  isFrozen(): boolean;
  frozenReason(): string | null;
  setFrozen(frozen: boolean, reason?: string | null): void;
  /** Rows that were being sent when the program ended go back to Pending, as tried once more: the server may have them. */
  resetInFlightOnStart(now?: number): number;
  listUnsentBills(filter?: BusinessFilter & { readonly limit?: number }): PendingBillEntry[];
  /** The newest delivered rows that match. */
  listDoneSince(filter: DoneSinceFilter): OutboxRow[];
  /** The record uuids of all delivered rows that match. */
  doneUuidsSince(filter: Omit<DoneSinceFilter, 'limit'>): string[];
  /** Every delivered row that may have changed a customer's balance; the caller has to check whether it did. */
  listBalanceMovesSince(filter: BalanceMovesFilter): OutboxRow[];
  countUnsent(filter?: BusinessFilter): number;
  oldestUnsentCreatedAt(filter?: BusinessFilter): number | null;
  deleteDoneOlderThan(cutoffMs: number, options?: { readonly limit?: number }): number;
}

export interface PendingBillEntry {
  readonly uuid: string;
  readonly receiptNumber: string | null;
}
