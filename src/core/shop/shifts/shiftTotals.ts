// Adds up a shift's figures from the stored records. Bills and cash rows name their shift; payments into customers' accounts
// don't, so they count for the user who took them while the shift was open. Once the server has sent figures, only what they lack
// is added.

import { Entity, type RowOf } from '../../../contracts/entities.ts';
import { EntityType, Op } from '../../../contracts/outbox.ts';
import type {
  BillRecord,
  CashRecord,
  Fields,
  JsonOf,
  LedgerRecord,
  PaymentTypeRecord,
  ShiftSummary,
} from '../../../contracts/records.ts';
import {
  cashRowForScreen,
  combineShiftFigures,
  firstTimeOf,
  type ShiftTotals,
  shiftTotalsOf,
} from '../../../rules/shop/shifts/shiftFigures.ts';
import { isRecord, numberOf, parseRecord, recordsOf, text, trimmedTextOrNull } from '../../../rules/values.ts';
import { snapshotOf, snapshotValueOf } from '../../db/pullSnapshots.ts';
import { noteLoss } from '../../quietly.ts';
import { moneyDecimalsOf, openRows, uploadTimeOf } from '../../routes/handlerFrame.ts';
import type { HandlerDeps } from '../../routes/handlerTypes.ts';

/** Whether a row counts, given its uuid and its time in epoch ms (0 = unknown). */
export type RowFilter = (uuid: string, at: number) => boolean;

export interface ShiftSpan {
  readonly userId?: number | null;
  /** Epoch ms; without it, no ledger entry counts. */
  readonly openedMs?: number;
  readonly closedMs?: number;
  readonly include?: RowFilter;
  /**
   * Epoch ms at which the server summed the figures that these totals are added to. Payments in them that were deleted here since
   * are subtracted.
   */
  readonly summedAt?: number;
}

export interface ShiftFacts {
  readonly userId: number | null;
  readonly openedMs: number;
  readonly cashOnStart: number;
}

/** The server's own figures of a shift, as it last sent them. */
export interface ServerFigures {
  /** Epoch ms at which the read that brought them started. */
  readonly at: number;
  readonly figures: ShiftSummary;
}

type RowDeps = Pick<
  HandlerDeps,
  'repo' | 'outbox' | 'openOutbox' | 'openHeads' | 'kv' | 'moneyDecimals' | 'salesOrders' | 'shifts' | 'clockLeadMs'
>;

const DELIVERED_MAX = 2000;
/** By how much the time of an entry may differ from this computer's clock. */
const LEDGER_USER_MARGIN_MS = 60_000;

const everyRow: RowFilter = () => true;
const isActive = ({ isActive }: Fields<'isActive'>) => isActive !== false && isActive !== 0;
const typeIdOf = (type: PaymentTypeRecord) =>
  numberOf(type.paymentTypeId ?? type.ledgerPaymentTypeId ?? type.id ?? type.serverId);
const typeNameOf = (type: PaymentTypeRecord) => String(type.name ?? type.paymentTypeName ?? '').trim();

interface Stored<R> {
  readonly uuid: string;
  readonly json: R;
}

const recordsIn = <R>(rows: readonly { readonly uuid: string; readonly json: JsonOf<R> }[]): Stored<R>[] =>
  rows.map(({ uuid, json }) => ({ uuid, json: parseRecord(json) }));

function paymentTypesOf({ repo }: Pick<HandlerDeps, 'repo'>, businessId: number): Map<number, string> {
  const names = new Map<number, string>();
  for (const { serverId, json } of repo.list(Entity.PaymentType, { businessId })) {
    const type = parseRecord(json);
    const id = typeIdOf(type) || (serverId ?? 0);
    if (id !== 0 && isActive(type)) names.set(id, typeNameOf(type));
  }
  return names;
}

/** Names by id, of payment types that the pull stores as one list. */
export function snapshotNamesOf(deps: Pick<HandlerDeps, 'kv'>, businessId: number, snapshot: string): Map<number, string> {
  return new Map(snapshotOf(deps, businessId, snapshot).map((type) => [typeIdOf(type), typeNameOf(type)]));
}

interface ShiftBills {
  readonly bills: readonly Stored<BillRecord>[];
  readonly isReceiptNumber: (comment: string) => boolean;
}

function billsOfShift({ salesOrders }: RowDeps, businessId: number, shiftUuid: string): ShiftBills {
  return {
    bills: recordsIn(salesOrders.ofShift(businessId, shiftUuid).filter((row) => !row.deleted)),
    isReceiptNumber: (comment) => salesOrders.receiptExists(businessId, comment),
  };
}

