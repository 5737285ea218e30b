import { expect, test } from 'vitest';
import { type Answer, accepted, offline, openPageShop } from '../../../../../test/support/pageShop.ts';
import { packPerMessageText, packPriceText, usualPack, type WhatsAppPack } from '../../../../rules/shop/online/messageCredits.ts';
import { createCreditsDesk, isLow } from './creditsDesk.ts';
import { createPaymentResultDesk } from './paymentResultDesk.ts';

const PACKS = ['Starter', 'Popular', 'Best Value'].map((title, at) => ({
  whatsAppPackageId: at + 1,
  title,
  messageCount: 500,
  amount: 100,
}));
const SETTING = { enabled: true, billReceipt: true, dueReminder: false, dueReminderDays: 7 };
const ANSWERS: Readonly<Record<string, object>> = {
  Balance: { balance: 42 },
  Packs: { data: PACKS },
  History: { data: [] },
  Setting: { setting: SETTING, canEdit: true, isConfigured: true },
};
const lastOf = (url: string) => url.split('/').at(-1) ?? '';
const usual: Answer = ({ url }) => accepted(ANSWERS[lastOf(url)] ?? {});
const answered = () => new Promise(setImmediate);

async function openCredits(answer: Answer = usual) {
  const { shop, sent, logged } = openPageShop({ answer });
  const banks: string[] = [];
  const desk = createCreditsDesk({
    whatsApp: shop.calls.whatsApp,
    path: '/index.html',
    goToBank: (address) => void banks.push(address),
    log: shop.log,
  });
  desk.open?.();
  await answered();
  await answered();
  return { desk, banks, sent, logged };
}

test('a balance that fails to load is unknown, neither 0 nor low, and the rest of the page is shown', async () => {
  const { desk, logged } = await openCredits((request) => (request.url.endsWith('/Balance') ? offline : usual(request)));
  expect(desk.view()).toMatchObject({
    balance: null,
    isLoading: false,
    chosen: { title: 'Popular' },
    settings: { canEdit: true },
  });
  expect([null, 0, 20, 21].map(isLow)).toEqual([false, true, true, false]);
  expect(logged).toEqual(['messageCredits.notRead']);
});

test('a double press buys one pack, and the balance is reloaded on the return from the bank’s page', async () => {
  let balance = 42;
  const { desk, banks, sent } = await openCredits((request) => {
    if (request.url.endsWith('WhatsAppRecharge')) return accepted({ paymentUrl: 'https://bank.example/9' });
    return request.url.endsWith('/Balance') ? accepted({ balance }) : usual(request);
  });
  const before = sent.length;
  desk.comeBack(); // not from the bank's page
  await Promise.all([desk.buy(), desk.buy()]);
  expect(sent.slice(before).map(({ data }) => data)).toEqual([
    { packageId: 2, returnURL: 'app://zelmar/index.html#whatsapp-payment-result' },
  ]);
  expect([banks, desk.view().isBuying]).toEqual([['https://bank.example/9'], false]);
  balance = 542;
  desk.comeBack();
  await answered();
  expect(desk.view().balance).toBe(542);
});

test.each<[what: string, answer: object | null, problem: unknown]>([
  ['leads to a page that anybody can read along', { paymentUrl: 'http://bank.example/9' }, 'subscription.sessionFailed'],
  ['names no page, but says why', { message: 'Not today' }, { words: 'Not today' }],
  ['names no page', {}, 'subscription.sessionFailed'],
  ['never came', null, { words: expect.any(String) }],
])('nobody is sent to the bank when the answer %s', async (_, answer, problem) => {
  const { desk, banks } = await openCredits((request) =>
    request.url.endsWith('WhatsAppRecharge') ? (answer ? accepted(answer) : offline) : usual(request),
  );
  await desk.buy();
  expect([banks, desk.view().problem, desk.view().isBuying]).toEqual([[], problem, false]);
});

