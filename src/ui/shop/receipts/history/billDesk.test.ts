import { expect, test } from 'vitest';
import { type Answer, accepted, offline, openPageShop } from '../../../../../test/support/pageShop.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import type { ServerFile } from '../../../base/serverFile.ts';
import { createBillDesk } from './billDesk.ts';

const GET = '/v3/Sales/Order/Get/';
const OWED = '/v1/Ledger/customer/8/pending-payments';
const PDF = '/v3/Sales/Order/Download';
const CREDIT = { salesOrderId: 70, uuid: 'u70', receiptNumber: '1001', status: 1, paymentStatus: 12, customerId: 8 };

function openBill(answers: Readonly<Record<string, ReturnType<Answer>>>, orderId: number | null = 70) {
  const { shop, sent, logged, time } = openPageShop({
    answer: ({ url }) => Object.entries(answers).find(([start]) => url.startsWith(start))?.[1] ?? accepted(),
  });
  const files: ServerFile[] = [];
  const desk = createBillDesk({ ...shop, orderId, saveFile: (file) => void files.push(file) });
  return { desk, files, sent, logged, time };
}
const billIs = (salesOrder: JsonRecord) => accepted({ salesOrder });

test.each<[string, JsonRecord, ReturnType<Answer>, number]>([
  ['by its number', CREDIT, accepted({ data: [{ salesOrderId: '70', pendingAmount: 418 }] }), 418],
  ['by its uuid', CREDIT, accepted({ data: [{ salesOrderId: 1, orderUUId: 'u70', pendingAmount: '418' }] }), 418],
  ['not on another bill', CREDIT, accepted({ data: [{ salesOrderId: 1, pendingAmount: 5 }] }), 0],
  ['not on a paid one', { ...CREDIT, paymentStatus: 11 }, accepted({ data: [{ salesOrderId: 70, pendingAmount: 5 }] }), 0],
  ['not on a refund', { ...CREDIT, status: 2 }, accepted({ data: [{ salesOrderId: 70, pendingAmount: 5 }] }), 0],
  ['nothing that nobody could tell', CREDIT, offline, 0],
])('the open amount of a bill is looked up: %s', async (_, salesOrder, owed, outstanding) => {
  const { desk } = openBill({ [GET]: billIs(salesOrder), [OWED]: owed });
  await desk.load();
  expect(desk.view()).toMatchObject({ bill: salesOrder, outstanding, isLoading: false, problem: null });
});

test('a payment lowers the open amount at once, before the server knows of it', async () => {
  const owed = accepted({ data: [{ salesOrderId: 70, pendingAmount: 418 }] });
  const { desk } = openBill({ [GET]: billIs(CREDIT), [OWED]: owed });
  await desk.load();
  await desk.collected('Payment received', 400.3);
  expect(desk.view()).toMatchObject({ outstanding: 17.7, done: { type: 'success', text: { words: 'Payment received' } } });
});

test('a bill that was just paid shows as paid once the payment is uploaded', async () => {
  let paymentStatus = 12;
  const syncNow = async () => {
    paymentStatus = 11;
  };
  const { shop } = openPageShop({ answer: () => accepted({ salesOrder: { ...CREDIT, paymentStatus } }), bridge: { syncNow } });
  const desk = createBillDesk({ ...shop, orderId: 70, saveFile: () => {} });
  await desk.collected('Payment received', 418);
  expect(desk.view().bill).toMatchObject({ paymentStatus: 11 });
});

test.each([
  ['that is not there', offline, 70, { words: expect.stringContaining('internet') }],
  ['without a number', accepted(), null, 'orders.noOrderId'],
  ['in an odd answer', accepted({ salesOrder: null }), 70, 'orders.failedLoadOrderDetails'],
])('a bill %s shows an error, not an empty page', async (_, answer, orderId, problem) => {
  const { desk } = openBill({ [GET]: answer }, orderId);
  await desk.load();
  expect(desk.view()).toMatchObject({ bill: null, isLoading: false, problem });
});

