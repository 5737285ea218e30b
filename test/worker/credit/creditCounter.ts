// A counter where customers buy on credit and pay later, used by the requests that its screens send. Saved changes go into the customer's
// account book too.

import { randomUUID } from 'node:crypto';
import { setTimeout as sleep } from 'node:timers/promises';
import { expect } from 'vitest';
import type { BillRecord, CustomerRecord, LedgerRecord, Settlement } from '../../../src/contracts/records.ts';
import { UPLOADING_TRY_AGAIN } from '../../../src/core/routes/uploadHold.ts';
import { creditAmountOf } from '../../../src/rules/shop/billing/billBody.ts';
import { readLedgerEntry } from '../../../src/rules/shop/customers/ledgerRecord.ts';
import { buildLedgerTimeline } from '../../../src/rules/shop/customers/ledgerTimeline.ts';
import { autoAllocate, buildSettlements, readPendingBill } from '../../../src/rules/shop/customers/settlements.ts';
import { isRecord, type JsonRecord, numberOf, parseRecord, recordsOf, utcStamp } from '../../../src/rules/values.ts';
import type { WorkerTill } from '../workerTill.ts';
import { type AccountBook, createAccountBook } from './accountBook.ts';

export interface Debtor {
  readonly uuid: string;
  readonly book: AccountBook;
}

export type Ask = (method: string, url: string, data?: JsonRecord) => Promise<JsonRecord>;

const CREDIT = 1;
const CASH = 2;
const DECIMALS = 2;
const LOOK_EVERY_MS = 5;

const paiseOf = (amount: unknown) => Math.round(numberOf(amount) * 100);

export const newDebtor = (): Debtor => ({ uuid: randomUUID(), book: createAccountBook() });

/** Reads an account as an owner sees it; `ask` decides whether from a till or from the cloud. */
export async function readAccount(ask: Ask, { uuid }: Debtor) {
  const listed = recordsOf((await ask('GET', '/v3/Customer/list')).data).find((row) => row.uuid === uuid);
  const id = listed?.serverId;
  const [{ customer }, ledger, pending] = await Promise.all([
    ask('GET', `/v3/Customer/Get/${id}`),
    ask('GET', `/v3/Ledger/customer/${id}/`),
    ask('GET', `/v1/Ledger/customer/${id}/pending-payments`),
  ]);
  const { totalBalance }: CustomerRecord = isRecord(customer) ? customer : {};
  const entries: LedgerRecord[] = recordsOf(ledger.data);
  const shop = { toDateKey: (value: unknown) => String(value ?? '').slice(0, 10), decimals: DECIMALS };
  return {
    id,
    entries,
    owed: 0 - paiseOf(totalBalance),
    lines: buildLedgerTimeline(entries.map(readLedgerEntry), numberOf(totalBalance), shop)
      .map(({ owningBill, uuid, comment, kind, amount, balanceAfter }) => [
        owningBill ? comment : uuid,
        comment,
        kind === 'in' ? -paiseOf(amount) : paiseOf(amount),
        paiseOf(balanceAfter),
      ])
      .reverse(),
    /** The open amount of each bill, by receipt number. */
    bills: Object.fromEntries(
      recordsOf(pending.data)
        .map(readPendingBill)
        .map(({ receiptNumber, pendingAmount }) => [receiptNumber, paiseOf(pendingAmount)] as const)
        .sort(([a], [b]) => (a < b ? -1 : 1)),
    ),
  };
}

