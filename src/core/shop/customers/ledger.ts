// Adds, edits and deletes the entries of a customer's credit account. An entry that never reached the server is changed or
// removed in its own waiting upload row, because a second row would have no server id to refer to.

import { randomUUID } from 'node:crypto';
import { Entity, type EntityRow, type RowOf } from '../../../contracts/entities.ts';
import { after, EntityType, Op, type OutboxRow, OutboxStatus, type QueuedRow } from '../../../contracts/outbox.ts';
import type { Fields, LedgerRecord, Settlement } from '../../../contracts/records.ts';
import type { Session } from '../../../contracts/session.ts';
import { cleanSum } from '../../../rules/rounding.ts';
import { amountError, businessError, NO_DATA_FOUND, uuidError } from '../../../rules/routes/replies.ts';
import { totalOf } from '../../../rules/shop/billing/linePricing.ts';
import {
  ALREADY_DELETED,
  owningBillEditMessage,
  owningBillMessage,
  owningBillOf,
} from '../../../rules/shop/customers/ledgerEntries.ts';
import { MAX_SETTLEMENTS } from '../../../rules/shop/customers/settlements.ts';
import { idParam, isRecord, isUuid, numberOf, parseRecord, recordOf, recordsOf, text, utcStamp } from '../../../rules/values.ts';
import { isMaybeSent } from '../../db/outbox/openHeads.ts';
import { idReplyOf } from '../../routes/handlerFrame.ts';
import type { Handler, HandlerDeps } from '../../routes/handlerTypes.ts';
import { UPLOADING_TRY_AGAIN } from '../../routes/uploadHold.ts';
import { createNamedBills, type NamedBills } from './account/namedBills.ts';
import { openRowsOfEntity, replacePayload } from './waitingRows.ts';

const MOST_DECIMALS = 3; // no currency has more

/** Tells the upload to pay the customer's oldest open bills with the money. */
const AUTO_SETTLE = Object.freeze({ autoSettle: true });

function settlementOf(settlement: unknown): unknown {
  if (!isRecord(settlement)) return settlement;
  const { orderUUID, orderUuid, ...bill }: Settlement & Fields<'orderUUID' | 'orderUuid'> = settlement;
  return { ...bill, orderUUId: bill.orderUUId ?? orderUUID ?? orderUuid };
}

/**
 * Some pages use the field names of a bill for the customer and the paid bills. They are renamed here, because the server would
 * refuse the entry, hours later.
 */
function inLedgerNames({ customerUUID, ...entry }: LedgerRecord & Fields<'customerUUID'>): LedgerRecord {
  const { customerUUId, settlements } = entry;
  return {
    ...entry,
    customerUUId: customerUUId ?? customerUUID,
    ...(Array.isArray(settlements) && { settlements: settlements.map(settlementOf) }),
  };
}

/**
 * The server accepts at most `MAX_SETTLEMENTS` bills in one entry, so a payment for more bills is split into several entries,
 * saved together.
 */
function entriesOf(payment: LedgerRecord): readonly LedgerRecord[] {
  const bills: readonly Settlement[] = recordsOf(payment.settlements);
  if (bills.length <= MAX_SETTLEMENTS) return [payment];
  const settlements = bills.slice(0, MAX_SETTLEMENTS);
  const amount = cleanSum(totalOf(settlements, 'amount'), MOST_DECIMALS);
  const rest = cleanSum(numberOf(payment.amount) - amount, MOST_DECIMALS);
  const others = { ...payment, uuid: randomUUID(), amount: rest, settlements: bills.slice(MAX_SETTLEMENTS) };
  return [{ ...payment, amount, settlements }, ...entriesOf(others)];
}

export function createLedgerCreate(deps: HandlerDeps, { named }: Pick<NamedBills, 'named'> = createNamedBills()): Handler {
  return ({ body, session: { businessId, userId }, clock }) => {
    const request = isRecord(body) ? inLedgerNames(body) : {};
    const uuid = text(request.uuid);
    if (!isUuid(uuid)) return uuidError();
    const amount = Number(request.amount);
    if (!(amount > 0 && Number.isFinite(amount))) return amountError();
    const customerUuid = text(request.customerUUId);
    const customer = customerUuid === null ? undefined : deps.repo.getByUuid(Entity.Customer, customerUuid);
    if (!customer || customer.deleted) return businessError(NO_DATA_FOUND);
    const saved = deps.repo.getByUuid(Entity.LedgerEntry, uuid);
    if (saved) return idReplyOf(deps, Entity.LedgerEntry, saved);

    const isSettling = Array.isArray(request.settlements) && request.settlements.length > 0;
    const book = (entry: LedgerRecord): QueuedRow => {
      const entityUuid = String(entry.uuid);
      const settledBills = recordsOf(entry.settlements)
        .map((bill: Settlement) => text(bill.orderUUId))
        .filter(isUuid);
      const settlements = isSettling ? recordsOf(entry.settlements).map(named) : entry.settlements;
      deps.repo.putLocal(Entity.LedgerEntry, entityUuid, { ...entry, settlements, uuid: entityUuid, userId }, { businessId });
      return {
        entityType: EntityType.Ledger,
        entityUuid,
        op: Op.Create,
        payloadJson: JSON.stringify(isSettling ? entry : { ...entry, ...AUTO_SETTLE }),
        dependsOnUuids: [customer.uuid, ...settledBills],
        userId,
        businessId,
        createdAt: clock.now(),
      };
    };
    return deps.writeTx(() => ({
      outbox: entriesOf({ ...request, uuid }).map(book),
      value: idReplyOf(deps, Entity.LedgerEntry, { uuid, serverId: null }),
    })).value;
  };
}

