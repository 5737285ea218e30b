import { expect, test } from 'vitest';
import { rowsBy } from '../../../../rules/shop/reports/reportFields.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import { createReportDesk } from '../frame/reportDesk.ts';
import { createLedgerFilters, isFromSource, readLedgerRow } from './ledgerFilters.ts';

function open() {
  const asked: Readonly<JsonRecord>[] = [];
  const call = async (body: Readonly<JsonRecord>) => {
    asked.push(body);
    return { code: '0', data: [] };
  };
  const dates = { todayKey: () => '2026-12-30' };
  const desk = createReportDesk({ fetch: call, dates, saveFile: () => {} }, rowsBy(readLedgerRow), {
    datesOptional: true,
    autoSearch: false,
  });
  desk.askFor(undefined);
  const filters = createLedgerFilters(desk);
  const search = () => {
    filters.noteSearch();
    return desk.search();
  };
  return { desk, filters, search, asked };
}

test('after the first search, another source is searched at once, but another customer only by the button', async () => {
  const { desk, filters, search, asked } = open();
  filters.chooseSource('2');
  filters.chooseCustomer('7');
  expect(asked).toEqual([]);
  desk.setFromDate('');
  desk.setToDate('');
  await search();
  expect(asked).toEqual([{ page: 1, pageSize: 10_000, fromDate: null, toDate: null, orderSource: 2, customerId: 7 }]);

  filters.chooseCustomer('');
  filters.chooseSource('2'); // chosen already
  expect(asked).toHaveLength(1);
  filters.chooseSource('all');
  expect(asked[1]).toEqual({ page: 1, pageSize: 10_000, fromDate: null, toDate: null });

  filters.clear();
  filters.chooseSource('1');
  expect([asked.length, desk.view().extraParams]).toEqual([2, { orderSource: 1 }]);
});

test.each([
  [{ orderSource: 1 }, [true, true, false]],
  [{ note: 'Online #12' }, [true, false, true]],
  [{ reason: 'Payment' }, [true, false, false]],
])('the row %o is listed under its own source, and a payment under none', (row, shown) => {
  expect([{}, { orderSource: 1 }, { orderSource: 2 }].map((asked) => isFromSource(readLedgerRow(row), asked))).toEqual(shown);
});
