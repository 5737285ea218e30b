import { expect, test } from 'vitest';
import { readLedgerEntry } from './ledgerRecord.ts';
import { buildLedgerTimeline, filterTimelineRows, groupByDay } from './ledgerTimeline.ts';

const shop = { toDateKey: (value: unknown) => (value == null ? null : String(value).slice(0, 10)), decimals: 2 };

test('each entry shows what was owed after it, worked out from what is owed now', () => {
  const rows = buildLedgerTimeline(
    [
      { serverId: 1, type: 'Debit', amount: 500, dueSalesOrderId: 7, paymentDate: '2026-03-01' },
      { serverId: 3, type: 2, debit: 200, dueReceiptNumber: 'R-3', paymentDate: '2026-03-04' },
      { serverId: 2, type: 1, amount: 200, paymentDate: '2026-03-02' },
    ].map(readLedgerEntry),
    -500,
    shop,
  );
  expect(rows.map(({ serverId, kind, balanceAfter }) => [serverId, kind, balanceAfter])).toEqual([
    [3, 'bill', 500],
    [2, 'in', 300],
    [1, 'bill', 500],
  ]);
  expect(rows.map(({ receiptNumber }) => receiptNumber)).toEqual(['R-3', '', '7']);
  expect(filterTimelineRows(rows, 'payments').map(({ serverId }) => serverId)).toEqual([2]);
});

test('entries of one day are sorted by the time they were written, newest first, then by id and place in the list', () => {
  const day = '2026-03-02';
  const rows = buildLedgerTimeline(
    [
      { uuid: 'a', paymentDate: day, createdDate: '2026-03-02 08:00:00' },
      { uuid: 'b', paymentDate: day, createdDate: '2026-03-02 09:00:00', serverId: 4 },
      { uuid: 'c', paymentDate: day, createdDate: '2026-03-02 09:00:00', serverId: 5 },
      { uuid: 'd', paymentDate: '2026-03-01', createdDate: '2026-03-03 09:00:00' },
      { uuid: 'e', paymentDate: day, createdDate: '2026-03-02 08:00:00' },
      { uuid: 'f' },
    ].map(readLedgerEntry),
    0,
    shop,
  );
  expect(rows.map(({ entry }) => entry.uuid).join('')).toBe('cbaedf');
  expect(groupByDay(rows.toReversed()).map(({ dayKey, rows: ofDay }) => [dayKey, ofDay.length])).toEqual([
    ['', 1],
    ['2026-03-01', 1],
    [day, 4],
  ]);
});
