import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { recordOf, recordsOf } from '../src/rules/values.ts';
import { type Sandbox, type SandboxOptions, startSandbox } from './startSandbox.ts';
import { createBillMaker, createTestTill, demoUuid } from './testTill.ts';
import { textOf } from './values.ts';

const FULL = '/v3/Synchronization/MasterDataToMobile';
const NOW = Date.UTC(2026, 11, 30, 6, 0);

let sandbox: Sandbox;
let now = NOW;
let folder: string;
const start = async (options: SandboxOptions = {}) => {
  sandbox = await startSandbox({ now: () => now, ...options });
  return sandbox;
};
beforeEach(() => {
  now = NOW;
  folder = mkdtempSync(join(tmpdir(), 'sandbox-'));
});
afterEach(async () => {
  await sandbox.stop();
  rmSync(folder, { recursive: true });
});

describe('sign-in', () => {
  it('accepts the right password, and refuses a wrong one and a blocked user', async () => {
    await start();
    const till = createTestTill(sandbox, 'till-1');
    expect(await till.signIn('ravi@banyan.example')).toMatchObject({
      code: '0',
      detail: {
        token: expect.stringMatching(/^[\w-]{1,128}\|.{20,}$/),
        permissions: expect.stringContaining('ACCESS_BILL_PROCESS_REFUND'),
        listBusiness: [{ businessId: 101, selected: true }],
      },
    });
    expect(await till.signIn('joseph@banyan.example')).toMatchObject({ code: 58, message: expect.stringContaining('blocked') });
    const byNumber = { msisdn: '919000000002', password: 'Ravi-2468', channelDeviceId: 'till-1' };
    expect((await till.send('POST', '/v1/account/logonM', byNumber)).body.code).toBe('0');
    const wrong = { email: 'ravi@banyan.example', password: 'ravi-2468', channelDeviceId: 'till-1' };
    expect((await till.send('POST', '/v1/account/logonE', wrong)).body.code).toBe(58);
  });

  it('accepts the code sent to a phone number once, within ten minutes', async () => {
    await start();
    const till = createTestTill(sandbox, 'till-1');
    const ask = async () => {
      const { body } = await till.send('POST', '/v1/account/Register/MobileNumber', {
        countryCode: '91',
        mobileNumber: '9000000002',
      });
      const codes = recordOf(await sandbox.steer('GET', '/codes'));
      return { requestId: recordOf(body.detail).requestId, otp: codes['9000000002'], channelDeviceId: 'till-1' };
    };
    const verify = async (body: object) => (await till.send('POST', '/v1/account/Register/verify', body)).body;
    const code = await ask();
    expect(await verify({ ...code, otp: 'no' })).toMatchObject({ code: -1 });
    expect(await verify(code)).toMatchObject({ code: '0', detail: { token: expect.any(String) } });
    expect(await verify(code)).toMatchObject({ code: -1 });
    const late = await ask();
    now += 11 * 60_000;
    expect(await verify(late)).toMatchObject({ code: -1 });
  });

  it('opens a business for a new user, with the settings of her country', async () => {
    await start();
    const till = createTestTill(sandbox, 'till-1');
    const send = async (path: string, body: object) => (await till.send('POST', `/v1/account/Register/${path}`, body)).body;
    const asked = await send('Email', { countryCode: '965', email: 'mariam@dates.example' });
    const otp = recordOf(await sandbox.steer('GET', '/codes'))['mariam@dates.example'];
    const verified = recordOf((await send('verify', { requestId: recordOf(asked.detail).requestId, otp })).detail);
    expect(verified).toEqual({ signupToken: expect.any(String), countryName: 'Kuwait' });
    const wish = { signupToken: verified.signupToken, businessTypeId: 3, businessName: 'Date Palm', channelDeviceId: 'till-1' };
    const opened = recordOf((await send('business', wish)).detail);
    expect(opened.listBusiness).toMatchObject([{ businessName: 'Date Palm', selected: true }]);
    expect(await send('business', wish)).toMatchObject({ code: -1 });

    till.use(textOf(opened.token));
    const data = recordOf((await till.send('GET', FULL)).body.data);
    const setting = (name: string) => recordsOf(data.setting).find((row) => row.name === name)?.value;
    expect([setting('GENERAL.CURRENCYSYMBOL'), setting('GENERAL.DECIMALPLACES')]).toEqual(['KWD', '3']);
    expect([data.product, data.customer, data.category]).toEqual([[], [], []]);
    expect(recordsOf(data.paymentType).map(({ paymentTypeId }) => paymentTypeId)).toEqual([1, 2, 3, 100]);
    expect(recordsOf(data.employee).map(({ email }) => email)).toEqual(['mariam@dates.example']);
  });

  it('ends the earlier one with code 1012 from another device, and with 401 from the same device', async () => {
    await start();
    const [counter, tablet, again] = [1, 2, 2].map((device) => createTestTill(sandbox, `till-${device}`));
    const profile = async (till = counter) => till!.send('GET', '/v1/Manage/Profile');
    await counter!.signIn();
    await tablet!.signIn();
    expect(await profile()).toMatchObject({ http: 401, body: { code: 1012 } });
    await sandbox.steer('POST', '/mode', { sessionHttp: 200 });
    expect(await profile()).toMatchObject({ http: 200, body: { code: 1012 } });
    await again!.signIn();
    expect(await profile(tablet)).toMatchObject({ http: 401, body: { code: 401 } });
    expect((await profile(again)).body.code).toBe('0');
    await sandbox.steer('POST', '/end-session', { userId: 1, how: '401' });
    expect((await profile(again)).body.code).toBe(401);
    expect((await again!.send('POST', '/v1/account/Signout')).body.code).toBe('0');
  });

  it('shows a cashier only her own bills, no cost price, and no back office', async () => {
    await start();
    const till = createTestTill(sandbox, 'till-1');
    await till.signIn('meena@banyan.example');
    const bills = recordsOf((await till.send('POST', '/v3/Sales/Order/listPM', { page: 1 })).body.data);
    expect([...new Set(bills.map((bill) => bill.createdBy))]).toEqual(['Meena']);
    expect(recordOf((await till.send('GET', '/v3/Product/Get/1')).body.product)).not.toHaveProperty('purchasePrice');
    expect(await till.send('PUT', '/v3/Manage/EditGeneralSetting')).toMatchObject({
      http: 403,
      body: { code: 403, accessCode: 'ACCESS_BUSINESS_EDIT' },
    });
    await sandbox.steer('POST', '/permissions', { roleId: 3, functionCode: 'ACCESS_POS,ACCESS_SETTING_EDIT' });
    expect((await till.send('PUT', '/v3/Manage/EditGeneralSetting')).body.code).toBe('0');
  });
});

