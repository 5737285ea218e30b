import { expect, test } from 'vitest';
import { readHourSales } from '../../../../../rules/shop/reports/dashboard/cardRecords.ts';
import { buildBusyGrid, cellAfter } from './busyGrid.ts';
import { hourLabel, weekdayLabel } from './busyLabels.ts';

const row = (dayOfWeek: number, saleHour: number, bills: number, netSale = 10) => ({ dayOfWeek, saleHour, bills, netSale });

test('the grid adds up the weeks, marks the first of the busiest hours, and leaves out invalid hours', () => {
  const { peak, total, totalBills, cells } = buildBusyGrid(
    readHourSales([
      row(5, 18, 3),
      row(1, 2, 1, 0.1),
      row(1, 2, 2, 0.2),
      row(1, 24, 9),
      row(0, 5, 9),
      row(3, 4.5, 9),
      { dayOfWeek: 2, bills: 9 },
    ]),
    2,
  );
  expect(peak).toEqual({ day: 1, hour: 2, net: 0.3, bills: 3, level: 5 });
  expect([total, totalBills, cells.length]).toEqual([10.3, 6, 168]);
  expect(buildBusyGrid(readHourSales(null), 2).peak).toBeNull();
});

test('the colour of an hour deepens with its number of bills', () => {
  const { cells } = buildBusyGrid([row(1, 0, 10), row(1, 1, 1), row(1, 2, 2), row(1, 3, 3), row(1, 4, 0)], 2);
  expect(cells.slice(0, 5).map(({ level }) => level)).toEqual([5, 1, 1, 2, 0]);
});

test.each([
  ['ArrowRight', false, 27],
  ['ArrowRight', true, 25],
  ['ArrowDown', true, 50],
  ['ArrowUp', false, 2],
  ['Home', true, 24],
  ['End', false, 47],
  ['a', false, null],
])('the key %s (right to left: %s) leads from Tuesday, 2 am to the cell %s', (key, isRightToLeft, place) => {
  expect(cellAfter({ day: 2, hour: 2 }, key, isRightToLeft)).toBe(place);
});

test('hours and days are written as usual in the reader’s language', () => {
  const t = (key: string) => key;
  expect([0, 9, 12, 23].map((hour) => hourLabel(hour))).toEqual(['12 am', '9 am', '12 pm', '11 pm']);
  expect([hourLabel(18, 'hi'), weekdayLabel(1, 'hi', t)]).toEqual(['शाम 6', 'सोम']);
  expect([weekdayLabel(7, 'en', t), hourLabel(18, 'ar')]).toEqual(['dashboard.daySun', '6 مساءً']);
});
