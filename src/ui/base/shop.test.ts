import { expect, test } from 'vitest';
import { openPageShop } from '../../../test/support/pageShop.ts';
import { validateRequest } from '../../rules/routes/pageRequests.ts';
import { ROUTES } from '../../rules/routes/routeTable.ts';

/** An argument that suits every call: it serves as a text, a number, and a record with the fields that some calls read. */
const ANYTHING = [
  { requestId: 1, otp: '1234', signupToken: 't', businessTypeId: 1, businessPhone: '1', shiftUUID: 'u', amount: 1, record: {} },
  '1',
];

test('the program accepts every request that the pages send', async () => {
  const { shop, sent, time } = openPageShop();
  const subjects = [...Object.values(shop.calls), shop.calls.whatsApp.settings];
  const calls = subjects.flatMap((subject) => Object.entries<unknown>({ ...subject }));
  for (const [name, call] of calls) {
    if (typeof call !== 'function') continue;
    const given =
      /^(signIn|(get|renew|release|change|accept|reject|cancel)\w+|setOnlineOrderStatus|closeShift|downloadLedgerStatement)$/.test(
        name,
      )
        ? ['1', '1']
        : ANYTHING;
    void Promise.resolve(call(...given)).catch(() => undefined); // some calls throw because the answer is empty
  }
  await time.advance(60_000);
  const refused = sent.filter((request) => !validateRequest(request, { routeTable: ROUTES }).ok);
  expect(refused).toEqual([]);
  expect(new Set(sent.map(({ method, url }) => `${method} ${url}`)).size).toBeGreaterThan(70);
});
