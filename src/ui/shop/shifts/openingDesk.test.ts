import { expect, test } from 'vitest';
import { accepted, offline, openPageShop } from '../../../../test/support/pageShop.ts';
import { makeApiErrorShape } from '../../../contracts/requests.ts';
import { createOpeningDesk } from './openingDesk.ts';
import { createShift } from './shift.ts';

function openDesk(refusal: string | null = null) {
  let isOpen = false;
  const { shop, sent } = openPageShop({
    answer({ method }) {
      if (method === 'GET') return accepted({ shift: { shiftExist: isOpen, uuid: isOpen ? 'a' : '' } });
      isOpen = true; // the shift is open even when the answer gets lost
      return refusal === null ? accepted({}) : { ok: false, error: makeApiErrorShape(refusal, 'BUSINESS_ERROR') };
    },
  });
  const shift = createShift({ calls: shop.calls.shifts, money: shop.money, log: shop.log });
  const opened = () => sent.flatMap(({ url, data }) => (url.endsWith('Create') ? [data] : []));
  return { desk: createOpeningDesk(shift), shift, opened };
}

test.each([
  ['', 'refused'],
  ['-5', 'refused'],
  ['.', 'refused'],
  ['0', 0],
  ['1500.50', 1500.5],
  ['1500.505', 1500.51],
])('with "%s" in the drawer, the opening amount is %s', async (cash, counted) => {
  const { desk, opened } = openDesk();
  desk.type(cash);
  let ledOn = 0;
  const press = () => desk.openRegister(() => (ledOn += 1));
  await Promise.all([press(), press()]);
  if (counted === 'refused') {
    expect([opened(), ledOn]).toEqual([[], 0]);
    expect(desk.view().problem).toEqual('shift.validOpeningBalance');
  } else {
    expect(opened()).toMatchObject([{ cashOnStart: counted }]);
    expect([ledOn, desk.view().cash]).toEqual([1, '']);
  }
});

test('a register that is open already is taken over, even when the first check failed', async () => {
  let questions = 0;
  const { shop, sent } = openPageShop({
    answer: () => (questions++ === 0 ? offline : accepted({ shift: { shiftExist: true, uuid: 'at the other till' } })),
  });
  const shift = createShift({ calls: shop.calls.shifts, money: shop.money, log: shop.log });
  expect(await shift.refreshShiftDetail()).toBeNull();
  const desk = createOpeningDesk(shift);
  desk.type('500');
  await desk.openRegister(() => undefined);
  expect(sent.map(({ method }) => method)).toEqual(['GET', 'GET']);
  expect(shift.view().activeShift).toMatchObject({ uuid: 'at the other till' });
});

test('a refusal is shown and keeps what was typed, and a shift that was opened after all is shown', async () => {
  const { desk, shift } = openDesk('The answer got lost');
  desk.type('200');
  await desk.openRegister(() => expect.unreachable());
  expect(desk.view()).toEqual({ cash: '200', problem: { words: 'The answer got lost' }, busy: false });
  expect(shift.view().activeShift).toMatchObject({ uuid: 'a' });
});

test('a fault of the page is reported in the screen’s own words', async () => {
  const desk = createOpeningDesk({
    refreshShiftDetail: async () => null,
    handleOpenShift: () => Promise.reject(new TypeError('x is undefined')),
  });
  desk.type('200');
  await desk.openRegister(() => expect.unreachable());
  expect(desk.view().problem).toBe('shift.failedOpenShift');
});
