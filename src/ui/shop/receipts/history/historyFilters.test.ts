import { expect, test } from 'vitest';
import { buildReceiptsExportBody, hiddenFilterCount, listBodyOf, monthsBackKey, NO_FILTERS } from './historyFilters.ts';

const TODAY = '2026-05-15';

test.each([
  ['2026-05-15', '2026-02-16'],
  ['2026-05-31', '2026-03-01'],
  ['2026-03-31', '2026-01-01'],
  ['2026-01-10', '2025-10-11'],
  ['2024-05-30', '2024-03-01'],
])('three months before %s begin on %s', (today, first) => expect(monthsBackKey(today, 3)).toBe(first));

test.each([
  ['none', {}, [null, null], ['2026-02-16', TODAY]],
  ['the first', { fromDate: '2026-04-01' }, ['2026-04-01', TODAY], ['2026-04-01', TODAY]],
  ['the last', { toDate: '2026-04-01' }, ['2000-01-01', '2026-04-01'], ['2000-01-01', '2026-04-01']],
])('the list and the export use default days when %s of the two is chosen', (_, days, [listFrom, listTo], [fileFrom, fileTo]) => {
  const filters = { ...NO_FILTERS, ...days };
  const list = listBodyOf({ filters, sought: '', page: 1, pageSize: 10 }, TODAY);
  expect(list).toMatchObject({ fromDate: listFrom, toDate: listTo });
  expect(buildReceiptsExportBody(filters, '', TODAY)).toMatchObject({ fromDate: fileFrom, toDate: fileTo });
});

test('the list uses every filter, and the export every one but the two kinds of status', () => {
  const filters = { ...NO_FILTERS, status: '2', paymentStatus: '11', source: '1', customerId: '-7', employeeId: '3' } as const;
  const shared = { referenceNumber: 'BC-1', customerId: -7, employeeId: 3, orderSource: 1 };
  expect(listBodyOf({ filters, sought: ' BC-1 ', page: 2, pageSize: 25 }, TODAY)).toEqual({
    ...{ page: 2, pageSize: 25, status: 2, paymentStatus: 11, fromDate: null, toDate: null, ...shared },
  });
  expect(buildReceiptsExportBody(filters, 'BC-1 ', TODAY)).toEqual({
    fromDate: '2026-02-16',
    toDate: TODAY,
    exportType: 2,
    ...shared,
  });
  expect(hiddenFilterCount(filters, 'BC-1')).toBe(4);
});
