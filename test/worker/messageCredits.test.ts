// Credits for messages, through the page's desks, a real data worker and the cloud: the balance is what was bought less what was sent, even
// when the cashier closed the bank's page early.

import { afterAll, beforeAll, expect, it } from 'vitest';
import type { RouterReply } from '../../src/contracts/requests.ts';
import { isRecord } from '../../src/rules/values.ts';
import { checkPageRequest } from '../../src/shell/checks/pageRequest.ts';
import { paymentSessionOf } from '../../src/shell/guards/paymentReturn.ts';
import { createCreditsDesk } from '../../src/ui/shop/online/messages/creditsDesk.ts';
import { createPaymentResultDesk } from '../../src/ui/shop/online/messages/paymentResultDesk.ts';
import { openPageShop } from '../support/pageShop.ts';
import { openWorkerTill, type WorkerTill } from './workerTill.ts';

let till: WorkerTill;
const payments: string[] = []; // the program remembers them too, to ask for their result once the cashier is back
const { shop, time } = openPageShop({
  async answer(request): Promise<RouterReply> {
    const checked = checkPageRequest(request);
    if (!checked.ok) throw new Error(checked.reason);
    const reply = await till.ask(checked.value.method, checked.value.url, checked.value.data);
    const payment = paymentSessionOf(request, reply, 0);
    if (payment) payments.push(payment.paymentId);
    return reply;
  },
});

beforeAll(async () => {
  till = await openWorkerTill();
  await till.signIn();
});
afterAll(() => till.close());

async function openMessages() {
  const banks: string[] = [];
  const desk = createCreditsDesk({
    whatsApp: shop.calls.whatsApp,
    path: '/index.html',
    goToBank: (address) => void banks.push(address),
    log: shop.log,
  });
  await desk.load();
  return { desk, banks };
}
const left = async () => (await openMessages()).desk.view().balance;

async function resultOf(paymentId: string) {
  const desk = createPaymentResultDesk({ ...shop, paymentId, getPaymentStatus: shop.calls.whatsApp.getPaymentStatus });
  const checked = desk.check();
  await till.until(() => desk.view().result !== null);
  const { shows } = desk.view();
  return { desk, shows, checked };
}

it('the credits for messages add up even when the bank’s page was closed early', async () => {
  const before = (await left()) ?? Number.NaN;
  const { desk, banks } = await openMessages();
  await desk.buy();
  await desk.buy(); // the first page was closed before anything was paid
  expect([banks.length, new Set(payments).size]).toEqual([2, 2]);
  const [abandoned = '', paid = ''] = payments;

  const open = await resultOf(paid);
  expect([open.shows, await left()]).toEqual(['pending', before]);
  await till.cloud.steer('POST', '/payment', { paymentId: paid }); // paid, and the page closed before it led back
  await till.until(async () => {
    await time.advance(3000);
    return open.desk.view().shows === 'paid';
  });
  desk.comeBack();
  await till.until(() => desk.view().balance === before + 500);

  const bill = till.bill([['milk', 1]]);
  await till.ask('POST', '/v3/Sales/Order/Create', bill);
  await till.uploaded();
  const stored = await till.onCloud('order', String(bill.uuid));
  const receipt = { salesOrderId: isRecord(stored) ? stored.id : 0, countryCode: '91', mobileNumber: '9845011276' };
  expect(await till.ask('POST', '/v3/Sales/Order/SendWhatsAppReceipt', receipt)).toMatchObject({ ok: true });

  expect((await resultOf(abandoned)).shows).toBe('pending');
  expect(await left()).toBe(before + 500 - 1);
});
