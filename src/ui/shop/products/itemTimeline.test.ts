import { expect, test } from 'vitest';
import { openPageShop } from '../../../../test/support/pageShop.ts';
import { readTimelineEntry } from '../../../rules/shop/products/timelineEntry.ts';
import { shortReceiptNo, timelineOf, timelineProfit, timelineSummary } from './itemTimeline.ts';
import { customRange, dayMonthText, presetRange, rangeLabel, rangeRequestDates } from './timelineRange.ts';

const sale = (orderNumber: string, quantity: number, createdDate: string) => ({
  orderNumber,
  quantity: -quantity,
  netPrice: quantity * 10,
  createdDate,
});

test('the history shows the lines of a bill as one event, by the shop’s own days, newest first', () => {
  const { dates } = openPageShop({ settings: { 'GENERAL.TIMEZONEID': '92' } }).shop; // +05:30
  const rows = [
    sale('A1', 1, '2026-12-05 10:00:00'),
    sale('A1', 2, '2026-12-05 09:59:00'),
    { type: 'sales return', orderNumber: 'A1', quantity: 1, netPrice: 10, createdDate: '2026-12-05 11:00:00' },
    sale('A2', 1, '2026-12-04 18:30:00'), // midnight at the shop
    sale('A3', 1, '2026-12-04 18:29:59'), // a second before it
    { quantity: 5, createdDate: '2026-12-05 11:00:00' },
    { quantity: 5, createdDate: 'soon' },
  ];
  const entries = timelineOf(rows.map(readTimelineEntry), presetRange('today', '2026-12-05'), dates.toDateKey);
  expect(entries.map(({ kind, receiptNumber, quantity, at }) => [kind, receiptNumber, quantity, at.slice(11)])).toEqual([
    ['refund', 'A1', 1, '11:00:00'],
    ['stockAdded', null, 5, '11:00:00'],
    ['sale', 'A1', 3, '09:59:00'],
    ['sale', 'A2', 1, '18:30:00'],
  ]);
  const summary = timelineSummary(entries);
  expect(summary).toEqual({ unitsSold: 3, revenue: 30, bills: 2 });
  expect([timelineProfit(summary, 7), timelineProfit(summary, 0)]).toEqual([9, null]);
});

test('a range of days ends today at the latest, and its two days may be chosen in any order', () => {
  expect(presetRange('week', '2026-12-05')).toEqual({ range: 'week', fromKey: '2026-11-29', toKey: '2026-12-05' });
  const chosen = customRange('2026-12-30', '2026-12-01', '2026-12-20');
  expect(chosen).toEqual({ range: 'custom', fromKey: '2026-12-01', toKey: '2026-12-20' });
  expect(customRange('2027-01-02', '2027-01-01', '2026-12-20')).toMatchObject({ fromKey: '2026-12-20', toKey: '2026-12-20' });
  expect(rangeRequestDates(chosen)).toEqual({ fromDate: '2026-11-30', toDate: '2026-12-21' });
});

test.each([
  ['2026-12-05', '2026-12-05', '5 Dec'],
  ['2026-12-01', '2026-12-20', '1–20 Dec'],
  ['2026-11-28', '2026-12-03', '28 Nov – 3 Dec'],
  ['2025-12-28', '2026-12-03', '28 Dec – 3 Dec'],
])('%s to %s reads %s', (from, to, label) => expect(rangeLabel(from, to)).toBe(label));

test('a day is written without its year, and a long receipt number is shortened', () => {
  expect([dayMonthText('2026-12-05'), dayMonthText(null)]).toEqual(['05 Dec', '']);
  expect(['1234567890', '12345678901234567'].map(shortReceiptNo)).toEqual(['1234567890', '…901234567']);
});