test('a refund of an online order takes the order’s number from the list', async () => {
  const refund = { salesOrderId: 71, receiptNumber: 'R-9', status: 2, orderSource: 2 };
  const { desk, time } = openBill({
    [GET]: billIs(refund),
    '/v3/Sales/Order/listPM': accepted({ data: [{ salesOrderId: 71, orderSource: 2, onlineOrderNo: '45' }] }),
  });
  await desk.load();
  await time.advance(0);
  expect(desk.view().bill).toMatchObject({ onlineOrderNo: '45' });
});

test.each(['was on its way', 'is looked at'])(
  'a bill that is uploaded while it %s shows its invoice number by itself',
  async (when) => {
    let isWaiting = true;
    const answers: (() => void)[] = [];
    const { shop, time, pulled } = openPageShop({
      answer() {
        const reply = billIs({ uuid: 'u1', ...(isWaiting ? { syncState: 'pending_upload' } : { invoiceNo: 'I1' }) });
        return new Promise((resolve) => answers.push(() => resolve(reply)));
      },
      bridge: { isPendingUpload: () => isWaiting },
    });
    const answerAll = async () => {
      await time.advance(0);
      for (const answer of answers.splice(0)) answer();
      await time.advance(0);
    };
    const desk = createBillDesk({ ...shop, orderId: 'u1', saveFile: () => undefined });
    desk.open?.();
    await time.advance(0);
    if (when === 'is looked at') await answerAll();
    isWaiting = false;
    pulled(0);
    await answerAll();
    await answerAll();
    expect(desk.view().bill).toMatchObject({ invoiceNo: 'I1' });
  },
);

test('a double press prints one receipt, and the result is shown', async () => {
  const { desk } = openBill({});
  let handed = 0;
  const hand = async () => {
    handed += 1;
    return { success: true };
  };
  await Promise.all([desk.printStoredReceipt(hand), desk.printStoredReceipt(hand)]);
  expect([handed, desk.view().done]).toEqual([1, { type: 'success', text: 'orders.receiptPrinted' }]);
  await desk.printStoredReceipt(async () => ({ success: false, error: 'Popup blocked' }));
  expect(desk.view().done).toEqual({ type: 'error', text: { words: 'Popup blocked' } });
  await desk.printStoredReceipt(() => Promise.reject(new Error('')));
  expect(desk.view()).toMatchObject({ isPrinting: false, done: { type: 'error', text: 'orders.failedPrintReceipt' } });
});

test('a receipt printed as soon as the page opens waits for the shop’s name', async () => {
  const { desk } = openBill({ '/v1/Business/Detail': accepted({ data: { businessName: 'Corner' } }) });
  desk.open?.();
  const names: unknown[] = [];
  await desk.printStoredReceipt(async (business) => {
    names.push(business?.name);
    return { success: true };
  });
  expect(names).toEqual(['Corner']);
});

test('a bill that is not uploaded yet can’t be downloaded, and says so', async () => {
  const { desk, files, sent } = openBill({
    [GET]: billIs({ ...CREDIT, salesOrderId: -4 }),
    [PDF]: accepted({ content: 'JVBE' }),
  });
  await desk.load();
  await desk.downloadBillPdf();
  expect(desk.view().done).toEqual({ type: 'error', text: 'desktop.chipNotUploadedYet' });
  expect([files, sent.filter(({ url }) => url === PDF)]).toEqual([[], []]);
});

test('a downloaded bill is named after its number when the server gives it no name', async () => {
  const { desk, files } = openBill({ [GET]: billIs(CREDIT), [PDF]: accepted({ content: 'JVBE' }) });
  await desk.load();
  await desk.downloadBillPdf();
  expect(files).toEqual([{ content: 'JVBE', type: 'application/pdf', name: 'receipt-1001.pdf' }]);
  expect(desk.view()).toMatchObject({ isDownloading: false, done: { type: 'success' } });
});