export function openCreditCounter(till: WorkerTill) {
  const ask: Ask = async (method, url, data) => {
    const reply = await till.ask(method, url, data);
    if (!reply.ok) throw new Error(`${method} ${url}: ${JSON.stringify(reply.error)}`);
    return parseRecord(reply.data);
  };
  async function save(method: string, url: string, data: JsonRecord): Promise<JsonRecord> {
    const reply = await ask(method, url, data);
    if (String(reply.code) !== '0') throw new Error(`${method} ${url}: ${JSON.stringify(reply)}`);
    return reply;
  }
  /** Waits for the next second: two entries of the same second would have no order in the account. */
  async function nextSecond(): Promise<string> {
    const now = () => utcStamp(till.clock.now());
    const last = now();
    while (now() === last) await sleep(LOOK_EVERY_MS);
    return now();
  }
  async function pendingBills({ uuid }: Debtor) {
    const listed = recordsOf((await ask('GET', '/v3/Customer/list')).data).find((row) => row.uuid === uuid);
    const { data } = await ask('GET', `/v1/Ledger/customer/${listed?.serverId}/pending-payments`);
    return recordsOf(data).map(readPendingBill);
  }
  async function enter({ uuid: customerUUId, book }: Debtor, type: 1 | 2, paise: number, settlements: Settlement[] | null) {
    const updatedDate = await nextSecond();
    const uuid = randomUUID();
    const comment = `${type === 1 ? 'Got' : 'Gave'} ${paise}`;
    const entry = { uuid, customerUUId, type, amount: paise / 100, paymentTypeId: 3, comment, settlements, updatedDate };
    await save('POST', '/v3/Ledger/Create', { ...entry, paymentDate: updatedDate.slice(0, 10) });
    book.enter({ what: uuid, comment, paise: type === 1 ? -paise : paise });
    return uuid;
  }

  async function change(method: string, url: string, debtor: Debtor, uuid: string, fields: JsonRecord = {}): Promise<boolean> {
    const entry = (await readAccount(ask, debtor)).entries.find((one) => one.uuid === uuid);
    const reply = await ask(method, url, { serverId: entry?.serverId, updatedDate: await nextSecond(), ...fields });
    if (reply.message === UPLOADING_TRY_AGAIN) return false;
    expect(reply, `${method} ${JSON.stringify(entry)}`).toMatchObject({ code: '0' });
    return true;
  }

  return {
    till,
    ask,
    addCustomer: ({ uuid }: Debtor) => save('POST', '/v3/Customer/Create', { uuid, displayName: `Debtor ${uuid}` }),

    /** Sells on credit; `cashShare` is the part of the price that is paid at once. */
    async sell({ uuid, book }: Debtor, quantity: number, cashShare?: number): Promise<JsonRecord> {
      await nextSecond();
      const cash = cashShare === undefined ? [] : [{ paymentTypeId: CASH, share: cashShare }];
      const bill = till.bill([['milk', quantity]], { customerUuid: uuid, paid: [...cash, { paymentTypeId: CREDIT }] });
      await save('POST', '/v3/Sales/Order/Create', bill);
      const receiptNumber = String(bill.receiptNumber);
      const credit = numberOf(bill.netPrice) - Math.floor(numberOf(bill.netPrice) * (cashShare ?? 0));
      book.enter({ what: receiptNumber, comment: receiptNumber, paise: paiseOf(credit) });
      return bill;
    },
    /** Refunds pieces of the first line; only the part that was owed goes into the account book. */
    async takeBack({ book }: Debtor, bill: JsonRecord, refundQuantity: number): Promise<JsonRecord> {
      const updatedDate = await nextSecond();
      const items = [{ orderItemUUID: recordsOf(bill.listOrderItems)[0]?.uuid, refundQuantity }];
      const wish = { uuid: randomUUID(), originalOrderUUID: bill.uuid, reason: 'Sour', items, updatedDate };
      const refund: BillRecord = parseRecord((await save('POST', '/v3/Sales/Order/Refund', wish)).salesOrder);
      const what = String(refund.receiptNumber);
      const credit = Math.abs(creditAmountOf(refund));
      if (credit > 0) book.enter({ what, comment: what, paise: -paiseOf(credit) });
      return refund;
    },
    /** Pays the offered bills, the oldest first, as the payment dialog does. */
    async payBills(debtor: Debtor, paise: number, isOffered: (receiptNumber: string) => boolean = () => true): Promise<string> {
      const offered = (await pendingBills(debtor)).filter(({ receiptNumber }) => isOffered(receiptNumber));
      return enter(debtor, 1, paise, buildSettlements(autoAllocate(offered, paise / 100, DECIMALS), DECIMALS));
    },
    payUnnamed: (debtor: Debtor, paise: number) => enter(debtor, 1, paise, null),
    payOut: (debtor: Debtor, paise: number) => enter(debtor, 2, paise, null),
    /** False while the entry is being uploaded: it can't be changed then. */
    async remove(debtor: Debtor, uuid: string): Promise<boolean> {
      const isDone = await change('DELETE', '/v3/Ledger/Delete', debtor, uuid);
      if (isDone) debtor.book.remove(uuid);
      return isDone;
    },
    async note(debtor: Debtor, uuid: string, comment: string): Promise<boolean> {
      const isDone = await change('PUT', '/v3/Ledger/Update', debtor, uuid, { comment });
      if (isDone) debtor.book.comment(uuid, comment);
      return isDone;
    },
    read: (debtor: Debtor) => readAccount(ask, debtor),
    /** Reads the account as the same user on another device, straight from the cloud. */
    async onCloud(debtor: Debtor, businessId: number) {
      return readAccount(
        async (method, path, body = {}) =>
          parseRecord(await till.cloud.steer('POST', '/change', { userId: 1, businessId, method, path, body })),
        debtor,
      );
    },
  };
}
export type CreditCounter = ReturnType<typeof openCreditCounter>;