function cashRowsOfShift({ shifts }: RowDeps, businessId: number, shiftUuid: string, include: RowFilter): CashRecord[] {
  return recordsIn(shifts.cashRowsOf(businessId, shiftUuid))
    .filter(({ uuid, json }) => include(uuid, firstTimeOf(json.createdDate, json.paymentDate, json.updatedDate)))
    .map(({ json }) => json);
}

/**
 * The user who saved each ledger entry on this computer, by entry uuid. Once pulled, an entry has only the user's display name.
 */
export function ledgerUsersOf(deps: RowDeps, businessId: number, sinceMs: number): Map<string, number> {
  const users = new Map<string, number>();
  try {
    for (const { row } of openRows(deps, businessId, EntityType.Ledger)) {
      // A later edit of the comment may be by another user.
      if (row.userId !== null && row.op === Op.Create) users.set(row.entityUuid, row.userId);
    }
    const since = Math.max(0, uploadTimeOf(deps, sinceMs) - LEDGER_USER_MARGIN_MS);
    const delivered = deps.outbox.listDoneSince({ businessId, entityTypes: [EntityType.Ledger], since, limit: DELIVERED_MAX });
    for (const { entityUuid, userId } of delivered) {
      if (userId !== null && !users.has(entityUuid)) users.set(entityUuid, userId);
    }
  } catch (error) {
    noteLoss(error); // most users are still found by the names in the entries
  }
  return users;
}

export function userNameOf(deps: Pick<HandlerDeps, 'kv'>, businessId: number, userId: unknown): string | null {
  const id = Number(userId);
  if (!(id > 0)) return null;
  const profile = snapshotValueOf(deps, businessId, 'user');
  const user = isRecord(profile) && isRecord(profile.data) ? profile.data : profile;
  if (isRecord(user) && Number(user.userId ?? user.id) === id) {
    const name = text(user.userName ?? user.displayName);
    if (name !== null) return name;
  }
  const employee = snapshotOf(deps, businessId, 'employee').find(
    (entry) => Number(entry.employeeId ?? entry.userId ?? entry.id) === id,
  );
  return text(employee?.displayName ?? employee?.userName ?? employee?.name);
}

/**
 * The ledger entries of the shift's user. Entries that belong to a bill are left out, because the bill's payments count already.
 */
function ledgerEntriesOf(
  deps: RowDeps,
  businessId: number,
  { userId, openedMs = 0, closedMs, include = everyRow }: ShiftSpan,
  isReceiptNumber: (comment: string) => boolean,
  deleted?: readonly RowOf<typeof Entity.LedgerEntry>[],
): LedgerRecord[] {
  if (userId == null || !(openedMs > 0)) return [];
  const users = ledgerUsersOf(deps, businessId, openedMs);
  const userName = userNameOf(deps, businessId, userId)?.toLowerCase();
  const isOwn = ({ uuid, json }: Stored<LedgerRecord>) => {
    const id = trimmedTextOrNull(json.userId ?? json.createdUserId ?? users.get(uuid));
    if (id !== null) return Number(id) === userId;
    return userName !== undefined && text(json.createdBy)?.toLowerCase() === userName;
  };
  return recordsIn(deleted ?? deps.shifts.ledgerEntriesSince(businessId, openedMs))
    .filter((entry) => {
      const at = firstTimeOf(entry.json.createdDate, entry.json.updatedDate);
      return at >= openedMs && (!closedMs || at <= closedMs) && isActive(entry.json) && isOwn(entry) && include(entry.uuid, at);
    })
    .map(({ json }) => json)
    .filter(
      (json) => !(Number(json.salesOrderId) > 0) && !(text(json.comment) !== null && isReceiptNumber(String(json.comment))),
    );
}

