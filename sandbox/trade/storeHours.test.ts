import { expect, test } from 'vitest';
import { openingAt } from './storeHours.ts';

const KOLKATA = 'Asia/Kolkata'; // 5:30 ahead of UTC
const EVENINGS = ['Fri - Sat 6:00 PM - 2:00 AM', 'Sunday 10 AM – 9 PM'];
const open = { open: true, nextOpening: '' };

test.each([
  ['in the shop it is Friday evening', EVENINGS, KOLKATA, '2026-12-25T12:30Z', open],
  ['and half an hour before', EVENINGS, KOLKATA, '2026-12-25T12:00Z', { open: false, nextOpening: 'Fri 6:00 PM' }],
  ['the same moment in another shop', EVENINGS, 'Asia/Riyadh', '2026-12-25T12:30Z', { open: false, nextOpening: 'Fri 6:00 PM' }],
  ['after midnight', EVENINGS, KOLKATA, '2026-12-26T20:29Z', open],
  ['Sunday at two in the morning', EVENINGS, KOLKATA, '2026-12-26T20:30Z', { open: false, nextOpening: 'Sun 10:00 AM' }],
  ['over the end of the week', ['Sat 22:00 - 3:00'], 'UTC', '2026-12-27T02:59Z', open],
  ['days that run over the week’s end', ['Sat - Mon 8:00 AM - 9:00 PM'], 'UTC', '2026-12-28T09:00Z', open],
  ['around the clock', ['Mon - Sun 12:00 AM - 12:00 AM'], 'UTC', '2026-12-28T00:00Z', open],
  ['words that nobody can count with', ['Ask at the counter'], 'UTC', '2026-12-28T00:00Z', open],
])('whether the store is open, and when it opens next: %s', (_, lines, timeZone, at, opening) => {
  expect(openingAt(lines, timeZone, Date.parse(at))).toEqual(opening);
});
