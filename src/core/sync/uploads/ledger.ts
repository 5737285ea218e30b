// Entries of a customer's credit account. A payment for which the cashier ticked no bill pays the oldest ones: which these are
// the server is asked right before, since other tills take payments too. A payment that went up ahead of its bill, or of the id of
// its customer, would stay an advance and the bill owed for good; so it waits for both.

import { Entity } from '../../../contracts/entities.ts';
import { type Delivery, EntityType, Op, SyncClass } from '../../../contracts/outbox.ts';
import type { Fields, LedgerRecord, Settlement } from '../../../contracts/records.ts';
import { oldestFirst } from '../../../rules/shop/customers/autoSettlement.ts';
import { isMoneyIn } from '../../../rules/shop/customers/ledgerEntries.ts';
import { isRecord, type JsonRecord, numberOf, recordsOf, text } from '../../../rules/values.ts';
import { Text } from '../rowRules.ts';
import type { Outcome } from './answers.ts';
import { payloadOf, type RowCall, type RowUpload, realId, refused, UnreadablePayload, unsupported, upload } from './upload.ts';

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

/** The stored flag is on every entry without settlements; money that went out must not pay the customer's bills. */
function settlesItself(payload: LedgerRecord): boolean {
  const isMoneyOut = payload.type != null && !isMoneyIn(payload);
  return payload.autoSettle === true && isEmptyList(payload.settlements) && !isMoneyOut;
}

/** The customer's open bills, null when the server can't say; or an outcome to wait with: as an advance the money would settle nothing for good. */
async function openBillsOf(call: RowCall, customerId: number): Promise<{ readonly bills: unknown } | { readonly wait: Outcome }> {
  const { outcome, details } = await call.exchange('GET', `/v1/Ledger/customer/${customerId}/pending-payments`);
  if (outcome.cls === SyncClass.Offline || outcome.cls === SyncClass.SessionLost) return { wait: outcome };
  if (outcome.cls !== SyncClass.Delivered) return { bills: null };
  return { bills: isRecord(details) ? details.list : details };
}

/** Another till may have collected or refunded a bill meanwhile: each is paid what it still owes, and what is over stays with the customer. */
async function payWhatIsOwed(call: RowCall, body: LedgerRecord, refusal: Outcome): Promise<Outcome> {
  const named: readonly Settlement[] = recordsOf(body.settlements);
  const customerId = customerIdOf(call, body);
  if (customerId === null || named.length === 0) return refusal;
  const open = await openBillsOf(call, customerId);
  if ('wait' in open) return open.wait;
  const owed = new Map(recordsOf(open.bills).map((bill) => [billUuidOf(bill), numberOf(bill.pendingAmount)]));
  const payable = named.map((bill) => Math.min(numberOf(bill.amount), owed.get(billUuidOf(bill)) ?? 0));
  const isOtherReason = payable.every((amount, at) => amount === numberOf(named[at]?.amount));
  if (open.bills === null || isOtherReason) return refusal;
  const settlements = named.map((bill, at) => ({ ...bill, amount: payable[at] })).filter(({ amount }) => numberOf(amount) > 0);
  if (settlements.length === 0) return create(call, { ...body, settlements: null, autoSettle: true });
  return upload(call, 'POST', '/v3/Ledger/Create', { ...body, settlements }, deliveryOf);
}

async function create(call: RowCall, payload: LedgerRecord): Promise<Outcome> {
  const { autoSettle: _, ...body } = payload;
  const send = (entry: LedgerRecord, delivered: (reply: JsonRecord) => Delivery) =>
    upload(call, 'POST', '/v3/Ledger/Create', entry, delivered);
  if (!settlesItself(payload)) {
    const outcome = await send(body, deliveryOf);
    return outcome.cls === SyncClass.Permanent && isMoneyIn(body) ? payWhatIsOwed(call, body, outcome) : outcome;
  }
  if (typeof body.amount !== 'number') throw new UnreadablePayload('ledger amount is not a number');

  const customerId = customerIdOf(call, body);
  const toCome = call.resolver.settlementsToCome(customerUuidOf(body) ?? '');
  let bills: unknown = null;
  if (customerId !== null) {
    const open = await openBillsOf(call, customerId);
    if ('wait' in open) return open.wait;
    bills = open.bills;
  }
  const autoSettlements = oldestFirst(bills, body.amount, call.moneyDecimals(), toCome).map(({ orderUuid, amount }) => ({
    orderUUId: orderUuid,
    amount,
  }));
  const settlements = autoSettlements.length > 0 ? autoSettlements : null;
  return send({ ...body, settlements }, (reply) => {
    // A bill that wasn't chosen now tells that an earlier send got through and its answer was lost: what was chosen now is void.
    const isEarlier = recordsOf(reply.settlements)
      .map(billUuidOf)
      .some((uuid) => uuid !== null && !autoSettlements.some(({ orderUUId }) => orderUUId === uuid));
    return { ...deliveryOf(reply), autoSettlements: isEarlier ? [] : autoSettlements };
  });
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
    return row.op === Op.Update
      ? upload(call, 'PUT', '/v3/Ledger/Update', body, nothing)
      : upload(call, 'DELETE', '/v3/Ledger/Delete', body, nothing);
  },

  isReady(call: RowCall): boolean {
    const { row } = call;
    const payload = payloadOf(row);
    if (row.op !== Op.Create) {
      return entryIdOf(call, payload) !== null || !call.isOpen(EntityType.Ledger, row.entityUuid, Op.Create);
    }
    const customerUuid = customerUuidOf(payload);
    if (!settlesItself(payload) || customerUuid === null) return true;
    // A customer whose upload the server had already gets his id with the next full pull; one who was deleted here never does.
    const isKnown = () => call.resolver.customerRowOf(customerUuid) !== null;
    const isIdToCome = call.isOpen(EntityType.Customer, customerUuid, Op.Create) || isKnown();
    if (customerIdOf(call, payload) === null && isIdToCome) return false;
    return !call.resolver.hasUnsentCredit(customerUuid);
  },
});
