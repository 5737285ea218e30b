import { expect, test } from 'vitest';
import { type Answer, accepted, offline, openPageShop } from '../../../../../test/support/pageShop.ts';
import { makeApiErrorShape, RESULT_UNKNOWN_CODE, WORKER_RESTARTING } from '../../../../contracts/requests.ts';
import { changedCustomer, readCustomer } from '../../../../rules/shop/customers/customerRecord.ts';
import { createEmailReceipt } from './emailReceipt.ts';
import { createWhatsAppReceipt } from './whatsAppReceipt.ts';

const GET = '/v3/Sales/Order/Get/';
const FRESH = { salesOrderId: null, uuid: 'b1' }; // what the till knows of a bill that it has just saved
const KNOWN = { salesOrderId: 5120, uuid: 'b1' };
const MEERA = readCustomer({ email: ' meera@example.com ', mobileNumberCountryCode: 91, mobileNumber: '9845011276' });

function openSending(answer?: Answer, uploadNow = async () => {}) {
  const { shop, sent, logged, time } = openPageShop(answer && { answer });
  const { timers, log } = shop;
  const deps = { orders: shop.calls.orders, uploadNow, timers, log };
  return {
    time,
    email: createEmailReceipt(deps),
    whatsApp: createWhatsAppReceipt({ ...deps, shopPhoneCode: () => '971' }),
    sent: () => sent.map(({ url, data }) => [url, data ?? null]),
    logged,
  };
}

test.each([
  ['', 'payment.emailRequired'],
  ['   ', 'payment.emailRequired'],
  ['meera@example', 'payment.invalidEmail'],
  ['meera nair@example.com', 'payment.invalidEmail'],
  ['@example.com', 'payment.invalidEmail'],
])('no receipt is sent to the address "%s"', async (address, problem) => {
  const { email, sent } = openSending();
  email.ask(null);
  email.type(address);
  await email.send(KNOWN);
  expect([email.view().problem, sent()]).toEqual([problem, []]);
});

test('a waiting bill is uploaded before its receipt is sent, and the dialog says when it can’t be', async () => {
  let salesOrderId = -7; // this computer's own number for it
  let isServerThere = false;
  const { email, sent } = openSending(
    ({ url }) => accepted(url.startsWith(GET) ? { salesOrder: { salesOrderId } } : {}),
    async () => {
      if (isServerThere) salesOrderId = 5120;
    },
  );
  email.ask(MEERA);
  await email.send(FRESH);
  expect(email.view()).toMatchObject({ emailSent: false, isSending: false, problem: 'desktop.chipNotUploadedYet' });
  isServerThere = true;
  await email.send(FRESH);
  expect(email.view()).toMatchObject({ emailSent: true, problem: null });
  expect(sent().at(-1)).toEqual(['/v3/Sales/Order/SendReceipt', { salesOrderId: 5120, email: 'meera@example.com' }]);
});

test('sending gives up after ten seconds when the upload of the bill takes longer', async () => {
  const { email, time } = openSending(
    () => accepted({ salesOrder: { salesOrderId: -7 } }),
    () => new Promise(() => {}),
  );
  email.ask(MEERA);
  void email.send(FRESH);
  await time.advance(10_000);
  expect(email.view()).toMatchObject({ isSending: false, problem: 'desktop.chipNotUploadedYet' });
});

test('a second press while a receipt is on its way sends nothing more', async () => {
  const { email, sent } = openSending();
  email.ask(MEERA);
  await Promise.all([email.send(KNOWN), email.send(KNOWN)]);
  expect(sent()).toHaveLength(1);
});

test('offline, the dialog keeps the address and says why, and starts afresh when it is opened again', async () => {
  const { email, logged } = openSending(() => offline);
  email.ask(null);
  email.type('a@b.in');
  await email.send(KNOWN);
  expect(email.view()).toMatchObject({
    show: true,
    emailAddress: 'a@b.in',
    problem: { words: expect.stringContaining('internet') },
  });
  expect(logged).toContain('receipt.notSent');
  email.ask(MEERA);
  expect(email.view()).toMatchObject({ emailAddress: 'meera@example.com', problem: null });
});

test.each([RESULT_UNKNOWN_CODE, WORKER_RESTARTING])(
  'after a lost answer, both dialogs say that the receipt may have been sent: %s',
  async (code) => {
    const unanswered = makeApiErrorShape('…', 'API_ERROR', { code });
    const { email, whatsApp } = openSending(() => ({ ok: false, error: unanswered }));
    email.ask(MEERA);
    await email.send(KNOWN);
    whatsApp.ask(MEERA);
    await whatsApp.send(KNOWN, MEERA);
    expect([email.view().problem, whatsApp.view().problem]).toEqual(['payment.receiptMaybeSent', 'payment.receiptMaybeSent']);
  },
);

test.each([
  ['91', '', 'payment.mobileRequired'],
  ['', '9845011276', 'payment.invalidMobile'],
  ['91', '0012345', 'payment.invalidMobile'], // the zeros at its start don't count
  ['91', '98450112769999', 'payment.invalidMobile'],
])('a message to +%s %s is not sent', async (countryCode, mobileNumber, problem) => {
  const { whatsApp, sent } = openSending();
  whatsApp.ask(null);
  whatsApp.type({ countryCode, mobileNumber });
  await whatsApp.send(KNOWN, null);
  expect([whatsApp.view().problem, sent()]).toEqual([problem, []]);
});

test('a customer who has turned messages off gets none, but another number does, and the credits left are shown', async () => {
  const { whatsApp, sent } = openSending(() => accepted({ remainingBalance: 41 }));
  const silent = changedCustomer(MEERA, { whatsappOptOut: true });
  whatsApp.ask(silent);
  expect(whatsApp.view()).toMatchObject({ countryCode: '91', problem: 'customers.whatsappOptedOut' });
  whatsApp.type({ mobileNumber: '09845011276' });
  await whatsApp.send(KNOWN, silent);
  expect([whatsApp.view().problem, sent()]).toEqual(['customers.whatsappOptedOut', []]);
  whatsApp.type({ mobileNumber: '9845099999' });
  await whatsApp.send(KNOWN, silent);
  expect(whatsApp.view()).toMatchObject({ sent: true, remainingBalance: 41, problem: null });
  expect(sent()).toEqual([
    ['/v3/Sales/Order/SendWhatsAppReceipt', { salesOrderId: 5120, countryCode: '91', mobileNumber: '9845099999' }],
  ]);
});

test('without a customer the number begins with the code of the shop’s country', () => {
  const { whatsApp } = openSending();
  whatsApp.ask(null);
  expect(whatsApp.view()).toMatchObject({ countryCode: '971', mobileNumber: '', problem: null });
});
