import { beforeEach, describe, expect, it, test } from 'vitest';
import { createManualTime, type ManualTime } from '../../../test/support/manualTime.ts';
import type { RouterReply } from '../../contracts/requests.ts';
import { type FakePlatform, openFake, type PageWindow, type Rules } from '../../platform/index.ts';
import type { GuardProfile } from './guardProfile.ts';
import { createOutsideLinks, externalConfirmText, isDownloadPageUrl } from './outsideLinks.ts';
import { createPageRules } from './pageRules.ts';
import { createPaymentReturn, type PaymentReturn, paymentSessionOf } from './paymentReturn.ts';

const shop: GuardProfile = {
  name: 'prod',
  apiOrigin: 'https://api.shop.example',
  apiBasePath: '',
  pushEnabled: true,
  allowedOrigins: ['https://api.shop.example'],
  userDataDir: '/data',
  helpUrl: 'https://zelmar.example/guide',
  storeBase: 'https://store.example:8443/s',
  imageOrigins: [],
  paymentOrigins: [],
  downloadOrigins: ['https://get.example'],
  otherApps: [],
};
const RECHARGE = { method: 'POST', url: '/v1/Pay/WhatsAppRecharge' };
const started = (paymentId: string, paymentUrl: string): RouterReply => ({
  ok: true,
  data: { code: '0', data: { paymentId, paymentUrl } },
});

let time: ManualTime;
let desk: FakePlatform;
let window: PageWindow;
let online: boolean;
let payments: PaymentReturn;
let rules: Rules;
let opened: string[]; // the program's own windows

function rulesOf(profile: GuardProfile): Rules {
  const shared = { dialogs: desk.dialogs, appWindow: () => window, clock: time.clock, log: () => {} };
  payments = createPaymentReturn(shared);
  const links = createOutsideLinks({
    ...shared,
    profile,
    outside: desk.outside,
    isOnline: () => online,
    opened: payments.opened,
  });
  return createPageRules({
    profile,
    hasFonts: false,
    links,
    payments,
    downloads: { download: () => null, downloaded: () => {} },
    openProblems: () => opened.push('problems'),
    openAppPage: (url) => opened.push(url),
    adoptPrintWindow: () => {},
  });
}

beforeEach(async () => {
  time = createManualTime();
  desk = openFake();
  window = await desk.windows.open({ url: 'app://zelmar/', title: '', width: 1, height: 1 });
  online = true;
  opened = [];
  rules = rulesOf(shop);
});

const go = (url: string, mainFrame = true) => rules.navigate(url, { window, url: window.url(), mainFrame });
const open = (url: string) => rules.open(url, { window, url: window.url(), mainFrame: true });
const settled = () => time.advance(0);
const of = (name: string) => desk.calls.filter((call) => call.name === name).map(({ args }) => args);
const boxes = () => of('dialogs.box').map(([parent, box]) => ({ ...(box as { message: string; detail?: string }), parent }));
const outside = () => of('outside.openAddress').flat();

describe('a link to the outside', () => {
  it('opens in the browser after the user agrees, and never in the till', async () => {
    desk.answers.box.push(1);
    expect([go('https://wa.me/49?text=Hi'), open('https://wa.me/50')]).toEqual([false, 'none']);
    await settled();
    expect(outside()).toEqual(['https://wa.me/49?text=Hi']);
    expect(boxes()).toMatchObject([
      { parent: window, buttons: ['Cancel', 'Open'], defaultId: 0, cancelId: 0 },
      { parent: window },
    ]);
  });

  it('is not offered without internet', async () => {
    online = false;
    go('https://wa.me/49');
    await settled();
    expect([boxes().map((box) => box.message), outside()]).toEqual([['Needs internet'], []]);
  });

  it('in a frame inside a page is stopped without a message', async () => {
    expect([go('https://wa.me/49', false), go('app://zelmar/help/', false), go('https://news.example/', false)]).toEqual([
      false,
      false,
      false,
    ]);
    await settled();
    expect(boxes()).toEqual([]);
  });

  it('to an unknown site shows why it does not open, once for several quick clicks', async () => {
    expect([go('https://news.example/'), go('https://news.example/2'), go('file:///etc/passwd')]).toEqual([false, false, false]);
    await time.advance(3000);
    go('https://news.example/3');
    await settled();
    expect(boxes().map((box) => box.message)).toEqual(["This page can't open in the app.", "This page can't open in the app."]);
  });

  it('to the user guide says so when there is none', async () => {
    desk.answers.box.push(1);
    go('app://zelmar/help/printers');
    await settled();
    expect(outside()).toEqual(['https://zelmar.example/guide/']);
    rules = rulesOf({ ...shop, helpUrl: '' });
    open('app://zelmar/help');
    await settled();
    expect([boxes().at(-1)?.message, outside().length]).toEqual(['User guide', 1]);
  });

  test.each([
    ['https://api.whatsapp.com/send', 'Open WhatsApp in your browser? This needs internet.'],
    ['https://www.google.com/maps/x', 'Open the delivery address in Google Maps in your browser? This needs internet.'],
    ['https://zelmar.example/guide/', 'Open the user guide (zelmar.example) in your browser? This needs internet.'],
    ['https://store.example:8443/s/a', 'Open your store page (store.example:8443) in your browser? This needs internet.'],
    ['https://pay.example/x', 'Open pay.example in your browser? This needs internet.'],
    ['nonsense', 'Open  in your browser? This needs internet.'],
  ])('is described in the question before it opens: %s', (url, text) => {
    expect(externalConfirmText(url, shop)).toBe(text);
  });

  test.each([
    ['https://get.example/zelmar', true],
    ['https://api.shop.example/download', true],
    ['http://get.example/zelmar', false],
    ['https://get.example@evil.example/', false],
  ])('%s offers new versions: %s', (url, offers) => {
    expect(isDownloadPageUrl(url, shop)).toBe(offers);
  });
});

