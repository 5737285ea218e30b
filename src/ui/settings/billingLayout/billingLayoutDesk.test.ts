import { setImmediate as settled } from 'node:timers/promises';
import { expect, test } from 'vitest';
import { accepted, offline, openPageShop } from '../../../../test/support/pageShop.ts';
import type { DesktopRequest, RouterReply } from '../../../contracts/requests.ts';
import { createBillingLayoutDesk } from './billingLayoutDesk.ts';

const SAVED = { 'GENERAL.BILLINGLAYOUTINDB': '1', 'GENERAL.BILLINGLAYOUTSAVED': '1' };
const LAYOUT = '/v3/Manage/EditBillingLayoutSetting';

interface Server {
  readonly settings?: Readonly<Record<string, string>>;
  readonly stored?: Readonly<Record<string, string>>;
  readonly save?: (body: unknown) => RouterReply | Promise<RouterReply>;
}

/** The server starts with the settings that the till has stored; `saved` collects the requests to save. */
function openDesk({ settings = SAVED, stored, save = () => accepted() }: Server = {}) {
  const saved: unknown[] = [];
  const answer = ({ url, data }: DesktopRequest) => {
    if (url !== LAYOUT) return accepted({ data: Object.entries(settings).map(([name, value]) => ({ name, value })) });
    saved.push(data);
    return save(data);
  };
  const { shop } = openPageShop({ answer, settings, ...(stored && { stored }) });
  return { desk: createBillingLayoutDesk(shop), shop, saved };
}

test('a changed setting shows at once, and is saved without the others', async () => {
  const { desk, saved } = openDesk();
  const done = desk.set({ showStockOnCard: true });
  expect(desk.view().layout.showStockOnCard).toBe(true);
  await done;
  await desk.set({ changeDueToast: true });
  expect(saved).toEqual([{ showStockOnCard: true }, { changeDueDisplay: 1 }]);
  expect(desk.view().outcome).toMatchObject({ isSaved: true });
});

test('the first save stores this till’s choices for the whole shop', async () => {
  const { desk, saved } = openDesk({
    settings: { ...SAVED, 'GENERAL.BILLINGLAYOUTSAVED': '0' },
    stored: { posShowPriceOnCard: '0', paymentSuccessDesign: '4' },
  });
  await desk.set({ showPriceOnCard: true });
  expect(saved[0]).toMatchObject({ showPriceOnCard: true, paymentSuccessDesign: 4, cartShowUnit: true });
});

test('a failed save takes back its own change and no other', async () => {
  const refuseStock = (body: unknown) => (JSON.stringify(body).includes('Stock') ? offline : accepted());
  const { desk } = openDesk({ save: refuseStock });
  const first = desk.set({ showStockOnCard: true });
  const second = desk.set({ showBarcodeOnCard: true });
  await first;
  expect(desk.view()).toMatchObject({ layout: { showStockOnCard: false, showBarcodeOnCard: true }, outcome: { isSaved: false } });
  await second;
  expect(desk.view().layout.showBarcodeOnCard).toBe(true);
});

test('while the server can’t store the layout, only the choice of the billing screen is saved', async () => {
  const { desk, saved } = openDesk({ settings: {} });
  await desk.set({ showPriceOnCard: false });
  expect(desk.view()).toMatchObject({ layout: { showPriceOnCard: true }, outcome: { text: 'settingsScreens.notReady' } });
  await desk.set({ homeScreenLayoutType: 2 });
  expect(saved).toEqual([{ homeScreenLayoutType: 2 }]);
});

test.each([
  ['45', 30],
  ['', 1],
  ['0', 1],
  ['3', null],
])('"%s" typed as the seconds saves %j', async (typed, seconds) => {
  const { desk, saved } = openDesk();
  desk.typeSeconds(typed);
  await desk.settleSeconds();
  expect(saved).toEqual(seconds === null ? [] : [{ autoRedirectSeconds: seconds }]);
  expect(desk.view().seconds).toBe(String(seconds ?? 3));
});

test('the automatic return to sales is switched on again with its last seconds', async () => {
  const { desk, saved } = openDesk({ settings: { ...SAVED, 'GENERAL.AUTOREDIRECTSECONDS': '12' } });
  await desk.switchRedirect(false);
  await desk.switchRedirect(true);
  expect(saved).toEqual([{ autoRedirectSeconds: 0 }, { autoRedirectSeconds: 12 }]);
});

test('settings that arrive late overwrite nothing that was changed meanwhile', async () => {
  const { desk, shop } = openDesk();
  desk.open();
  shop.settings.storeBusinessSettings({ ...SAVED, 'GENERAL.SHOWSTOCKONCARD': '1' });
  void desk.set({ showPriceOnCard: false });
  await settled();
  expect(desk.view().layout).toMatchObject({ showPriceOnCard: false, showStockOnCard: false });
});

test('a choice for this till is stored here, and a failure is told', () => {
  const { desk, shop } = openDesk();
  desk.setCounter({ cardSize: 'large', rightHandUx: true });
  expect(desk.view()).toMatchObject({ counter: { cardSize: 'large', rightHandUx: true }, outcome: { isSaved: true } });
  expect(shop.display.getCardSize()).toBe('large');

  const full = openDesk();
  full.shop.store.set = () => false;
  full.desk.setCounter({ cardSize: 'small' });
  expect(full.desk.view()).toMatchObject({ counter: { cardSize: 'medium' }, outcome: { isSaved: false } });
});
