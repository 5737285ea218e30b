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
/** How long to wait for uploads of the customer's own bills to end. Most customers have none, and then there is no wait. */
const CUSTOMER_UPLOAD_HOLD = Object.freeze({ waitMs: 1000, maxHoldMs: CUSTOMER_GET_TIMEOUT_MS + 1000 });

/** Fields that an edit at the counter can't change. */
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

/** Drops fields that are undefined in a page's record, because they would hide the stored values. */
const fieldsGiven = (body: CustomerRecord): CustomerRecord =>
  Object.fromEntries(Object.entries(body).filter(([, value]) => value !== undefined));

const editIn = (body: CustomerRecord): CustomerRecord =>
  Object.fromEntries(Object.entries(fieldsGiven(body)).filter(([field]) => !SERVER_OWNED.has(field)));

/**
 * The customer's fields that were edited here and are not uploaded yet. Their values come from the stored record, since a waiting
 * row keeps those of the first edit.
 */
function waitingEditOf(deps: HandlerDeps, businessId: number, uuid: string): CustomerRecord {
  const edits = openRowsOfEntity(deps, businessId, EntityType.Customer, uuid).map(({ payload }) => editIn(payload ?? {}));
  const stored: JsonRecord = parseRecord(deps.repo.getByUuid(Entity.Customer, uuid)?.json);
  return fieldsGiven(Object.fromEntries(edits.flatMap(Object.keys).map((field) => [field, stored[field]])));
}

const nameMissing = (): OkReply => fieldError('displayName', 'Please enter the customer name');

/**
 * For offline answers. The points may have been spent elsewhere since, so screens show the last known ones but don't accept them
 * as payment.
 */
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

/**
 * With `first` in the query, only that many customers are returned, in the same order. Ten thousand of them take a while to reach
 * the page.
 */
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

/**
 * Stores the credit limit from the server's answer for the next sale. `asked` is the row from before the question: if it has
 * changed since, it is newer than the answer.
 */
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
    const edit = waitingEditOf(deps, businessId, uuid); // read before the answer too, since it may be uploaded meanwhile
    const withOwnUploads = (told: CustomerRecord): CustomerRecord => {
      const customer = { ...told, ...edit, ...waitingEditOf(deps, businessId, uuid) };
      quietly(() => keepLimit(deps, row, customer)); // on a full disk, the customer is shown all the same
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
      // No upload has changed this balance yet, so any time before now would do.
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

/** When an id is given, only the id counts: with an outdated one, the uuid must not find another customer. */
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
        // The server has refused to create this customer. The customer's bills can be uploaded only after a corrected Create.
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

/** Only checks whether the customer may be deleted; the server then deletes. */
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