export function shiftTotals(
  deps: RowDeps,
  businessId: number,
  shiftUuid: string,
  openingCash: unknown,
  shift: ShiftSpan = {},
): ShiftTotals {
  const { include = everyRow, userId = null, summedAt } = shift;
  const deleted = summedAt === undefined ? [] : deletedSince(deps, businessId, summedAt);
  const wasSummed: ShiftSpan = { ...shift, include: (uuid, madeAt) => !include(uuid, madeAt) };
  const { bills, isReceiptNumber } = billsOfShift(deps, businessId, shiftUuid);
  const cashTypes = snapshotNamesOf(deps, businessId, 'expensesPaymentType');
  return shiftTotalsOf({
    openingCash,
    bills: bills
      .filter(({ uuid, json }) => include(uuid, firstTimeOf(json.orderedDate, json.createdDate, json.updatedDate)))
      .map(({ json }) => json),
    paymentTypes: paymentTypesOf(deps, businessId),
    cashRows: cashRowsOfShift(deps, businessId, shiftUuid, include).filter(
      (row) => !/online/i.test(cashTypes.get(numberOf(row.paymentTypeId)) ?? ''),
    ),
    ledgerEntries: ledgerEntriesOf(deps, businessId, shift, isReceiptNumber),
    deletedEntries: deleted.length > 0 ? ledgerEntriesOf(deps, businessId, wasSummed, isReceiptNumber, deleted) : [],
    ledgerTypes: snapshotNamesOf(deps, businessId, 'customerLedgerPaymentType'),
    userId,
    decimals: moneyDecimalsOf(deps),
  });
}

/** The uuids of rows uploaded at or after `at`: figures that the server summed then may lack them. */
export function deliveredSince(
  deps: Pick<HandlerDeps, 'outbox' | 'clockLeadMs'>,
  businessId: number,
  at: number,
): ReadonlySet<string> {
  const since = uploadTimeOf(deps, at);
  const rows = [EntityType.Order, EntityType.Refund, EntityType.Cash];
  return new Set([
    // An Update may complete a held bill.
    ...deps.outbox.doneUuidsSince({ businessId, entityTypes: rows, ops: [Op.Create, Op.Update], since }),
    ...deps.outbox.doneUuidsSince({ businessId, entityTypes: [EntityType.Ledger], since }),
  ]);
}

/** Selects the rows that the server's figures of that moment lack. Editing a payment's comment moves no money. */
export function notInServerFigures(deps: RowDeps, businessId: number, at: number): RowFilter {
  const moved = deps
    .openHeads({ businessId })
    .filter(({ entityType, op }) => entityType !== EntityType.Ledger || op === Op.Create);
  const open = new Set(moved.map(({ entityUuid }) => entityUuid));
  const delivered = deliveredSince(deps, businessId, at);
  return (uuid, madeAt) => open.has(uuid) || delivered.has(uuid) || madeAt > at;
}

/** Customers' payments that were deleted here, and that the server's figures of that moment may still contain. */
function deletedSince(deps: RowDeps, businessId: number, at: number): RowOf<typeof Entity.LedgerEntry>[] {
  const open = deps
    .openHeads({ businessId })
    .filter(({ entityType, op }) => entityType === EntityType.Ledger && op === Op.Delete);
  const since = uploadTimeOf(deps, at);
  const done = deps.outbox.doneUuidsSince({ businessId, entityTypes: [EntityType.Ledger], ops: [Op.Delete], since });
  return [...open.map(({ entityUuid }) => entityUuid), ...done].flatMap(
    (uuid) => deps.repo.getByUuid(Entity.LedgerEntry, uuid) ?? [],
  );
}

export function cashRowsOf(deps: RowDeps, businessId: number, shiftUuid: string, include: RowFilter = everyRow): CashRecord[] {
  return cashRowsOfShift(deps, businessId, shiftUuid, include).map(cashRowForScreen);
}

/** The figures of an open shift, as the register shows them. */
export function figuresOf(
  deps: RowDeps,
  businessId: number,
  shiftUuid: string,
  { userId, openedMs, cashOnStart }: ShiftFacts,
  server: ServerFigures | null,
): ShiftSummary {
  if (!server) {
    const totals = shiftTotals(deps, businessId, shiftUuid, cashOnStart, { userId, openedMs });
    return { cashOnStart, ...totals, item: cashRowsOf(deps, businessId, shiftUuid) };
  }
  const include = notInServerFigures(deps, businessId, server.at);
  const delta = shiftTotals(deps, businessId, shiftUuid, 0, { userId, openedMs, include, summedAt: server.at });
  const serverItems = recordsOf(server.figures.item);
  const known = new Set(serverItems.map(({ uuid }) => uuid));
  const ours = cashRowsOf(deps, businessId, shiftUuid, include).filter(({ uuid }) => uuid == null || !known.has(uuid));
  return {
    cashOnStart: numberOf(server.figures.cashOnStart ?? cashOnStart),
    ...combineShiftFigures(server.figures, delta, moneyDecimalsOf(deps)),
    item: [...serverItems.map(cashRowForScreen), ...ours],
    desktopFigures: 'server+local',
  };
}
