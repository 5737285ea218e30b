import { afterAll, beforeAll, expect, it } from 'vitest';
import { recordOf, recordsOf } from '../../../src/rules/values.ts';
import { type Sandbox, startSandbox } from '../../startSandbox.ts';
import { createTestTill, type TestTill } from '../../testTill.ts';

let sandbox: Sandbox;
let till: TestTill;

beforeAll(async () => {
  sandbox = await startSandbox({ now: () => Date.parse('2026-12-30T18:20:00+05:30'), seed: 1 });
  till = createTestTill(sandbox, 'till-1');
  await till.signIn();
});
afterAll(() => sandbox.stop());

const get = async (path: string) => (await till.send('GET', path)).body;
const balance = async () => (await get('/v1/WhatsApp/Balance')).balance;

it('the audience of an offer comes in pages, is found by name or birthday, and leaves out customers without a phone number', async () => {
  const audience = async (query: string) => recordOf((await get(`/v1/Customers/Offers/Audience?${query}`)).data);
  const [first, second] = [await audience('page=1&pageSize=5'), await audience('page=2&pageSize=5')];
  expect(first).toMatchObject({ hasMore: true, skippedNoPhone: 1, optedOut: 1, storeSlug: 'banyan-corner' });
  expect(recordsOf(second.items)[0]?.customerId).not.toBe(recordsOf(first.items)[0]?.customerId);
  const names = async (query: string) => recordsOf((await audience(query)).items).map(({ name }) => name);
  expect(await names('filter=birthdaysToday')).toEqual(['Kavya Reddy']);
  expect(await names('search=kavya')).toEqual(['Kavya Reddy']);
  expect(await names('search=pinto')).toEqual([]);
});

it('a payment adds its message credits once, however often it is confirmed, and a failed one adds none', async () => {
  const before = Number(await balance());
  const buy = async () => (await till.send('POST', '/v1/Pay/WhatsAppRecharge', { packageId: 2, returnURL: 'app://x' })).body;
  const [paid, failed] = [await buy(), await buy()];
  expect(String(paid.paymentUrl)).toMatch(/^https:/);
  expect(await get(`/v1/Pay/Status/${paid.paymentId}`)).toMatchObject({ status: 1 });
  expect(await balance()).toBe(before);
  for (let told = 0; told < 2; told += 1) await sandbox.steer('POST', '/payment', { paymentId: paid.paymentId });
  await sandbox.steer('POST', '/payment', { paymentId: failed.paymentId, failed: true });
  expect(await get(`/v1/Pay/Status/${paid.paymentId}`)).toMatchObject({ status: 4, amount: 199 });
  expect(await get(`/v1/Pay/Status/${failed.paymentId}`)).toMatchObject({ status: 3 });
  expect(await balance()).toBe(before + 500);
  expect(recordsOf((await get('/v1/WhatsApp/History')).data).map(({ id }) => id)).toEqual([paid.paymentId]);
});