describe('master data', () => {
  it('shares nothing but server settings between two businesses', async () => {
    await start();
    const till = createTestTill(sandbox, 'till-1');
    const first = textOf(recordOf((await till.signIn()).detail).token);
    const grocery = recordOf((await till.send('GET', FULL)).body.data);
    const reply = await till.send('POST', '/v1/Business/Switch', { businessId: 102, channelDeviceId: 'till-1' });
    const token = textOf(recordOf(reply.body.detail).token);
    expect(token.split('|')[0]).toBe(first.split('|')[0]);
    expect((await till.send('GET', FULL)).body.code).toBe(401);
    till.use(token);
    const kiosk = recordOf((await till.send('GET', FULL)).body.data);
    expect(Object.keys(kiosk)).toEqual(Object.keys(grocery));
    expect([recordsOf(kiosk.product), recordsOf(kiosk.customer)].map((rows) => rows.length)).toEqual([12, 3]);

    // Data left over after a switch of business must be noticeable: only settings that describe the server itself may be equal.
    const same = recordsOf(kiosk.setting).filter((row) =>
      recordsOf(grocery.setting).some((old) => old.name === row.name && old.value === row.value),
    );
    expect(same.map((row) => row.name).sort()).toEqual([
      'GENERAL.BILLINGLAYOUTINDB',
      'GENERAL.LOYALTYREDEEMREADY',
      'RECEIPT.LAYOUTINDB',
    ]);
  });

  it('leaves out of the list of changes what only the asking till has changed', async () => {
    await start();
    const till = createTestTill(sandbox, 'till-1');
    await till.signIn();
    const category = (name: string) => ({ uuid: crypto.randomUUID(), name, color: 'red' });
    const mine = category('Mine');
    await till.send('POST', '/v3/Category/Create', mine);
    const elsewhere = (method: string, path: string, body: object) => sandbox.steer('POST', '/change', { method, path, body });
    const theirs = category('Theirs');
    await elsewhere('POST', '/v3/Category/Create', theirs);
    await elsewhere('PUT', '/v3/Customer/Update', { serverId: 15, displayName: 'Priya Nair-Shah' });
    await elsewhere('DELETE', '/v3/Product/Delete', { serverId: 60 });

    const since = (text: string) => till.send('GET', `${FULL}/Changes?since=${encodeURIComponent(text)}`);
    const names = async () => {
      const { category: categories, product, customer, taxes } = recordOf((await since('2026-12-30 05:58:00')).body.data);
      expect(taxes).toEqual({ upsert: [], delete: [] });
      expect(recordOf(product).delete).toEqual([60]);
      return [categories, customer].flatMap((rows) => recordsOf(recordOf(rows).upsert).map((row) => row.name ?? row.displayName));
    };
    expect(await names()).toEqual(['Theirs', 'Priya Nair-Shah']);
    const list = recordsOf((await till.send('GET', '/v3/Category/list')).body.data);
    const serverId = list.find((row) => row.uuid === mine.uuid)?.serverId;
    await elsewhere('PUT', '/v3/Category/Update', { ...mine, serverId, name: 'Ours' });
    expect(await names()).toEqual(['Ours', 'Theirs', 'Priya Nair-Shah']);
    now += 60_000;
    expect(recordOf((await since('2026-12-30 06:00:30')).body.data).category).toEqual({ upsert: [], delete: [] });
  });

  it('can be sent with a collection empty or missing, when a test asks for it', async () => {
    await start();
    const till = createTestTill(sandbox, 'till-1');
    await till.signIn();
    await sandbox.steer('POST', '/faults', { match: { path: FULL }, do: { kind: 'emptyPull', collections: ['customer'] } });
    expect(recordOf((await till.send('GET', FULL)).body.data).customer).toEqual([]);
    await sandbox.steer('POST', '/faults', { do: { kind: 'emptyPull', collections: ['customer'], absent: true } });
    expect(recordOf((await till.send('GET', FULL)).body.data)).not.toHaveProperty('customer');
  });
});

