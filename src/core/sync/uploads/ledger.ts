// Uploads the entries of customers' credit accounts. A payment for which the cashier ticked no bill pays the oldest ones; the
// server is asked for them right before, since other tills take payments too. A payment that went up before its bill, or before
// its customer has a server id, would stay an advance, and the bill would be owed for good; so it waits for both.

import { Entity } from '../../../contracts/entities.ts';
import { type Delivery, EntityType, Op, SyncClass } from '../../../contracts/outbox.ts';
import type { Fields, LedgerRecord, Settlement } from '../../../contracts/records.ts';
import { oldestFirst } from '../../../rules/shop/customers/autoSettlement.ts';
import { isMoneyIn } from '../../../rules/shop/customers/ledgerEntries.ts';
import { isRecord, type JsonRecord, numberOf, recordsOf, text } from '../../../rules/values.ts';
import { Text } from '../rowRules.ts';
import type { Outcome } from './answers.ts';
import {
  askBeside,
  payloadOf,
  type RowCall,
  type RowUpload,
  realId,
  refused,
  UnreadablePayload,
  unlessGone,
  unsupported,
  upload,
} from './upload.ts';

const customerUuidOf = (entry: LedgerRecord & Fields<'customerUuid'>) => text(entry.customerUUId ?? entry.customerUuid);

function customerIdOf({ resolver }: RowCall, entry: LedgerRecord): number | null {
  const uuid = customerUuidOf(entry);
  return uuid === null ? null : realId(resolver.serverIdOf(Entity.Customer, uuid));
}

function entryIdOf({ row, resolver }: RowCall, payload: LedgerRecord): number | null {
  return realId(payload.serverId) ?? realId(resolver.serverIdOf(Entity.LedgerEntry, row.entityUuid));
}

const billUuidOf = (bill: Settlement & Fields<'orderUuid'>) => text(bill.orderUUId ?? bill.orderUuid);

function settledInvoiceNosOf(reply: JsonRecord): Record<string, string> {
  const settled = recordsOf(reply.settlements).flatMap((bill: Settlement) => {
    const [uuid, invoiceNo] = [billUuidOf(bill), text(bill.invoiceNo)];
    return uuid === null || invoiceNo === null ? [] : [[uuid, invoiceNo]];
  });
  return Object.fromEntries(settled);
}

const deliveryOf = (reply: JsonRecord): Delivery => ({
  serverId: realId(reply.id),
  settledInvoiceNos: settledInvoiceNosOf(reply),
});

const isEmptyList = (value: unknown) => value == null || (Array.isArray(value) && value.length === 0);

/** Whether the entry pays the oldest bills. The stored flag isn't enough: money that went out to the customer has it too. */
function settlesItself(payload: LedgerRecord): boolean {
  const isMoneyOut = payload.type != null && !isMoneyIn(payload);
  return payload.autoSettle === true && isEmptyList(payload.settlements) && !isMoneyOut;
}

/** The customer whose oldest bills the entry pays, else null. All that the customer owes has to be on the server before it. */
export const payerOfOldest = (payload: LedgerRecord) => (settlesItself(payload) ? customerUuidOf(payload) : null);

/** The server's list of what the customer owes; `bills` is null when the server didn't answer with one. */
async function openBillsOf(call: RowCall, customerId: number): Promise<{ readonly outcome: Outcome; readonly bills: unknown }> {
  const { outcome, details } = await call.exchange('GET', `/v1/Ledger/customer/${customerId}/pending-payments`);
  const isAnswered = outcome.cls === SyncClass.Delivered;
  return { outcome, bills: !isAnswered ? null : isRecord(details) ? details.list : details };
}

const send = (call: RowCall, entry: LedgerRecord, delivered: (reply: JsonRecord) => Delivery) =>
  upload(call, 'POST', '/v3/Ledger/Create', entry, delivered);

interface RefusedChoice {
  readonly chosen: string;
  readonly outcome: Outcome;
}

