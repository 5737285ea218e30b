import { expect, test } from 'vitest';
import { accepted, offline, openPageShop } from '../../../../test/support/pageShop.ts';
import { makeApiErrorShape } from '../../../contracts/requests.ts';
import { type JsonRecord, recordOf } from '../../../rules/values.ts';
import { createBusinessProfileDesk } from './businessProfileDesk.ts';
import { createNewBusinessDesk } from './newBusinessDesk.ts';

const settled = () => new Promise(setImmediate);

const BAKERY: JsonRecord = { businessName: 'Bakery', businessTypeId: 2, businessPhone: '901', businessAddress: 'Mill Road 1' };

/** A server with this profile, which the test can change and disconnect. */
async function openProfile(business: JsonRecord = BAKERY, isOnline = true) {
  const server = { business: { ...business }, isOnline, saved: [] as unknown[] };
  const { shop } = openPageShop({
    answer({ method, url, data }) {
      if (!server.isOnline || url === '/v1/Business/Setting') return offline;
      if (method !== 'PUT') return accepted({ business: server.business });
      server.saved.push(data);
      const { name, phone, address } = recordOf(data);
      if (name === 'Refused') {
        const errorList = [{ field: 'name', errors: ['Too long', 'Not a name'] }];
        return { ok: false, error: makeApiErrorShape('Please enter valid inputs', 'VALIDATION_ERROR', { errorList }) };
      }
      Object.assign(server.business, { businessName: name, businessPhone: phone, businessAddress: address });
      return accepted();
    },
  });
  const named: string[] = [];
  const desk = createBusinessProfileDesk({ ...shop, onNamed: (name) => named.push(name) });
  desk.open();
  await settled();
  return { desk, server, shop, named };
}

test('saving the business profile keeps what another till has changed meanwhile', async () => {
  const { desk, server, shop, named } = await openProfile();
  server.business.businessPhone = '902';
  desk.fill({ address: ' Mill Road 7 ', businessTypeId: 1 });
  await desk.save();
  const profile = { name: 'Bakery', phone: '902', tax: '', address: 'Mill Road 7', website: '', businessTypeId: 1 };
  expect(server.saved).toEqual([profile]);
  expect(desk.view()).toMatchObject({ profile, isChanged: false, outcome: { isSaved: true } });
  expect(shop.settings.isRestaurantBusiness()).toBe(true);

  server.business.businessAddress = 'Mill Road 9';
  desk.fill({ name: 'Mill Bakery' });
  await desk.save();
  expect(server.saved[1]).toMatchObject({ name: 'Mill Bakery', address: 'Mill Road 9' });
  expect(named.at(-1)).toBe('Mill Bakery');
});

test('a profile that was never read can’t be filled in or saved', async () => {
  const { desk, server } = await openProfile(BAKERY, false);
  server.isOnline = true;
  desk.fill({ name: 'Empty' });
  await desk.save();
  expect(desk.view()).toMatchObject({ profile: null, notLoaded: expect.anything() });
  expect(server.saved).toEqual([]);
  await desk.loadAgain();
  expect(desk.view()).toMatchObject({ profile: { name: 'Bakery' }, notLoaded: null });
});

test('all missing fields are told at once, and a refusal in the server’s words', async () => {
  const { desk, server } = await openProfile({ ...BAKERY, businessTypeId: 'abc' });
  desk.fill({ name: ' ' });
  await desk.save();
  expect(desk.view()).toMatchObject({
    reasons: ['settings.businessNameRequired', 'settings.businessTypeRequired'],
    wrong: ['name', 'businessTypeId'],
  });
  desk.fill({ name: 'Refused', businessTypeId: 3 });
  await desk.save();
  expect(desk.view()).toMatchObject({ reasons: [{ words: 'Too long, Not a name' }], wrong: ['name'], isSaving: false });

  server.isOnline = false;
  desk.fill({ name: 'Typed' });
  await desk.save();
  expect(desk.view()).toMatchObject({ profile: { name: 'Typed' }, reasons: [expect.anything()], outcome: null });
  expect(server.saved).toHaveLength(1);
});

test('a new business needs a name and a type, and its empty fields are not sent', async () => {
  const sent: JsonRecord[] = [];
  const desk = createNewBusinessDesk({
    async create(business) {
      sent.push(business);
      if (sent.length === 1) throw new Error('');
      return { businessId: 9, businessName: 'Mo', selected: false };
    },
    loadTypes: async () => [{ id: 4, name: 'Pharmacy' }],
    log: () => undefined,
  });
  const press = async (answers: Parameters<typeof desk.fill>[0]) => {
    desk.fill(answers);
    return { added: await desk.save(), reason: desk.view().reason };
  };
  expect(await press({ name: ' M ' })).toEqual({ added: null, reason: 'settings.businessNameRequired' });
  expect(await press({ name: 'Mo', phone: ' ' })).toEqual({ added: null, reason: 'settings.businessTypeRequired' });
  expect(await press({ businessTypeId: 4 })).toEqual({ added: null, reason: 'settings.failedAddBusiness' });
  expect(await press({})).toMatchObject({ added: { businessName: 'Mo' }, reason: null });
  expect(sent[1]).toEqual({ name: 'Mo', businessTypeId: 4, description: 'Pharmacy' });
});
