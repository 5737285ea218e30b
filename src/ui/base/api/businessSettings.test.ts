import { expect, test } from 'vitest';
import { accepted, offline, openPageShop, unanswered } from '../../../../test/support/pageShop.ts';

const rows = (settings: Readonly<Record<string, string>>) => Object.entries(settings).map(([name, value]) => ({ name, value }));
const DOLLARS = accepted({ data: rows({ 'GENERAL.CURRENCYSYMBOL': 'USD' }) });

test('settings that arrive after another shop was opened are dropped', async () => {
  const till = openPageShop({
    stored: { authToken: 'one' },
    answer: () => {
      till.shop.store.set('authToken', 'two');
      return DOLLARS;
    },
  });
  await till.shop.calls.settings.fetchBusinessSettings();
  expect(till.shop.money.currencySymbol()).toBe('₹');
  await till.shop.calls.settings.fetchBusinessSettings();
  expect(till.shop.money.currencySymbol()).toBe('$');
});

test('the receipt layout of one shop is not saved for another one that was opened meanwhile', async () => {
  const till = openPageShop({
    stored: { authToken: 'one', 'RECEIPT.PADDING_TOP': '4', posShowCartSku: '1' },
    answer: () => {
      till.shop.store.set('authToken', 'two');
      const layout = { 'RECEIPT.LAYOUTINDB': '1', 'GENERAL.BILLINGLAYOUTINDB': '1', 'GENERAL.BILLINGLAYOUTSAVED': '0' };
      return accepted({ data: rows({ ...layout, 'RECEIPT.FOOTER': 'Thanks from One' }) });
    },
  });
  await till.shop.calls.settings.refreshBusinessSettings();
  expect(till.sent.filter(({ method }) => method !== 'GET')).toEqual([]);
  expect(till.shop.receipt.hasLocalReceiptLayout()).toBe(true);
});

test('a queued change of the receipt settings is rejected when another shop is opened first', async () => {
  const till = openPageShop({
    stored: { authToken: 'one' },
    answer: ({ method }) => {
      if (method === 'PUT') till.shop.store.set('authToken', 'two');
      return method === 'PUT' ? accepted() : DOLLARS;
    },
  });
  const { editReceiptSettings } = till.shop.calls.settings;
  const edits = [{ showItemCode: true }, { showCashierName: true }].map(editReceiptSettings);
  expect((await Promise.allSettled(edits)).map(({ status }) => status)).toEqual(['fulfilled', 'rejected']);
  expect(till.sent.filter(({ method }) => method === 'PUT').map(({ data }) => data)).toEqual([
    expect.objectContaining({ showItemCode: true, showCashierName: false }),
  ]);
});

test('on a slow line the stored settings are used until those of the server arrive', async () => {
  let arrive: (reply: typeof DOLLARS) => void = () => undefined;
  const answer = () => new Promise<typeof DOLLARS>((done) => (arrive = done));
  const { shop, time } = openPageShop({ answer, settings: { a: '1' } });
  const asked = shop.calls.settings.businessSettingsWithin(2000);
  await time.advance(2000);
  expect(await asked).toEqual({ settings: { a: '1' }, fresh: false });
  arrive(DOLLARS);
  await time.advance(0);
  expect(shop.money.currencySymbol()).toBe('$');
});

test('a late answer to an earlier request does not overwrite newer settings', async () => {
  const waiting: ((reply: typeof DOLLARS) => void)[] = [];
  const { shop, time } = openPageShop({ answer: () => new Promise<typeof DOLLARS>((done) => waiting.push(done)) });
  const { renewBusinessSettings } = shop.calls.settings;
  const [early, late] = [renewBusinessSettings(), renewBusinessSettings()];
  waiting[1]?.(DOLLARS);
  await late;
  waiting[0]?.(accepted({ data: rows({ 'GENERAL.CURRENCYSYMBOL': 'AED' }) }));
  await early;
  await time.advance(0);
  expect(shop.money.currencySymbol()).toBe('$');
});

test.each([
  ['without internet', offline],
  ['from an answer without any', accepted({ data: null })],
])('when no settings are loaded, %s, the stored ones stay and the failure is logged', async (_, reply) => {
  const { shop, logged } = openPageShop({ answer: () => reply, settings: { a: '1' } });
  expect(await shop.calls.settings.refreshBusinessSettings()).toBeNull();
  expect(shop.settings.readBusinessSettings()).toEqual({ a: '1' });
  expect(logged).toEqual(['settings.notLoaded']);
});

test('stored settings are used at once, and the server is asked until it answers', async () => {
  const kept = accepted({ data: rows({ 'GENERAL.CURRENCYSYMBOL': 'AED' }) }, { stale: true, source: 'local' });
  let isBack = false;
  const { shop, sent, time } = openPageShop({ answer: () => (isBack ? DOLLARS : kept) });
  await shop.calls.settings.refreshBusinessSettings();
  expect(sent[0]).toMatchObject({ params: { storedOnly: true } });
  expect(shop.settings.readBusinessSetting('GENERAL.CURRENCYSYMBOL')).toBe('AED');
  await time.advance(20_000);
  isBack = true;
  await time.advance(5_000);
  expect(shop.settings.readBusinessSetting('GENERAL.CURRENCYSYMBOL')).toBe('USD');
  expect(time.waiting).toBe(0);
});

