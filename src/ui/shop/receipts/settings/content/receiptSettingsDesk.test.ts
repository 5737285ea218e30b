import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Sandbox, startSandbox } from '../../../../../../sandbox/startSandbox.ts';
import { createTestTill, type TestTill } from '../../../../../../sandbox/testTill.ts';
import { accepted, offline, openPageShop } from '../../../../../../test/support/pageShop.ts';
import { openPaperShop } from '../../../../../../test/support/papers/papers.ts';
import { sellEverything } from '../../../../../../test/support/papers/sales.ts';
import type { DesktopRequest, RouterReply } from '../../../../../contracts/requests.ts';
import type { ReceiptSettings } from '../../../../base/settings/receiptLayout.ts';
import { sampleBill } from '../preview/sampleBill.ts';
import { createReceiptSettingsDesk } from './receiptSettingsDesk.ts';

let cloud: Sandbox;
let server: TestTill;
beforeAll(async () => {
  cloud = await startSandbox({ port: 0, seed: 1 });
  server = createTestTill(cloud, 'till');
  await server.signIn();
});
afterAll(() => cloud.stop());

/** The settings page, answered by a till of the demo shop. */
async function openAtShop() {
  const answer = async ({ method, url, data }: DesktopRequest): Promise<RouterReply> => {
    const { body } = await server.send(method, url, data);
    return { ok: true, data: body };
  };
  const { shop } = openPageShop({ answer });
  const desk = createReceiptSettingsDesk(shop);
  await desk.load();
  return { desk, shop };
}

test('every switch changes the preview at once, and the next receipts the same way', async () => {
  const { desk, shop } = await openAtShop();
  const paper = await openPaperShop();
  const { order } = sellEverything(paper, { receiptNumber: '10494' });
  const sold = [order, { ...order, note: `Online #17 · ${order.note}` }];
  const printed = (settings: ReceiptSettings) => sold.map((bill) => paper.draw({ order: bill, settings }));
  const drawn = (settings: ReceiptSettings) => {
    const bill = sampleBill({ phoneCode: '91', taxWord: 'GST', paidAt: '2026-12-30T08:17:00Z' }, settings);
    return paper.draw({ order: bill, settings });
  };

  const { autoPrint, autoPrintShiftClose, ...ofReceipts } = shop.receipt.readReceiptSettings();
  const switches = Object.entries(ofReceipts).filter(([, value]) => typeof value === 'boolean');
  expect(switches.length).toBeGreaterThan(0);
  const dead: string[] = [];
  for (const [name, value] of switches) {
    const before = { preview: drawn(desk.view().settings), next: printed(shop.receipt.readReceiptSettings()) };
    const saving = desk.set({ [name]: !value });
    const preview = drawn(desk.view().settings);
    await saving;
    const next = shop.receipt.readReceiptSettings();
    const isShown = preview !== before.preview && printed(next).join() !== before.next.join();
    if (!isShown || drawn(next) !== preview) dead.push(name);
  }
  expect(dead).toEqual([]);
});

test('settings saved one after the other from two open pages keep each other’s changes', async () => {
  const [one, other] = [await openAtShop(), await openAtShop()];
  const { showCustomerPhone, showItemCode } = one.desk.view().settings;
  await one.desk.set({ showCustomerPhone: !showCustomerPhone });
  one.desk.type('footer', ' Come again ');
  await one.desk.saveTexts();
  await other.desk.set({ showItemCode: !showItemCode });
  other.desk.type('receiptTitle', 'Bill of supply');
  await other.desk.saveTexts();
  const { shop } = await openAtShop();
  expect(shop.receipt.readReceiptSettings()).toMatchObject({
    showCustomerPhone: !showCustomerPhone,
    footer: 'Come again',
    showItemCode: !showItemCode,
    receiptTitle: 'Bill of supply',
  });
});

const SETTINGS = { 'RECEIPT.FOOTER': 'Thank you', 'RECEIPT.ENABLECUSTOMERPHONE': '1', 'RECEIPT.LAYOUTINDB': '1' };

/** The server answers with the stored settings; `saved` collects what it is asked to save. */
function openDesk(save: (body: unknown) => RouterReply = () => accepted(), read?: RouterReply) {
  const saved: unknown[] = [];
  const rows = Object.entries(SETTINGS).map(([name, value]) => ({ name, value }));
  const answer = ({ method, data }: DesktopRequest) => {
    if (method === 'GET') return read ?? accepted({ data: rows });
    saved.push(data);
    return save(data);
  };
  const { shop } = openPageShop({ answer, settings: SETTINGS });
  return { desk: createReceiptSettingsDesk(shop), saved };
}

test('a switch saves no text that is still being typed, and what is typed during a save stays', async () => {
  const { desk, saved } = openDesk();
  desk.type('footer', 'Half a sen');
  await desk.set({ showCustomerPhone: false });
  expect(saved).toEqual([expect.objectContaining({ footer: 'Thank you', showCustomerPhone: false })]);
  expect(desk.view()).toMatchObject({ settings: { footer: 'Half a sen' }, unsavedTexts: ['footer'] });
  const saving = desk.saveTexts();
  desk.type('footer', 'Half a sentence');
  await saving;
  expect(desk.view()).toMatchObject({ settings: { footer: 'Half a sentence' }, unsavedTexts: ['footer'] });
});

test('a text of blanks alone doesn’t count as a change', () => {
  const { desk } = openDesk();
  desk.type('receiptTitle', '  ');
  expect(desk.view().unsavedTexts).toEqual([]);
});

test('only the change that the server refuses is undone', async () => {
  const { desk } = openDesk((body) => accepted(JSON.stringify(body).includes('"showCustomerPhone":false') ? { code: -1 } : {}));
  const refused = desk.set({ showCustomerPhone: false });
  const next = desk.set({ showItemCode: true });
  expect(desk.view().settings).toMatchObject({ showCustomerPhone: false, showItemCode: true });
  await refused;
  expect(desk.view()).toMatchObject({
    settings: { showCustomerPhone: true, showItemCode: true },
    outcome: { isSaved: false, text: { words: 'Operation failed. Please try again.' } },
  });
  await next;
  expect(desk.view()).toMatchObject({ settings: { showItemCode: true }, outcome: { isSaved: true } });
});

test.each([
  ['the server can’t be reached', offline],
  ['only an old copy answers', accepted({ data: [] }, { stale: true, source: 'cache' })],
])('while %s nothing is sent, neither a switch nor a logo', async (_, read) => {
  const { desk, saved } = openDesk(undefined, read);
  await desk.set({ showItemCode: true });
  expect(desk.view().outcome).toMatchObject({ text: { words: expect.stringContaining('needs the internet') } });
  await desk.setLogo('data:image/png;base64,AA==');
  expect(desk.view().outcome).toMatchObject({ text: 'settingsScreens.logoOffline' });
  expect(saved).toEqual([]);
});

test('a till that knows no settings shows none, until the server gives them', async () => {
  let reply = offline;
  const { shop, time } = openPageShop({ answer: () => reply });
  const desk = createReceiptSettingsDesk(shop);
  await desk.load();
  expect(desk.view().state).toBe('missing');
  reply = accepted({ data: [{ name: 'RECEIPT.FOOTER', value: 'Thank you' }] });
  await time.advance(20_000);
  await desk.load();
  expect(desk.view()).toMatchObject({ state: 'ready', settings: { footer: 'Thank you' } });
});
