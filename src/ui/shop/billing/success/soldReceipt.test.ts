import { expect, test } from 'vitest';
import { receiptBusinessHeader } from '../../../../rules/shop/receipts/businessHeader.ts';
import { createSoldReceipt } from './soldReceipt.ts';

const SHOP = receiptBusinessHeader({ businessName: 'Green Mill', businessPhone: '080 1' });
const settled = () => new Promise((done) => setImmediate(done));

function receiptOf(business: typeof SHOP | null, answer: () => Promise<typeof SHOP> = async () => SHOP) {
  const asked: string[] = [];
  const logged: string[] = [];
  const receipt = createSoldReceipt({
    business,
    getBusinessDetail: () => {
      asked.push('business');
      return answer();
    },
    log: (event) => void logged.push(event),
  });
  receipt.open?.();
  return { receipt, asked, logged };
}

test('a receipt prints by itself only once, and again whenever the cashier asks', async () => {
  const { receipt, asked } = receiptOf(SHOP);
  let printed = 0;
  const hand = async () => {
    printed += 1;
  };
  expect([await receipt.printOnce(hand), await receipt.printOnce(hand)]).toEqual([true, false]);
  await receipt.print(hand);
  expect([printed, asked]).toEqual([2, []]);
});

test('a receipt waits for the shop’s details, and without them prints only when the cashier asks', async () => {
  const late = Promise.withResolvers<typeof SHOP>();
  const { receipt, logged } = receiptOf(null, () => late.promise);
  let printed = 0;
  const hand = async () => {
    printed += 1;
  };
  expect([await receipt.printOnce(hand), receipt.view().isReady]).toEqual([false, false]);
  late.resolve(SHOP);
  await settled();
  expect(receipt.view()).toMatchObject({ isReady: true, business: { name: 'Green Mill' } });
  expect(await receipt.printOnce(hand)).toBe(true);

  const nameless = receiptOf(null, () => Promise.reject(new Error('offline')));
  await settled();
  expect(nameless.receipt.view()).toMatchObject({ isReady: true, business: null });
  expect(await nameless.receipt.printOnce(hand)).toBe(false);
  await nameless.receipt.print(hand);
  expect([printed, logged, nameless.logged]).toEqual([2, [], ['receipt.noBusiness']]);
});

test('a second press while a receipt prints is ignored, and a failed print leaves the button usable', async () => {
  const { receipt, logged } = receiptOf(SHOP);
  const paper = Promise.withResolvers<void>();
  let printed = 0;
  const hand = () => {
    printed += 1;
    return paper.promise;
  };
  const first = receipt.print(hand);
  await receipt.print(hand);
  expect([printed, receipt.view().isPrinting]).toEqual([1, true]);
  paper.reject(new Error('no window'));
  await first;
  expect([receipt.view().isPrinting, logged]).toEqual([false, ['receipt.notPrinted']]);
});
