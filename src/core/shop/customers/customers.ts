// Customers at the counter. They are listed, added and edited without the internet; only a deletion needs the server. A
// balance shown here counts what this computer hasn't uploaded yet, since a cashier gives credit by it.

import { Entity, type RowOf } from '../../../contracts/entities.ts';
import { after, EntityType, Op, OutboxStatus } from '../../../contracts/outbox.ts';
import type { CustomerRecord } from '../../../contracts/records.ts';
import type { OkReply } from '../../../contracts/requests.ts';
import { businessError, fieldError, NO_DATA_FOUND, success, uuidError } from '../../../rules/routes/replies.ts';
import { idParam, isUuid, type JsonRecord, numberOf, parseRecord, recordOf, text } from '../../../rules/values.ts';
import type { NamedCustomer } from '../../db/records/customerQuery.ts';
import { quietly } from '../../quietly.ts';
import { idReplyOf, moneyFor, screenIdOf, screenJsonOf } from '../../routes/handlerFrame.ts';
import type { Handler, HandlerDeps } from '../../routes/handlerTypes.ts';
import { withServerRecord } from '../../routes/serverRecord.ts';
import { holdUploads, UPLOADING_TRY_AGAIN, withoutHold } from '../../routes/uploadHold.ts';
import { balanceAdjustmentsOf, balanceAdjustOf, isBalanceInDoubt, unsentChangeOf } from './balances.ts';
import { knownBalanceOf, noteServerBalance } from './creditLimit.ts';
import { type CustomerDeleteBlock, CustomerDeleteText, customerDeleteBlock } from './deleteBlock.ts';
import { openRowsOfEntity, replacePayload } from './waitingRows.ts';

export const CUSTOMER_GET_TIMEOUT_MS = 2500; // the payment screen waits for this read
/** For uploads of the customer's own bills to end; most customers have none and nobody waits. */
const CUSTOMER_UPLOAD_HOLD = Object.freeze({ waitMs: 1000, maxHoldMs: CUSTOMER_GET_TIMEOUT_MS + 1000 });

/** What no edit at a counter changes. */
const SERVER_OWNED: ReadonlySet<string> = new Set([
  'uuid',
  'serverId',
  'id',
  'totalBalance',
  'desktopBalanceReadAt',
  'loyaltyPoints',
  'businessId',
  'createdDate',
  'organizationId',
]);

const NEW_CUSTOMER = Object.freeze({ totalBalance: 0, loyaltyPoints: 0, enableCreditLimit: false, creditLimit: 0 });

const NAME_ORDER = new Intl.Collator();

const DELETE_REFUSALS: Readonly<Record<CustomerDeleteBlock, OkReply>> = Object.freeze({
  notUploaded: businessError(CustomerDeleteText.NOT_UPLOADED, { reason: 'customerNotUploaded' }),
  pendingUploads: businessError(CustomerDeleteText.PENDING_UPLOADS, { reason: 'customerPendingUploads' }),
});

/** A page's record may hold fields without a value; they must not hide a stored one. */
const fieldsGiven = (body: CustomerRecord): CustomerRecord =>
  Object.fromEntries(Object.entries(body).filter(([, value]) => value !== undefined));

const editIn = (body: CustomerRecord): CustomerRecord =>
  Object.fromEntries(Object.entries(fieldsGiven(body)).filter(([field]) => !SERVER_OWNED.has(field)));

/** What was changed of him here and the server doesn't know yet: as he is stored, since a row that waits keeps the words of the first edit. */
function waitingEditOf(deps: HandlerDeps, businessId: number, uuid: string): CustomerRecord {
  const edits = openRowsOfEntity(deps, businessId, EntityType.Customer, uuid).map(({ payload }) => editIn(payload ?? {}));
  const stored: JsonRecord = parseRecord(deps.repo.getByUuid(Entity.Customer, uuid)?.json);
  return fieldsGiven(Object.fromEntries(edits.flatMap(Object.keys).map((field) => [field, stored[field]])));
}

const nameMissing = (): OkReply => fieldError('displayName', 'Please enter the customer name');

/** Points may have been spent elsewhere since; screens show the last known ones, but offer none for payment. */
function hideLoyaltyBalance(customer: CustomerRecord): JsonRecord {
  return {
    ...customer,
    ...(customer.loyaltyPoints != null && { desktopLoyaltyPointsCached: customer.loyaltyPoints }),
    loyaltyPoints: null,
    ...('totalLoyalityPoint' in customer && { totalLoyalityPoint: null }),
    desktopLoyaltyOffline: true,
  };
}

type Named = Pick<NamedCustomer, 'name'>;

const byName = (one: Named, other: Named) => NAME_ORDER.compare(one.name, other.name);