function entryOf(deps: HandlerDeps, request: LedgerRecord): RowOf<typeof Entity.LedgerEntry> | undefined {
  const id = idParam(request.serverId ?? request.id);
  const uuid = text(request.uuid);
  return (
    (id === null ? undefined : deps.repo.getByAnyId(Entity.LedgerEntry, id)) ??
    (uuid === null ? undefined : deps.repo.getByUuid(Entity.LedgerEntry, uuid))
  );
}

function realServerIdOf(deps: HandlerDeps, entry: EntityRow): number | null {
  const id = entry.serverId ?? deps.idMap.serverIdOf(Entity.LedgerEntry, entry.uuid);
  return id !== null && id > 0 ? id : null;
}

const waitingRowsOf = (deps: HandlerDeps, { businessId }: Session, { uuid }: EntityRow): OutboxRow[] =>
  openRowsOfEntity(deps, businessId, EntityType.Ledger, uuid).map(({ row }) => row);
const isDelete = ({ op }: OutboxRow) => op === Op.Delete;
const isBeingSent = ({ status }: OutboxRow) => status === OutboxStatus.InFlight;
/** Sent without an answer: the server may have the entry as it was then, and would ignore any change in a second sending. */
const isMaybeThere = (row: OutboxRow) => row.op === Op.Create && isMaybeSent(row);

/** Changes only the comment of an entry; a wrong amount is corrected by a further entry. */
export function createLedgerUpdate(deps: HandlerDeps): Handler {
  return ({ body, session, clock }) => {
    const request: LedgerRecord = recordOf(body);
    const entry = entryOf(deps, request);
    if (!entry) return businessError(NO_DATA_FOUND);
    const waiting = waitingRowsOf(deps, session, entry);
    if (entry.deleted || waiting.some(isDelete)) return businessError(ALREADY_DELETED);
    const stored = parseRecord(entry.json);
    const owner = owningBillOf(stored);
    if (owner) return businessError(owningBillEditMessage(owner));
    if (waiting.some(isBeingSent)) return businessError(UPLOADING_TRY_AGAIN);

    const { uuid } = entry;
    const { userId, businessId } = session;
    const now = clock.now();
    const comment = String(request.comment ?? '');
    const create = waiting.find((row) => row.op === Op.Create && !isMaybeThere(row));
    const unsent = create ?? waiting.find(({ op }) => op === Op.Update);
    const created: LedgerRecord = parseRecord(create?.payloadJson);
    // A waiting entry keeps its time, because the server uses it to find the shift that the money belongs to.
    const updatedDate = created.updatedDate ?? request.updatedDate ?? utcStamp(now);
    const payload = create
      ? { ...created, comment, updatedDate }
      : { ...request, serverId: realServerIdOf(deps, entry), comment, updatedDate };

    deps.writeTx(() => {
      deps.repo.putLocal(Entity.LedgerEntry, uuid, { ...stored, comment }, { businessId: entry.businessId ?? businessId });
      if (unsent) {
        replacePayload(deps, unsent, payload, now);
        return { value: null, enqueue: false };
      }
      return {
        value: null,
        outbox: {
          entityType: EntityType.Ledger,
          entityUuid: uuid,
          op: Op.Update,
          payloadJson: JSON.stringify(payload),
          dependsOnUuids: [after(uuid)],
          userId,
          businessId,
          createdAt: now,
          reopenIfDone: true,
        },
      };
    });
    return idReplyOf(deps, Entity.LedgerEntry, entry);
  };
}

export function createLedgerDelete(deps: HandlerDeps): Handler {
  return ({ body, session, clock }) => {
    const request: LedgerRecord = recordOf(body);
    const entry = entryOf(deps, request);
    if (!entry) return businessError(NO_DATA_FOUND);
    const waiting = waitingRowsOf(deps, session, entry);
    if (waiting.some(isDelete)) return idReplyOf(deps, Entity.LedgerEntry, entry); // a second tap
    if (entry.deleted) return businessError(ALREADY_DELETED);
    const owner = owningBillOf(parseRecord(entry.json));
    if (owner) return businessError(owningBillMessage(owner));
    if (waiting.some(isBeingSent)) return businessError(UPLOADING_TRY_AGAIN);

    const { uuid } = entry;
    const serverId = realServerIdOf(deps, entry);
    const isUploaded = ({ entityType, status }: OutboxRow) => entityType === EntityType.Ledger && status === OutboxStatus.Done;
    const isOnServer = serverId !== null || deps.outbox.rowsOfEntity(uuid).some((row) => isUploaded(row) || isMaybeThere(row));
    const now = clock.now();
    deps.writeTx(() => {
      deps.repo.markDeleted(Entity.LedgerEntry, uuid);
      if (!isOnServer) {
        deps.outbox.deleteUnsentRows(waiting.map(({ id }) => id));
        return { value: null, enqueue: false };
      }
      return {
        value: null,
        outbox: {
          entityType: EntityType.Ledger,
          entityUuid: uuid,
          op: Op.Delete,
          payloadJson: JSON.stringify({ serverId, updatedDate: request.updatedDate ?? utcStamp(now) }),
          dependsOnUuids: [after(uuid)],
          userId: session.userId,
          businessId: session.businessId,
          createdAt: now,
        },
      };
    });
    return idReplyOf(deps, Entity.LedgerEntry, entry);
  };
}