it('a test can move the sandbox’s clock, or only its Date header', async () => {
  await start();
  const till = createTestTill(sandbox, 'till-1');
  const dateOf = async () => Date.parse((await till.send('GET', '/v1/AppUpdate/0')).headers.get('date') ?? '');
  await sandbox.steer('POST', '/clock', { now: '2026-12-31T00:00:00Z' });
  expect(await dateOf()).toBe(Date.UTC(2026, 11, 31));
  await sandbox.steer('POST', '/clock', { offsetMs: -10_800_000, dateOnly: true });
  expect(await dateOf()).toBe(Date.UTC(2026, 11, 30, 21));
  expect(recordOf(await sandbox.steer('GET', '/state')).now).toBe('2026-12-31T00:00:00.000Z');
});

describe('an online order', () => {
  it('can be billed once, and not at all after it was closed', async () => {
    await start();
    const till = createTestTill(sandbox, 'till-1');
    await till.signIn();
    const billOf = createBillMaker(NOW);
    const order = recordOf(await sandbox.steer('POST', '/online-order'));
    const closed = recordOf(await sandbox.steer('POST', '/online-order', { statusId: 81 }));
    const bill = (onlineOrderId: unknown) => ({ ...billOf([['samosa', 2]]), onlineOrderId });
    const send = async (body: object) => (await till.send('POST', '/v3/Sales/Order/Create', body)).body;
    expect(await send(bill(order.onlineOrderId))).toMatchObject({ code: '0', onlineOrderLink: 'linked' });
    expect(await send(bill(order.onlineOrderId))).toMatchObject({
      code: -1,
      reason: 'onlineOrderBilled',
      data: { onlineOrderId: order.onlineOrderId, orderNo: order.orderNo },
    });
    expect(await send(bill(closed.onlineOrderId))).toMatchObject({ code: -1, reason: 'onlineOrderClosed' });
    expect(await send(bill(5))).toMatchObject({ code: '0', onlineOrderLink: 'notFound' });
  });
});