/** `first` in the question: only so many, in the same order. Ten thousand take a while to reach the page, its first rows don't. */
export function createCustomerList(deps: HandlerDeps): Handler {
  return ({ query, session: { businessId } }) => {
    const money = moneyFor(deps);
    const adjustmentOf = balanceAdjustmentsOf(deps, businessId);
    const withBalance = (row: RowOf<typeof Entity.Customer>): JsonRecord => {
      const customer = screenJsonOf(deps, Entity.Customer, row);
      const adjustment = adjustmentOf(row.uuid, customer.desktopBalanceReadAt);
      return adjustment === null ? customer : { ...customer, totalBalance: money(numberOf(customer.totalBalance) + adjustment) };
    };

    const first = idParam(query.first);
    if (first !== null) {
      const names = deps.customers.names(businessId).sort((one, other) => byName(one, other) || one.rowid - other.rowid);
      const rows = names.slice(0, first).flatMap(({ uuid }) => deps.repo.getByUuid(Entity.Customer, uuid) ?? []);
      return success({ data: rows.map(withBalance), info: { totalRecords: names.length } });
    }
    const customers = deps.repo.list(Entity.Customer, { businessId }).map(withBalance);
    const named = customers.map((customer) => ({ customer, name: String(customer.displayName ?? '') }));
    return success({ data: named.sort(byName).map(({ customer }) => customer) });
  };
}

/** As a pull would: the next sale goes by it. `asked`: as he was stored then; who was changed since is newer than the answer. */
function keepLimit(deps: HandlerDeps, asked: RowOf<typeof Entity.Customer>, told: CustomerRecord): void {
  const { enableCreditLimit, creditLimit } = told;
  const row = deps.repo.getByUuid(Entity.Customer, asked.uuid);
  if (!row || row.deleted || row.json !== asked.json) return;
  const stored: CustomerRecord = parseRecord(row.json);
  const json = { ...stored, ...fieldsGiven({ enableCreditLimit, creditLimit }) };
  if (json.enableCreditLimit === stored.enableCreditLimit && json.creditLimit === stored.creditLimit) return;
  deps.repo.upsertFromServer(Entity.Customer, { ...row, deleted: false, json });
}

export function createCustomerGet(deps: HandlerDeps): Handler {
  return async ({ params, session: { businessId }, clock, online }) => {
    const id = idParam(params.id);
    const customerRow = () => {
      const row = id === null ? undefined : deps.repo.getByAnyId(Entity.Customer, id);
      return row?.deleted ? undefined : row;
    };
    const withBalance = (customer: CustomerRecord, change: number): CustomerRecord => ({
      ...customer,
      totalBalance: moneyFor(deps)(numberOf(customer.totalBalance) + change),
    });
    const localAnswer = ({ showsPoints }: { readonly showsPoints: boolean }): OkReply => {
      const row = customerRow();
      if (!row) return businessError(NO_DATA_FOUND);
      const stored = screenJsonOf(deps, Entity.Customer, row);
      const customer = withBalance(stored, balanceAdjustOf(deps, businessId, row.uuid));
      return success({ customer: showsPoints ? customer : hideLoyaltyBalance(customer) });
    };

    const row = online && id !== null && id > 0 ? customerRow() : undefined;
    const serverId = row ? (row.serverId ?? deps.idMap.serverIdOf(Entity.Customer, row.uuid)) : null;
    if (!row || serverId === null || serverId <= 0) return localAnswer({ showsPoints: online });

    const { uuid } = row;
    const isWaiting = deps.openHeads({ businessId }).some(({ dependsOnUuids }) => dependsOnUuids.includes(uuid));
    const { startedAt, thenRelease } = isWaiting
      ? await holdUploads(deps, businessId, clock, CUSTOMER_UPLOAD_HOLD)
      : withoutHold(clock);
    const edit = waitingEditOf(deps, businessId, uuid); // it may go up while the server is asked
    const withOwnUploads = (told: CustomerRecord): CustomerRecord => {
      const customer = { ...told, ...edit, ...waitingEditOf(deps, businessId, uuid) };
      quietly(() => keepLimit(deps, row, customer)); // on a full disk he is shown all the same
      if (isBalanceInDoubt(deps, businessId, uuid, startedAt)) {
        return { ...customer, totalBalance: moneyFor(deps)(knownBalanceOf(deps, businessId, uuid)) };
      }
      noteServerBalance(deps, uuid, customer.totalBalance, startedAt);
      return withBalance(customer, unsentChangeOf(deps, businessId, uuid));
    };
    return {
      ok: true,
      passThrough: true,
      kind: 'online', // an old balance would give credit that is already used up
      data: null,
      path: `/v3/Customer/Get/${serverId}`,
      timeoutMs: CUSTOMER_GET_TIMEOUT_MS,
      fallback: () => thenRelease(() => localAnswer({ showsPoints: false })),
      merge: (reply) =>
        thenRelease(() => withServerRecord(reply, 'customer', withOwnUploads) ?? localAnswer({ showsPoints: true })),
    };
  };
}

