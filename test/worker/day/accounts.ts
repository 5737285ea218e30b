// Steps of the random shop day: customers with their debts and payments, and cash in and out of the drawer.

import { randomUUID } from 'node:crypto';
import { setTimeout as sleep } from 'node:timers/promises';
import { expect } from 'vitest';
import { GROCERY_ID, KIOSK_ID } from '../../../sandbox/demo/people.ts';
import { UPLOADING_TRY_AGAIN } from '../../../src/core/routes/uploadHold.ts';
import { NO_DATA_FOUND } from '../../../src/rules/routes/replies.ts';
import { readCustomer } from '../../../src/rules/shop/customers/customerRecord.ts';
import { customerUpdateBody } from '../../../src/rules/shop/customers/customerUpdate.ts';
import { autoAllocate, buildSettlements, readPendingBill } from '../../../src/rules/shop/customers/settlements.ts';
import { type JsonRecord, parseRecord, recordsOf } from '../../../src/rules/values.ts';
import type { createSales } from './sales.ts';
import { type CustomerBook, clean, openShiftBook, type PaymentBook, type Place } from './shopBooks.ts';
import { NEXT_SECOND_MS, type ShopFloor } from './shopFloor.ts';

const LEDGER_CASH = 3;
const DECIMALS: Readonly<Record<number, number>> = { [GROCERY_ID]: 2, [KIOSK_ID]: 3 };
const OWNER = 1; // only the owner may change a payment