async function payOldest(call: RowCall, body: LedgerRecord, refusal?: RefusedChoice): Promise<Outcome> {
  if (typeof body.amount !== 'number') throw new UnreadablePayload('ledger amount is not a number');
  const customerId = customerIdOf(call, body);
  const toCome = call.resolver.settlementsToCome(customerUuidOf(body) ?? '');
  const open = customerId === null ? null : await openBillsOf(call, customerId);
  // Without the list of open bills, the payment would stay an advance that never settles a bill.
  if (open?.outcome.cls === SyncClass.Offline || open?.outcome.cls === SyncClass.SessionLost) return open.outcome;
  const autoSettlements = oldestFirst(open?.bills, body.amount, call.moneyDecimals(), toCome).map(({ orderUuid, amount }) => ({
    orderUUId: orderUuid,
    amount,
  }));
  const settlements = autoSettlements.length > 0 ? autoSettlements : null;
  const chosen = JSON.stringify(settlements);
  if (refusal?.chosen === chosen) return refusal.outcome;
  const outcome = await send(call, { ...body, settlements }, (reply) => {
    // When the reply settles a bill that wasn't chosen now, an earlier send got through and its answer was lost: the present
    // choice is void.
    const isEarlier = recordsOf(reply.settlements)
      .map(billUuidOf)
      .some((uuid) => uuid !== null && !autoSettlements.some(({ orderUUId }) => orderUUId === uuid));
    return { ...deliveryOf(reply), autoSettlements: isEarlier ? [] : autoSettlements };
  });
  // When the internet comes back, all tills upload at once, and another one may have paid a chosen bill in between: so the bills
  // are chosen again.
  return outcome.cls === SyncClass.Permanent ? payOldest(call, body, { chosen, outcome }) : outcome;
}

/**
 * Lowers what the payment settles of each bill to what that bill still owes; the rest stays with the customer. Two tills without
 * the internet may have taken the money of one bill, or one has taken its goods back.
 */
async function payWhatIsOwed(call: RowCall, body: LedgerRecord, refusal: Outcome): Promise<Outcome> {
  const named: readonly Settlement[] = recordsOf(body.settlements);
  const customerId = customerIdOf(call, body);
  if (customerId === null || named.length === 0) return refusal;
  const { outcome, bills } = await openBillsOf(call, customerId);
  if (outcome.cls !== SyncClass.Delivered) return outcome.cls === SyncClass.Permanent ? refusal : outcome;
  const owed = new Map(recordsOf(bills).map((bill) => [billUuidOf(bill), numberOf(bill.pendingAmount)]));
  const paid = named.map((bill) => ({ ...bill, amount: Math.min(numberOf(bill.amount), owed.get(billUuidOf(bill)) ?? 0) }));
  if (paid.every(({ amount }, at) => amount === numberOf(named[at]?.amount))) return refusal;
  const settlements = paid.filter(({ amount }) => amount > 0);
  if (settlements.length === 0) {
    const { delivery, ...paidOldest } = await payOldest(call, body);
    return delivery ? { ...paidOldest, delivery: { ...delivery, settlements } } : paidOldest;
  }
  const lowered = { ...body, settlements };
  const sent = await send(call, lowered, (reply) => ({ ...deliveryOf(reply), settlements }));
  return sent.cls === SyncClass.Permanent ? payWhatIsOwed(call, lowered, sent) : sent;
}

async function create(call: RowCall, payload: LedgerRecord): Promise<Outcome> {
  const { autoSettle: _, ...body } = payload;
  if (settlesItself(payload)) return payOldest(call, body);
  const outcome = await send(call, body, deliveryOf);
  return outcome.cls === SyncClass.Permanent ? payWhatIsOwed(call, body, outcome) : outcome;
}

export const ledgerUpload: RowUpload = Object.freeze({
  async send(call: RowCall): Promise<Outcome> {
    const { row } = call;
    const payload = payloadOf(row);
    if (row.op === Op.Create) return create(call, payload);
    if (row.op !== Op.Update && row.op !== Op.Delete) return unsupported(row);
    const serverId = entryIdOf(call, payload);
    if (serverId === null) return refused(Text.LedgerEntryNotUploaded);
    const body = { ...payload, serverId };
    const nothing = () => ({ serverId: null });
    const outcome =
      row.op === Op.Delete
        ? await upload(call, 'DELETE', '/v3/Ledger/Delete', body, nothing)
        : await upload(call, 'PUT', '/v3/Ledger/Update', body, nothing);
    const customerId = call.resolver.customerIdOfEntry(row.entityUuid);
    if (customerId === null) return outcome;
    return unlessGone(
      outcome,
      () => askBeside(call, `/v3/Ledger/customer/${customerId}/`),
      (entries) => !Array.isArray(entries) || recordsOf(entries).some(({ uuid }) => uuid === row.entityUuid),
    );
  },

  isReady(call: RowCall): boolean {
    const { row } = call;
    const payload = payloadOf(row);
    if (row.op !== Op.Create) {
      return entryIdOf(call, payload) !== null || !call.isOpen(EntityType.Ledger, row.entityUuid, Op.Create);
    }
    const customerUuid = payerOfOldest(payload);
    if (customerUuid === null) return true;
    // A customer whom the server had already gets an id with the next full pull; one who was deleted here never does.
    const isKnown = () => call.resolver.customerRowOf(customerUuid) !== null;
    const isIdToCome = call.isOpen(EntityType.Customer, customerUuid, Op.Create) || isKnown();
    if (customerIdOf(call, payload) === null && isIdToCome) return false;
    return !call.resolver.hasUnsentCredit(customerUuid);
  },
});