export function createCustomerCreate(deps: HandlerDeps): Handler {
  return ({ body, session: { businessId, userId }, clock }) => {
    const request: CustomerRecord = recordOf(body);
    const uuid = text(request.uuid);
    if (!isUuid(uuid)) return uuidError();
    if (text(request.displayName) === null) return nameMissing();
    const saved = deps.repo.getByUuid(Entity.Customer, uuid);
    if (saved) return idReplyOf(deps, Entity.Customer, saved);

    return deps.writeTx(() => {
      // Nothing was uploaded for him yet: any time before now would do.
      const desktopBalanceReadAt = deps.lastFullPullStartedAt() ?? 0;
      const customer = { ...NEW_CUSTOMER, ...fieldsGiven(request), uuid, desktopBalanceReadAt };
      deps.repo.putLocal(Entity.Customer, uuid, customer, { businessId });
      return {
        value: idReplyOf(deps, Entity.Customer, { uuid, serverId: null }),
        outbox: {
          entityType: EntityType.Customer,
          entityUuid: uuid,
          op: Op.Create,
          payloadJson: JSON.stringify(request),
          userId,
          businessId,
          createdAt: clock.now(),
        },
      };
    }).value;
  };
}

/** An id that is given decides: a stale one must not fall back to another customer. */
function customerToEdit(deps: HandlerDeps, body: CustomerRecord): RowOf<typeof Entity.Customer> | undefined {
  const id = idParam(body.serverId ?? body.id);
  if (id !== null) return deps.repo.getByAnyId(Entity.Customer, id);
  const uuid = text(body.uuid);
  return uuid === null ? undefined : deps.repo.getByUuid(Entity.Customer, uuid);
}

export function createCustomerUpdate(deps: HandlerDeps): Handler {
  return ({ body, session, clock }) => {
    const request: CustomerRecord = recordOf(body);
    const row = customerToEdit(deps, request);
    if (!row || row.deleted) return businessError(NO_DATA_FOUND);
    if (text(request.displayName) === null) return nameMissing();

    const { uuid } = row;
    const waiting = openRowsOfEntity(deps, session.businessId, EntityType.Customer, uuid).map((open) => open.row);
    const update = waiting.find(({ op }) => op === Op.Update);
    if (update?.status === OutboxStatus.InFlight) return businessError(UPLOADING_TRY_AGAIN);
    const refusedCreate = waiting.find(({ op, status }) => op === Op.Create && status === OutboxStatus.Conflict);

    const edited = editIn(request);
    const customer: JsonRecord = { ...parseRecord(row.json), ...edited, uuid };
    if (customer.enableCreditLimit === false) customer.creditLimit = 0;
    const id = screenIdOf(deps, Entity.Customer, row);
    const payload = { ...request, serverId: Math.max(id, 0) };
    const now = clock.now();

    deps.writeTx(() => {
      deps.repo.putLocal(Entity.Customer, uuid, customer, { businessId: row.businessId ?? session.businessId });
      if (refusedCreate) {
        // The server never took this customer: only a corrected first upload lets the customer's bills through.
        const corrected = Object.fromEntries(Object.keys(edited).map((field) => [field, customer[field]]));
        replacePayload(deps, refusedCreate, { ...parseRecord(refusedCreate.payloadJson), ...corrected }, now);
      }
      if (update?.status === OutboxStatus.Conflict) {
        replacePayload(deps, update, payload, now);
        return { value: null, enqueue: false };
      }
      return {
        value: null,
        outbox: {
          entityType: EntityType.Customer,
          entityUuid: uuid,
          op: Op.Update,
          payloadJson: JSON.stringify(payload),
          dependsOnUuids: [after(uuid)],
          userId: session.userId,
          businessId: session.businessId,
          createdAt: now,
          reopenIfDone: true,
        },
      };
    });
    return success({ details: { id } });
  };
}

/** Only a guard: the deletion itself is the server's. */
export function createCustomerDelete(deps: HandlerDeps): Handler {
  return ({ body, query, session }) => {
    const request = recordOf(body);
    const id = idParam(request.serverId ?? request.id ?? request.customerId ?? query.serverId ?? query.id);
    const uuid = text(request.uuid ?? request.customerUUID ?? query.uuid);
    const row =
      (id === null ? undefined : deps.repo.getByAnyId(Entity.Customer, id)) ??
      (uuid === null ? undefined : deps.repo.getByUuid(Entity.Customer, uuid));
    const block = row && !row.deleted ? customerDeleteBlock(deps, session.businessId, row.uuid) : null;
    return block === null ? { ok: true, passThrough: true, kind: 'online', data: null } : DELETE_REFUSALS[block];
  };
}
