// Settings of one business, changed at two tills with one cloud: they hold at this till at once, and at the other one after its next start
// at the latest. Neither owner undoes what the other has set.

import { randomUUID } from 'node:crypto';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { DEMO_ROLES } from '../../sandbox/demo/people.ts';
import { OWNER_ROLE_ID } from '../../sandbox/state/records.ts';
import { readLoyaltyConfig } from '../../src/rules/shop/customers/loyaltySettings.ts';
import { isRecord } from '../../src/rules/values.ts';
import type { Shop } from '../../src/ui/base/shop.ts';
import { createGeneralDesk } from '../../src/ui/settings/general/generalDesk.ts';
import { createPrefixDesk } from '../../src/ui/settings/general/prefixDesk.ts';
import { createLoyaltyDesk } from '../../src/ui/settings/loyalty/loyaltyDesk.ts';
import { codeRulesOf } from '../../src/ui/shop/products/form/productProblems.ts';
import { createRefundDesk } from '../../src/ui/shop/refunds/refundDesk.ts';
import { refundPreviewOf } from '../../src/ui/shop/refunds/refundPreview.ts';
import { cartBody } from '../support/cart.ts';
import { openPageShop } from '../support/pageShop.ts';
import { openWorkerTill, type WorkerTill } from './workerTill.ts';

const tills: WorkerTill[] = [];
beforeAll(async () => {
  const first = await openWorkerTill();
  tills.push(first, await openWorkerTill({ cloud: first.cloud, time: first.time, device: 'till-2' }));
  const owner = DEMO_ROLES.find(({ roleId }) => roleId === OWNER_ROLE_ID);
  await first.cloud.steer('POST', '/permissions', { roleId: 2, functionCode: owner?.functionCode }); // gives Ravi an owner's rights
  await first.signIn();
  await tills[1]?.signIn('ravi@banyan.example');
});
afterAll(async () => {
  for (const till of tills.reverse()) await till.close();
});

/** The page as it is after the program has started. */
async function openPage(till: WorkerTill): Promise<Shop> {
  const { shop } = openPageShop({ answer: till.request });
  await shop.calls.settings.refreshBusinessSettings();
  return shop;
}

async function openSettings(till: WorkerTill) {
  const shop = await openPage(till);
  const [general, loyalty] = [createGeneralDesk(shop), createLoyaltyDesk(shop)];
  await Promise.all([general.load(), loyalty.load()]);
  return { shop, general, loyalty, prefix: createPrefixDesk(shop) };
}

/** What the screens read from the settings. */
const seenAt = ({ money, dates, settings }: Shop) => ({
  amount: money.formatMoney(1.5),
  time: dates.formatDateTimeText('2026-01-05 20:00:00'),
  roundOff: settings.roundOffSetting(),
  hasDiningOptions: settings.isDiningOptionEnabled(),
  hasOpenBills: settings.isSaveOrderEnabled(),
  sellsWhatIsGone: settings.isNegativeStockAlertOn(),
  ...codeRulesOf(null, settings),
  points: readLoyaltyConfig(settings.businessSettingsOrEmpty()),
});

/** Refunds a whole bill on a page that hasn't loaded the settings yet; returns the amount that was shown and the one that was booked. */
async function refundAll(till: WorkerTill, bill: { readonly uuid: unknown }): Promise<object> {
  let refund: unknown;
  const { shop } = openPageShop({
    async answer(request) {
      const reply = await till.request(request);
      if (request.url.endsWith('/Refund') && reply.ok && isRecord(reply.data)) refund = reply.data.salesOrder;
      return reply;
    },
  });
  const desk = createRefundDesk({ ...shop, newUuid: randomUUID, orderId: String(bill.uuid), onDone: () => undefined });
  desk.open?.();
  await till.until(() => !desk.view().isLoading);
  desk.write('Torn');
  desk.tick(0);
  expect(await desk.submitRefund(), JSON.stringify(desk.view().problem)).toBe(true);
  const { sold, lines } = desk.view();
  const rules = { roundOffMode: shop.settings.roundOffSetting(), decimals: shop.money.getMoneyDecimals() };
  return { shown: sold && refundPreviewOf(sold, lines, rules).total, booked: isRecord(refund) && refund.netPrice };
}

test('when two owners change different settings at the same time, all changes apply at both tills', async () => {
  const [here, there] = tills as [WorkerTill, WorkerTill];
  const [asha, ravi] = [await openSettings(here), await openSettings(there)];
  expect(seenAt(asha.shop)).toMatchObject({ amount: '₹1.50', time: '06-Jan-2026 01:30 AM', points: { earnPercent: 1 } });

  await ravi.general.set({ currencySymbol: 'KWD' });
  await Promise.all([ravi.general.set({ enableSaveOrder: false }), ravi.general.set({ barCodeRequired: true })]);
  ravi.loyalty.type('loyaltyPercentage', '2.5');
  await ravi.loyalty.save();
  await asha.general.set({ decimalPlaces: 3 });
  await asha.general.set({ timeZoneId: '73' });
  await asha.general.set({ roundOffMode: 0 });
  await asha.general.set({ enableDiningOption: false });
  await asha.general.set({ enableNegativeStockAlert: false });
  asha.loyalty.type('loyaltyMinRedeem', '');
  await asha.loyalty.save();

  const set = {
    amount: 'KWD 1.500',
    time: '05-Jan-2026 11:00 PM',
    roundOff: 0,
    hasDiningOptions: false,
    hasOpenBills: false,
    sellsWhatIsGone: false,
    barcodeRequired: true,
    skuRequired: false,
    points: { earnPercent: 2.5, minRedeem: 0, maxRedeemPercent: 50, expiryMonths: 12, ready: true },
  };
  expect(seenAt(asha.shop)).toEqual(set);
  const opened = await openPage(there);
  await expect.poll(() => seenAt(opened)).toEqual(set); // the settings stored before may come first, and a busy server’s answer later

  for (const till of tills) {
    const bill = cartBody({ lines: [{ quantity: 1, sellingPrice: 1.235 }], decimals: 3 });
    await till.ask('POST', '/v3/Sales/Order/Create', bill);
    expect(await refundAll(till, bill)).toEqual({ shown: 1.235, booked: 1.235 });
  }
});

test('a new prefix applies to the next invoice, and leaves the layout of the receipts unchanged', async () => {
  const [here, there] = tills as [WorkerTill, WorkerTill];
  for (const till of tills) await till.uploaded(); // each uploaded bill takes an invoice number
  const { shop, prefix } = await openSettings(here);
  const other = await openPage(there);
  await other.calls.settings.editReceiptSettings({ paddingTop: 7, termsAndConditions: 'No returns' });
  prefix.type(' KW/ ');
  await prefix.save();
  expect(prefix.view()).toMatchObject({ typed: 'KW/', problem: null, outcome: { isSaved: true } });
  expect(shop.receipt.readReceiptSettings()).toMatchObject({ paddingTop: 7, termsAndConditions: 'No returns' });

  const bill = there.bill([['milk', 1]]);
  await there.ask('POST', '/v3/Sales/Order/Create', bill);
  await there.uploaded();
  expect(await there.onCloud('order', String(bill.uuid))).toMatchObject({
    fields: { invoiceNo: `KW/${prefix.view().nextSequence}` },
  });
});