it('the program’s own pages open in its own windows, and an empty window is one to print from', () => {
  const urls = [
    'app://zelmar/sync-problems/index.html',
    'APP://zelmar/sync-problems/',
    'app://zelmar/index.html',
    'about:blank',
    'https://x.example',
  ];
  expect([urls.map(open), opened]).toEqual([
    ['none', 'none', 'none', 'print', 'none'],
    ['problems', 'problems', 'app://zelmar/index.html'],
  ]);
});

describe('a payment', () => {
  const GATEWAY = 'https://gateway.example/pay?id=7#/step1';

  test.each<[string, object, RouterReply, string | null]>([
    [
      'beside the reply',
      { ...RECHARGE, url: '/V1/pay/whatsapprecharge?x=1' },
      { ok: true, data: { paymentID: 7, paymentUrl: GATEWAY } },
      '7',
    ],
    ['inside the reply', RECHARGE, started('a_B-7', GATEWAY), 'a_B-7'],
    ['on this computer', RECHARGE, started('7', 'http://localhost:99/x'), '7'],
    ['asked, not started', { ...RECHARGE, method: 'GET' }, started('7', GATEWAY), null],
    ['of another route', { ...RECHARGE, url: '/v1/Pay/Other' }, started('7', GATEWAY), null],
    ['refused', RECHARGE, { ok: false, error: { message: '', type: 'API_ERROR', errorList: null, code: null } }, null],
    ['with a long id', RECHARGE, started('7'.repeat(65), GATEWAY), null],
    ['with a path as id', RECHARGE, started('../7', GATEWAY), null],
    ['without security', RECHARGE, started('7', 'http://gateway.example/x'), null],
    ['with a login', RECHARGE, started('7', 'https://u:p@gateway.example/x'), null],
    ['of a script', RECHARGE, started('7', 'javascript:alert(1)'), null],
  ])('is remembered only when it was really started: %s', (_, request, reply, paymentId) => {
    expect(paymentSessionOf({ ...RECHARGE, ...request }, reply, 5)?.paymentId ?? null).toBe(paymentId);
  });

  async function pay(): Promise<void> {
    payments.remember(RECHARGE, started('7', GATEWAY));
    desk.answers.box.push(1);
    go(GATEWAY);
    await settled();
  }

  it('opens its page, and the user is asked about it when he comes back', async () => {
    await pay();
    expect(outside()).toEqual([GATEWAY]);
    time.setWall(time.clock.now() - 60_000); // the computer sets its clock

    await payments.askPaymentReturn(); // "Not yet"
    await payments.askPaymentReturn(); // called again by the focus that returns when the box closes
    expect(boxes()).toHaveLength(2);
    await time.advance(2000);
    desk.answers.box.push(1); // "I have paid"
    await Promise.all([payments.askPaymentReturn(), payments.askPaymentReturn()]);
    expect(window.url()).toBe('app://zelmar/index.html?paymentID=7#whatsapp-payment-result');
    await time.advance(2000);
    await payments.askPaymentReturn();
    expect(boxes()).toHaveLength(3);
  });

  it('is not asked about after half an hour, or when its page never opened', async () => {
    payments.remember(RECHARGE, started('8', 'https://gateway.example/8'));
    await pay();
    await time.advance(30 * 60_000 + 1);
    await payments.askPaymentReturn();
    expect([boxes().length, payments.pages()]).toEqual([1, []]);
  });

  it('replaces an earlier try with the same id, and only the last five are remembered', () => {
    for (const id of ['1', '2', '3', '4', '5', '2', '6'])
      payments.remember(RECHARGE, started(id, `https://gateway.example/${id}`));
    expect(payments.pages().map((page) => page.at(-1))).toEqual(['3', '4', '5', '2', '6']);
  });
});
