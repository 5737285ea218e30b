import { expect, test } from 'vitest';
import { accepted, offline, openPageShop, type PageShopOptions, unreadable } from '../../../../../test/support/pageShop.ts';
import type { ServerFile } from '../../../base/serverFile.ts';
import { createTranslations, type Translate } from '../../../locales/translate.ts';
import { createShiftListDesk } from './shiftListDesk.ts';
import type { ShiftFilters } from './shiftRows.ts';

const { translate } = createTranslations({ loaders: {}, taxMode: () => 'Tax' });
const t = ((key: string, values, own) => translate('en', key, values, own)) as Translate;

/** The first shift was opened at half past one at night in the shop, which is still the day before in UTC. */
const SHIFTS = [
  { shiftNumber: 9, shiftOpenedUser: 'asha', shiftOpenedAtUtc: '2026-12-29T20:00:00.000Z', shiftOpenedDate: '2026-01-01' },
  {
    shiftNumber: 10,
    shiftOpenedUser: '=Ravi',
    shiftOpenedAtUtc: '2026-12-28T03:00:00.000Z',
    shiftClosingDate: '2026-12-28',
    shiftClosedAtUtc: '2026-12-28T12:00:00.000Z',
    totalExpectedCashAmount: 1250.5,
    cashOnEnd: 1238,
    difference: -12.5,
    totalGrossSale: 500,
    totalNetSale: 480,
    totalRefund: 30,
  },
  { shiftNumber: 2, shiftOpenedUser: 'Meena', shiftOpenedDate: '2026-12-27', shiftClosingDate: '2026-12-27' },
];

async function openDesk(shifts: readonly object[] = SHIFTS, options: PageShopOptions = {}) {
  const files: ServerFile[] = [];
  const { shop, logged } = openPageShop({
    settings: { 'GENERAL.TIMEZONEID': 'Asia/Kolkata' },
    answer: ({ url }) => (url.includes('Employee') ? offline : accepted({ data: shifts })),
    ...options,
  });
  const desk = createShiftListDesk({ ...shop, saveFile: (file) => files.push(file) });
  desk.open();
  await new Promise(setImmediate);
  return { desk, files, logged, money: shop.money, numbers: () => desk.found().map(({ shiftNumber }) => shiftNumber) };
}

test.each<[Partial<ShiftFilters>, number[]]>([
  [{}, [9, 10, 2]],
  [{ employee: 'Meena' }, [2]],
  [{ status: 'open' }, [9]],
  [{ status: 'closed' }, [10, 2]],
  [{ from: '2026-12-30' }, [9]],
  [{ from: '2026-12-27', to: '2026-12-28' }, [10, 2]],
  [{ status: 'open', to: '2026-12-29' }, []],
])('the filter %j finds the shifts %j', async (filters, found) => {
  const { desk, numbers } = await openDesk();
  desk.turnTo(3);
  desk.filter(filters);
  expect([numbers(), desk.view().page]).toEqual([found, 1]);
});

test.each([
  ['shiftNumber', [2, 9, 10]],
  ['shiftOpenedUser', [10, 9, 2]],
  ['shiftOpenedDate', [2, 10, 9]],
  ['shiftClosingDate', [9, 2, 10]],
] as const)('each press on the column %s sorts the shifts: upwards, downwards, then not at all', async (column, up) => {
  const { desk, numbers } = await openDesk();
  const seen = [1, 2, 3].map(() => {
    desk.sortBy(column);
    return numbers();
  });
  expect(seen).toEqual([up, up.toReversed(), [9, 10, 2]]);
});

test('the exported file has the shifts that were found, with plain numbers and no formulas', async () => {
  const { desk, files, money } = await openDesk();
  desk.setPageSize(10);
  desk.filter({ employee: '=Ravi' });
  desk.exportAll(t, money);
  const [file] = files;
  expect(file?.name).toMatch(/^Shift-Report-\d{4}-\d\d-\d\d\.csv$/);
  expect(Buffer.from(file?.content ?? '', 'base64').toString()).toBe(
    [
      '"Shift #","Opened By","Opening Time","Closing Time","Cash expected in drawer","Actual Cash","Difference","Gross Sales","Net Sales","Status"',
      `"10","'=Ravi","28-Dec-2026 08:30 AM","28-Dec-2026 05:30 PM","1250.50","1238.00","-12.50","500.00","450.00","Closed"`,
    ].join('\n'),
  );
  expect(desk.view().exported).toEqual({ count: 1 });
  desk.filter({ employee: 'nobody' });
  desk.exportAll(t, money);
  expect(files).toHaveLength(1);
});

test('a list that fails to load says why and is not shown as empty, and missing employees are only logged', async () => {
  let answer = offline;
  const { desk, logged, numbers } = await openDesk([], { answer: () => answer });
  desk.forgetProblem();
  expect(desk.view()).toMatchObject({ shifts: null, isLoading: false });
  expect(logged).toEqual(['shifts.noEmployees']);
  desk.load();
  await new Promise(setImmediate);
  expect(desk.view().problem).toEqual({ words: expect.stringMatching(/internet/) });
  answer = unreadable;
  desk.load();
  await new Promise(setImmediate);
  expect(desk.view().problem).toBe('shift.failedLoadShifts');
  answer = accepted({ data: SHIFTS });
  desk.load();
  await new Promise(setImmediate);
  expect([numbers(), desk.view().problem]).toEqual([[9, 10, 2], null]);
});