describe('the state file', () => {
  it('keeps records, sign-ins and numbers over a restart, and contains no secret', async () => {
    const save = join(folder, 'state.json');
    const pair = { username: 'u', password: 'p' };
    const billOf = createBillMaker(NOW);
    const bill = billOf([['sugar', 1]]);
    await start({ save, pair });
    const till = createTestTill(sandbox, 'till-1');
    const token = textOf(recordOf((await till.signIn()).detail).token);
    const first = recordOf((await till.send('POST', '/v3/Sales/Order/Create', bill)).body.salesOrder);
    await sandbox.stop();
    expect(readFileSync(save, 'utf8')).not.toMatch(new RegExp(`Asha-2468|${token.split('|')[1]}`));

    await start({ save, pair });
    const later = createTestTill(sandbox, 'till-1');
    later.use(token);
    expect((await later.send('POST', '/v3/Sales/Order/Create', bill)).body.message).toBe('uuid already exists');
    const next = recordOf((await later.send('POST', '/v3/Sales/Order/Create', billOf([['sugar', 1]]))).body.salesOrder);
    expect(Number(next.salesOrderId)).toBeGreaterThan(Number(first.salesOrderId));
    expect(next.invoiceNo).not.toBe(first.invoiceNo);
  });

  it.each(['{"seed":1}', '{"format":'])('is set aside when it cannot be read: %s', async (text) => {
    const save = join(folder, 'state.json');
    writeFileSync(save, text);
    await start({ save });
    expect(await createTestTill(sandbox, 'till-1').signIn()).toMatchObject({ code: '0' });
    expect(readFileSync(`${save}.old`, 'utf8')).toBe(text);
  });
});

describe('the demo shop', () => {
  it('has products with barcodes and pictures, and customers for the special cases', async () => {
    await start();
    const till = createTestTill(sandbox, 'till-1');
    await till.signIn();
    const data = recordOf((await till.send('GET', FULL)).body.data);
    const products = recordsOf(data.product);
    expect(products).toHaveLength(60);
    const codes = products.map((row) => textOf(row.barCode)).filter((code) => code !== '');
    const weighted = (code: string) =>
      [...code].reverse().reduce((sum, digit, index) => sum + Number(digit) * (index % 2 === 0 ? 1 : 3), 0);
    expect(codes.filter((code) => weighted(code) % 10 !== 0)).toEqual(['2000000000104']);
    expect(codes.length - new Set(codes).size).toBe(1);
    for (const row of products.filter(({ photo }) => photo !== null)) {
      const picture = await fetch(textOf(row.photo));
      expect([row.title, picture.status]).toEqual([row.title, row.title === 'Rava upma' ? 404 : 200]);
    }
    const customer = (key: string) => recordsOf(data.customer).find((row) => row.uuid === demoUuid('customer', key));
    const pending = await till.send('GET', `/v1/Ledger/customer/${customer('tiffinRoom')?.serverId}/pending-payments`);
    expect(recordsOf(pending.body.data)).toHaveLength(3);
    expect(customer('nearLimit')).toMatchObject({ totalBalance: -4850, creditLimit: 5000, enableCreditLimit: true });
    expect(customer('advance')).toMatchObject({ totalBalance: 1500 });
    expect(customer('manyPoints')).toMatchObject({ loyaltyPoints: 450 });
    expect(customer('dueToday')).toMatchObject({ nextCollectionDate: '2026-12-30' });
  });
});