test('a switch changes at once, blocks the others while it is saved, and goes back when that fails', async () => {
  const { desk, sent } = await openCredits((request) => (request.url.endsWith('/Save') ? offline : usual(request)));
  const saved = desk.set({ enabled: false });
  void desk.set({ billReceipt: false });
  expect(desk.view().settings?.setting.enabled).toBe(false);
  await saved;
  expect(desk.view()).toMatchObject({ settings: { setting: SETTING }, problem: { words: expect.any(String) } });
  expect(sent.filter(({ url }) => url.endsWith('/Save')).map(({ data }) => data)).toEqual([{ ...SETTING, enabled: false }]);
});

test('a switch keeps settings that somebody else has changed since the page was opened', async () => {
  let setting = SETTING;
  const { desk, sent } = await openCredits((request) =>
    request.url.endsWith('/Setting') ? accepted({ setting, canEdit: true, isConfigured: true }) : usual(request),
  );
  setting = { ...SETTING, dueReminder: true };
  await desk.set({ billReceipt: false });
  expect(sent.at(-1)).toMatchObject({ data: { dueReminder: true, billReceipt: false } });
});

test('a user who may only read the settings can’t change them', async () => {
  const readOnly: Answer = (request) =>
    request.url.endsWith('/Setting') ? accepted({ setting: SETTING, canEdit: false }) : usual(request);
  const { desk, sent } = await openCredits(readOnly);
  await desk.set({ enabled: false });
  expect([desk.view().settings?.setting, sent.some(({ url }) => url.endsWith('/Save'))]).toEqual([SETTING, false]);
});

test('packs show their price, and the popular one is preselected', () => {
  const pack: WhatsAppPack = { ...PACKS[0]!, amountDisplay: null, perMessage: null };
  expect([packPriceText({ ...pack, amount: 199 }), packPriceText({ ...pack, amountDisplay: '₹1,99' })]).toEqual([
    '₹199',
    '₹1,99',
  ]);
  expect([packPerMessageText(pack), packPerMessageText({ ...pack, messageCount: 0 })]).toEqual(['₹0.20', null]);
  const titled = (...titles: string[]) => usualPack(titles.map((title) => ({ ...pack, title })))?.title;
  expect([titled('A', 'B', 'Popular'), titled('A', 'B', 'C'), titled('A'), titled()]).toEqual(['Popular', 'B', 'A', undefined]);
});

function openResult(answer: Answer, paymentId: string | null = '9') {
  const { shop, sent, time } = openPageShop({ answer });
  const desk = createPaymentResultDesk({ ...shop, paymentId, getPaymentStatus: shop.calls.whatsApp.getPaymentStatus });
  const close = desk.open?.() ?? (() => undefined);
  return { desk, sent, time, close };
}
const status = (code: number) => accepted({ paymentId: 9, status: code, amount: 199 });

test('a pending payment is checked twenty times, is never shown as failed, and can still turn out paid', async () => {
  let reply = status(1);
  const { desk, sent, time } = openResult(() => reply);
  await time.advance(10 * 60_000);
  expect([sent.length, desk.view()]).toEqual([20, expect.objectContaining({ shows: 'pending', isChecking: false })]);
  reply = offline;
  await desk.check();
  expect(desk.view()).toMatchObject({ shows: 'pending', isChecking: false, problem: null });
  reply = status(4);
  await desk.check();
  expect(desk.view()).toMatchObject({ shows: 'paid', isChecking: false, result: { paymentId: '9', amount: 199 } });
});

test.each<[what: string, answer: Answer, paymentId: string | null, shows: string, problem: string | null]>([
  ['that failed', () => status(3), '9', 'failed', null],
  ['that nobody can tell about', () => offline, '9', 'error', 'waVerifyFailed'],
  ['without a number', () => status(4), null, 'error', 'noPaymentId'],
])('the result page reports a payment %s', async (_, answer, paymentId, shows, problem) => {
  const { desk, time } = openResult(answer, paymentId);
  await time.advance(1500);
  expect(desk.view()).toMatchObject({ shows, problem, isChecking: false });
});

test('a closed result page sends no more requests', async () => {
  const { sent, time, close } = openResult(() => status(1));
  await time.advance(0);
  close();
  await time.advance(60_000);
  expect(sent).toHaveLength(1);
});