export function createAccounts(floor: ShopFloor, { listed }: Pick<ReturnType<typeof createSales>, 'listed'>) {
  const { lot, below, pick, tell, story, now, request, ask, save } = floor;

  async function addCustomer(at: Place): Promise<void> {
    const limit = pick([null, 300]);
    const displayName = `Customer ${at.books.customers.length + 1}`;
    tell(`new ${displayName}`);
    const uuid = randomUUID();
    const settings = { enableCreditLimit: limit !== null, creditLimit: limit ?? 0 };
    await save(at, 'POST', '/v3/Customer/Create', { uuid, displayName, ...settings });
    at.books.customers.push({ uuid, displayName, limit, balance: 0, hasPaidAhead: false, isDeleted: false, isMissed: false });
  }

  /** Reads the customer anew and sends the whole record, as the form does. */
  async function changeLimit(at: Place): Promise<void> {
    const customer = pick(at.books.customers.filter(({ isDeleted, hasPoints }) => !isDeleted && !hasPoints));
    const row = customer && floor.isAlone(at) ? await listed(at, customer.displayName) : undefined;
    if (!customer || !row) return;
    const limit = pick([null, 100, 1_000]);
    const told = readCustomer(parseRecord((await ask(at, 'GET', `/v3/Customer/Get/${row.serverId}`)).customer));
    const settings = { enableCreditLimit: limit !== null, creditLimit: limit ?? 0 };
    const reply = await ask(at, 'PUT', '/v3/Customer/Update', customerUpdateBody(told, now(), settings));
    if (reply.message === UPLOADING_TRY_AGAIN) return;
    expect(reply, story('a new limit')).toMatchObject({ code: '0' });
    tell(`${customer.displayName} may owe ${limit ?? 'anything'}`);
    customer.limit = limit;
  }

  const owingAt = (at: Place) => at.books.customers.filter(({ balance }) => balance < 0);

  /** Takes a payment for the bills that this counter shows as open, or on account. */
  async function pay(at: Place, customer: CustomerBook, amount: number, isForBills: boolean): Promise<void> {
    const row = await listed(at, customer.displayName);
    if (!row || at.shift?.closedElsewhere) return; // the payment would count in whichever register is open by then
    tell(`${customer.displayName} pays ${amount}${isForBills ? ' for his bills' : ''}`);
    const pending = isForBills ? await request(at, 'GET', `/v1/Ledger/customer/${row.serverId}/pending-payments`) : null;
    const open = recordsOf(parseRecord(pending?.ok ? pending.data : null).data).map(readPendingBill); // none: then on account
    const decimals = DECIMALS[at.businessId]!;
    const bills = buildSettlements(autoAllocate(open, amount, decimals), decimals);
    const uuid = randomUUID();
    const entry = { uuid, customerUUId: row.uuid, type: 1, amount, paymentTypeId: LEDGER_CASH, comment: '', settlements: bills };
    await save(at, 'POST', '/v3/Ledger/Create', { ...entry, createdDate: now(), updatedDate: now() });
    customer.balance = clean(customer.balance + amount);
    if (!floor.isAlone(at)) customer.hasPaidAhead = true; // the other till may have taken it too
    at.shift?.movedCash(1, amount);
    at.books.payments.push({ uuid, customer, amount, shift: at.shift, comment: '', isDeleted: false });
  }
  async function takePayment(at: Place): Promise<void> {
    const owing = owingAt(at);
    if (owing.length === 0) return;
    const customer = pick(owing);
    const part = Math.floor(-customer.balance * lot());
    await pay(at, customer, lot() < 0.5 || part === 0 ? -customer.balance : part, lot() < 0.5);
  }
  /** A customer's whole debt is paid at both tills at the same moment. */
  async function payAtBothTills(at: Place): Promise<void> {
    const owing = owingAt(at);
    if (owing.length === 0 || floor.isAlone(at)) return;
    await floor.becomeQuiet(); // so that both tills know his debt
    const customer = pick(owing);
    const amount = -customer.balance;
    await Promise.all(
      floor.atWork.map(async (counter) => {
        await openRegister(counter); // without a register, no money can be taken
        await pay(counter, customer, amount, true);
      }),
    );
  }

  /** False while the entry is being uploaded, or when only the other till knows it. */
  async function correct(at: Place, method: string, url: string, payment: PaymentBook, fields: JsonRecord): Promise<boolean> {
    const reply = await ask(at, method, url, { uuid: payment.uuid, updatedDate: now(), ...fields });
    if (reply.message === UPLOADING_TRY_AGAIN) return false;
    if (reply.message === NO_DATA_FOUND && !floor.isAlone(at)) return false;
    expect(reply, story(`${method} ${url}`)).toMatchObject({ code: '0' });
    return true;
  }
  const lastPayment = (at: Place) =>
    at.userId === OWNER ? at.books.payments.findLast(({ isDeleted, customer }) => !isDeleted && !customer.isDeleted) : undefined;

  async function noteOnPayment(at: Place): Promise<void> {
    const payment = lastPayment(at);
    const comment = `Note ${below(100)}`;
    if (!payment || !(await correct(at, 'PUT', '/v3/Ledger/Update', payment, { comment }))) return;
    tell(`${comment} on payment of ${payment.amount}`);
    payment.comment = comment;
  }
  async function deletePayment(at: Place): Promise<void> {
    const payment = lastPayment(at);
    if (!payment || !(await correct(at, 'DELETE', '/v3/Ledger/Delete', payment, {}))) return;
    tell(`payment of ${payment.amount} deleted`);
    payment.isDeleted = true;
    payment.customer.balance = clean(payment.customer.balance - payment.amount);
    payment.shift?.movedCash(1, -payment.amount);
    if (payment.shift === at.shift || floor.isAlone(at)) return;
    // The payment may count in the other till's register. That till learns of the deletion when it asks the server for the register.
    await floor.becomeQuiet();
    for (const other of floor.atWork) await ask(other, 'GET', '/v3/Shift/GetActiveDetail');
  }

  async function moveCash(at: Place): Promise<void> {
    const [type, amount] = [1 + below(2), 1 + below(50)];
    tell(`cash ${type === 1 ? 'in' : 'out'} ${amount}`);
    const move = { uuid: randomUUID(), type, amount, comment: 'Change', categoryId: null, paymentTypeId: null };
    await save(at, 'POST', '/v3/Expense/Create', { ...move, paymentDate: now(), updatedDate: now() });
    at.shift?.movedCash(type, amount);
  }

  async function openRegister(at: Place): Promise<void> {
    if (at.shift) return;
    const uuid = randomUUID();
    tell('shift opened');
    await save(at, 'POST', '/v3/Shift/Create', { uuid, cashOnStart: 100, openedDate: now() });
    at.shift = openShiftBook(at.books, uuid, 100);
  }
  async function closeRegister(at: Place): Promise<void> {
    if (!at.shift || at.shift.closedElsewhere) return;
    tell('shift closed');
    await sleep(NEXT_SECOND_MS);
    await save(at, 'PUT', '/v3/Shift/Close', { uuid: at.shift.uuid, cashOnEnd: 100, closedDate: now(), updatedDate: now() });
    at.shift = null;
    await sleep(NEXT_SECOND_MS);
  }

  return {
    addCustomer,
    changeLimit,
    takePayment,
    payAtBothTills,
    noteOnPayment,
    deletePayment,
    moveCash,
    openRegister,
    closeRegister,
  };
}
