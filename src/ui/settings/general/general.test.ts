import { expect, test } from 'vitest';
import { accepted, offline, openPageShop } from '../../../../test/support/pageShop.ts';
import type { DesktopRequest, RouterReply } from '../../../contracts/requests.ts';
import { generalSettingsOf } from '../../base/settings/generalSettings.ts';
import { matchingOptions } from '../../kit/choices/lists/searchList.ts';
import { currencyOptions } from './currencyOptions.ts';
import { createGeneralDesk } from './generalDesk.ts';
import { createPrefixDesk } from './prefixDesk.ts';
import { timeZoneOptions } from './timeZoneOptions.ts';

const SETTINGS = {
  'GENERAL.CURRENCYSYMBOL': 'INR',
  'GENERAL.ROUNDOFF': '1',
  'GENERAL.HOMESCREENLAYOUTTYPE': '2',
  'RECEIPT.INVOICEPREFIX': 'BC-',
  'RECEIPT.NEXTINVOICESEQ': '00015',
  'RECEIPT.FOOTER': 'Thank you',
};

/** The server has the settings that the till has stored, unless `held` gives changed ones; `saved` collects the requests to save. */
function openShop(save: (body: unknown) => RouterReply = () => accepted(), held: object = SETTINGS) {
  const saved: unknown[] = [];
  const answer = ({ method, url, data }: DesktopRequest) => {
    if (url.endsWith('/Country')) return offline;
    if (method === 'GET') return accepted({ data: Object.entries(held).map(([name, value]) => ({ name, value })) });
    saved.push(data);
    return save(data);
  };
  return { ...openPageShop({ answer, settings: SETTINGS }), saved };
}

test.each([
  ['DECIMALPLACES', '5', 'decimalPlaces', 3],
  ['DECIMALPLACES', '-1', 'decimalPlaces', 2],
  ['DECIMALPLACES', '2.5', 'decimalPlaces', 2],
  ['TIMEZONEID', '0', 'timeZoneId', ''],
  ['TIMEZONEID', 'IST', 'timeZoneId', ''],
  ['TIMEZONEID', 92, 'timeZoneId', '92'],
  ['ENABLESAVEORDER', ' ', 'enableSaveOrder', true],
  ['ENABLESAVEORDER', ' TRUE ', 'enableSaveOrder', true],
  ['ENABLESAVEORDER', 'yes', 'enableSaveOrder', false],
  ['SALESREPORTFREQUENCY', 'often', 'salesReportFrequency', 0],
] as const)('the setting %s "%s" is read as a valid value', (name, value, field, read) => {
  expect(generalSettingsOf({ [`GENERAL.${name}`]: value })[field]).toBe(read);
});

test('a change is saved together with the server’s current settings', async () => {
  const { shop, saved } = openShop(undefined, { ...SETTINGS, 'GENERAL.CURRENCYSYMBOL': 'KWD', 'GENERAL.BARCODEREQUIRED': '1' });
  const desk = createGeneralDesk(shop);
  await desk.set({ enableSaveOrder: false });
  // The currency has three decimals, though nobody has ever saved their number.
  expect(saved).toEqual([
    {
      currencySymbol: 'KWD',
      decimalPlaces: 3,
      dateFormat: 'DD/MM/YYYY',
      homeScreenLayoutType: 2,
      enableDiningOption: false,
      enableSaveOrder: false,
      barCodeRequired: true,
      skuCodeRequired: false,
      enableScanBarCode: false,
      enableUseLowStockNotification: false,
      salesReportFrequency: 0,
      enableNegativeStockAlert: true,
      roundOffMode: 1,
      enableShift: true,
    },
  ]);
  expect(desk.view()).toMatchObject({ settings: { currencySymbol: 'KWD', enableSaveOrder: false }, outcome: { isSaved: true } });
});

test('of two quick changes, a refused one is undone and not saved with the other', async () => {
  const { shop, saved } = openShop((body) =>
    accepted(JSON.stringify(body).includes('"skuCodeRequired":true') ? { code: -1 } : {}),
  );
  const desk = createGeneralDesk(shop);
  const refused = desk.set({ skuCodeRequired: true });
  const next = desk.set({ barCodeRequired: true });
  expect(desk.view().settings).toMatchObject({ skuCodeRequired: true, barCodeRequired: true });
  await refused;
  expect(desk.view()).toMatchObject({ settings: { skuCodeRequired: false, barCodeRequired: true }, outcome: { isSaved: false } });
  await next;
  expect(saved[1]).toMatchObject({ skuCodeRequired: false, barCodeRequired: true });
  expect(desk.view()).toMatchObject({ settings: { skuCodeRequired: false, barCodeRequired: true }, outcome: { isSaved: true } });
});

