import { afterAll, beforeAll, expect, it } from 'vitest';
import type { JsonRecord } from '../../../src/rules/values.ts';
import { recordOf, recordsOf } from '../../../src/rules/values.ts';
import { type Sandbox, startSandbox } from '../../startSandbox.ts';
import { createTestTill, type TestTill } from '../../testTill.ts';

let sandbox: Sandbox;
let asha: TestTill;
let ravi: TestTill;

beforeAll(async () => {
  sandbox = await startSandbox({ seed: 1 });
  [asha, ravi] = [createTestTill(sandbox, 'till-1'), createTestTill(sandbox, 'till-2')];
  await Promise.all([asha.signIn(), ravi.signIn('ravi@banyan.example')]);
});
afterAll(() => sandbox.stop());

const ask = async (name: string, body?: JsonRecord) =>
  (await asha.send(body ? 'POST' : 'GET', `/v3/Storefront/${name}`, body)).body;

it('the settings and the television share one design of the store’s QR code', async () => {
  expect(await ask('QrDesign', { fg: '#5b21b6', dots: 'dots' })).toMatchObject({ data: { qr: { fg: '#5b21b6', dots: 'dots' } } });
  expect(recordOf((await ask('Settings')).data).qrDesignJson).toContain('#5b21b6');
  expect(await ask('TvDisplay')).toMatchObject({ data: { qr: { fg: '#5b21b6' }, tv: { design: 1 }, currencySymbol: '₹' } });
  expect(await ask('QrDesign?reset=true', {})).toMatchObject({ data: { qr: { fg: '#1d2321', dots: 'square' } } });
  expect((await ravi.send('POST', '/v3/Storefront/TvDisplay', { design: 3 })).body).toMatchObject({ code: 403 });
});

it('a store without a link name has no address, and no two stores share a link name', async () => {
  expect(await ask('Settings', { slug: 'Banyan-Kiosk' })).toMatchObject({
    code: -1,
    message: 'This store link is already taken.',
  });
  expect(recordOf((await ask('Settings', { slug: '' })).data)).not.toHaveProperty('storeUrl');
  expect(await ask('Settings', { slug: 'corner' })).toMatchObject({
    data: { storeUrl: expect.stringMatching(/\/store\/corner$/) },
  });
});

it('the store preview shows the shop’s own products', async () => {
  const { categories, products } = recordOf((await ask('Preview')).data);
  const known = recordsOf(categories).map(({ categoryId }) => categoryId);
  expect(recordsOf(products).length).toBeGreaterThan(10);
  for (const { categoryId, price } of recordsOf(products))
    expect([known.includes(categoryId), typeof price]).toEqual([true, 'number']);
});