test('settings that fail to load for a long time are asked for once a minute', async () => {
  const { shop, sent, time } = openPageShop({ answer: () => offline });
  void shop.calls.settings.renewBusinessSettings();
  await time.advance(300_000);
  sent.splice(0);
  await time.advance(60_000);
  expect(sent).toHaveLength(1);
});

const LOCAL = {
  'RECEIPT.PADDING_TOP': '4',
  'RECEIPT.TERMS_AND_CONDITIONS': ' No returns ',
  'RECEIPT.BUSINESS_LOGO': 'data:image/png;x',
};

test('the receipt layout of this computer moves to the server, without a logo that the server refuses', async () => {
  let saved = '0';
  const { shop, sent } = openPageShop({
    stored: LOCAL,
    answer: ({ method, data }) => {
      if (method === 'GET') return accepted({ data: rows({ 'RECEIPT.LAYOUTINDB': '1', 'RECEIPT.LAYOUTSAVED': saved }) });
      if (data && 'billLogo' in (data as object)) return accepted({ code: -1 });
      saved = '1';
      return accepted();
    },
  });
  await shop.calls.settings.refreshBusinessSettings();
  const puts = sent.filter(({ method }) => method === 'PUT').map(({ data }) => data);
  expect(puts).toEqual([
    expect.objectContaining({ billLogo: 'data:image/png;x' }),
    expect.objectContaining({ paddingTop: 4, lineSpacing: 1, termsAndConditions: 'No returns' }),
  ]);
  expect(shop.receipt.hasLocalReceiptLayout()).toBe(false);
  expect(shop.settings.readBusinessSetting('RECEIPT.LAYOUTSAVED')).toBe('1');
});

test('a layout that the server can’t take stays on this computer', async () => {
  const layout = rows({ 'RECEIPT.LAYOUTINDB': '1', 'GENERAL.BILLINGLAYOUTINDB': '1', 'GENERAL.BILLINGLAYOUTSAVED': '0' });
  const answer = ({ method }: { readonly method: string }) => (method === 'GET' ? accepted({ data: layout }) : offline);
  const { shop, logged } = openPageShop({ stored: { ...LOCAL, posShowCartSku: '1' }, answer });
  await shop.calls.settings.refreshBusinessSettings();
  expect(shop.receipt.readReceiptSettings()).toMatchObject({ paddingTop: 4, businessLogo: 'data:image/png;x' });
  expect(logged).toEqual(['settings.layoutNotCopied', 'settings.layoutNotCopied', 'settings.layoutNotCopied']);
});

test('a cached answer does not undo a saved change, and the server’s settings apply once it can be reached', async () => {
  const server = { settings: { 'GENERAL.CURRENCYSYMBOL': 'INR' }, isCut: false };
  const { shop, time } = openPageShop({
    answer({ method }) {
      if (method === 'GET')
        return accepted({ data: rows(server.settings) }, server.isCut ? { stale: true, source: 'cache' } : {});
      server.isCut = true;
      return accepted();
    },
    settings: { 'GENERAL.CURRENCYSYMBOL': 'KWD' },
  });
  await shop.calls.settings.editGeneralSettings({ currencySymbol: 'KWD' });
  expect(shop.money.currencySymbol()).toBe('KWD');
  await time.advance(60_000);
  Object.assign(server, { settings: { 'GENERAL.CURRENCYSYMBOL': 'USD' }, isCut: false });
  await time.advance(10_000);
  expect(shop.money.currencySymbol()).toBe('$');
});

test.each([
  ['at once', 0],
  ['while the page already asks for it', 60_000],
])('after a lost answer, the page shows the change that the server saved %s', async (_, savedAfterMs) => {
  const held = { 'GENERAL.ROUNDOFF': '0' };
  const { shop, time } = openPageShop({
    answer({ method }) {
      if (method === 'GET') return accepted({ data: rows(held) });
      const save = () => Object.assign(held, { 'GENERAL.ROUNDOFF': '1' });
      if (savedAfterMs === 0) save();
      else time.timers.setTimeout(save, savedAfterMs);
      return unanswered;
    },
  });
  await expect(shop.calls.settings.editGeneralSettings({ roundOffMode: 1 })).rejects.toThrow('May be saved');
  await time.advance(2 * savedAfterMs);
  expect(shop.settings.roundOffSetting()).toBe(1);
});

test('a page that opens while a change is being saved shows the settings after it', async () => {
  let take: () => void = () => undefined;
  const held = { 'GENERAL.ROUNDOFF': '0' };
  const { shop, time } = openPageShop({
    answer: ({ method }) =>
      method === 'GET'
        ? accepted({ data: rows(held) })
        : new Promise((done) => {
            take = () => done(accepted());
          }),
  });
  const edited = shop.calls.settings.editGeneralSettings({ roundOffMode: 4 });
  const opened = shop.calls.settings.businessSettingsWithin();
  await time.advance(100);
  held['GENERAL.ROUNDOFF'] = '4';
  take();
  await edited;
  expect(await opened).toEqual({ settings: { 'GENERAL.ROUNDOFF': '4' }, fresh: true });
});