test.each([
  ['the server can’t be reached', offline],
  ['only an old copy answers', accepted({ data: [{ name: 'GENERAL.ROUNDOFF', value: '0' }] }, { stale: true, source: 'cache' })],
  ['the answer holds nothing', accepted({ data: [] })],
])('while %s, nothing is saved', async (_, read) => {
  const { shop, sent } = openPageShop({ answer: () => read, settings: SETTINGS });
  const [general, prefix] = [createGeneralDesk(shop), createPrefixDesk(shop)];
  await general.set({ enableSaveOrder: false });
  prefix.type('X');
  await prefix.save();
  expect([general.view().settings.enableSaveOrder, general.view().outcome?.isSaved]).toEqual([true, false]);
  expect(prefix.view()).toMatchObject({ typed: 'X', saved: 'BC-', isSaving: false, problem: expect.anything() });
  expect(sent.filter(({ method }) => method !== 'GET')).toEqual([]);
});

test('a till without settings shows none until the server sends them', async () => {
  let reply = offline;
  const { shop, time } = openPageShop({ answer: () => reply, settings: { 'BUSINESS.TYPEID': '1' } });
  const desk = createGeneralDesk(shop);
  await desk.load();
  expect(desk.view().state).toBe('missing');
  reply = accepted({ data: [{ name: 'GENERAL.ROUNDOFF', value: '4' }] });
  await time.advance(20_000);
  await desk.load();
  expect(desk.view()).toMatchObject({ state: 'ready', settings: { roundOffMode: 4 } });
});

test('an invoice prefix is checked before it is sent, and the layout of the receipts is not sent with it', async () => {
  const { shop, saved } = openShop();
  const desk = createPrefixDesk(shop);
  for (const typed of ['INV 1', 'INV_', ' BC- ']) {
    desk.type(typed);
    await desk.save();
  }
  expect([saved, desk.view().typed, desk.view().problem]).toEqual([[], 'BC-', null]);
  desk.type('');
  await desk.save();
  expect(saved).toEqual([expect.objectContaining({ receiptIdPrefix: '', footer: 'Thank you' })]);
  expect(saved[0]).not.toHaveProperty('paddingTop');
});

const COUNTRIES = [
  { name: 'India', phoneCode: '91', currencyCode: 'INR', currencyName: 'Rupee' },
  { name: 'Austria', phoneCode: '43', currencyCode: 'EUR', currencyName: 'Euro' },
  { name: 'Atlantis', phoneCode: '', currencyCode: '', currencyName: '' },
  { name: 'France', phoneCode: '33', currencyCode: 'EUR', currencyName: 'Euro' },
];
const symbolLabel = (symbol: string, currency: string) => `${symbol} (${currency})`;

test.each([
  ['INR', ['INR — India', 'EUR — Austria']],
  ['₹', ['₹ (INR — India)', 'INR — India', 'EUR — Austria']],
  ['Taler', ['Taler', 'INR — India', 'EUR — Austria']],
])('a shop with the currency %s can choose from %j', (chosen, labels) => {
  expect(currencyOptions(COUNTRIES, chosen, symbolLabel).map(({ label }) => label)).toEqual(labels);
});

test('a currency is found by any of its countries, a time zone by its cities', () => {
  const find = (options: Parameters<typeof matchingOptions>[0], search: string) =>
    matchingOptions(options, search).map(({ value }) => value);
  const currencies = currencyOptions(COUNTRIES, 'INR', symbolLabel);
  expect([find(currencies, 'france'), find(currencies, 'indian rupee')]).toEqual([['EUR'], ['INR']]);
  const zones = timeZoneOptions('999', 'Other');
  expect([zones[0]?.value, find(zones, 'mumbai'), find(zones, 'gmt+05:45'), find(zones, 'new york')]).toEqual([
    '999',
    ['92'],
    ['94'],
    ['22'],
  ]);
});
