import { expect, test } from 'vitest';
import { printableOrderNote, splitDeliverTo, wrapNoteLines } from './orderNotes.ts';

test.each([
  ['no address', { note: 'Ring twice' }, '', 'Ring twice'],
  ['an address at the end', { note: 'Ring twice · Deliver to: 4 Lake\nView' }, '4 Lake View', 'Ring twice'],
  [
    'an address in the middle',
    { note: 'Online #12 · Deliver to: 4 Lake View · Ring twice' },
    '4 Lake View',
    'Online #12 · Ring twice',
  ],
  ['the last of two', { note: 'Deliver to: old · Deliver to: new' }, 'new', 'Deliver to: old'],
  ['an address of its own', { deliverTo: '9 Hill Road', note: 'Deliver to: 4 Lake View' }, '9 Hill Road', ''],
  [
    'the note of the payment first',
    { paymentNote: 'Paid at the door', note: 'x · Deliver to: 4 Lake View' },
    '4 Lake View',
    'Paid at the door',
  ],
])('a delivery address is separated from a note with %s', (_what, order, deliverTo, note) => {
  expect(splitDeliverTo(order)).toEqual({ deliverTo, note });
});

const TAGGED = 'Online #12 · Table 4';
test.each([
  [TAGGED, true, false, TAGGED],
  [TAGGED, false, true, 'Online #12'],
  [TAGGED, false, false, ''],
  ['Online #12', true, false, ''],
  ['Ring twice', true, false, ''],
  [' Ring twice ', false, true, 'Ring twice'],
])(
  'of the note "%s", with customer notes %s and order notes %s, "%s" is printed',
  (note, printCustomerNote, showOrderComment, printed) => {
    expect(printableOrderNote({ printCustomerNote, showOrderComment }, { note })).toBe(printed);
  },
);

test.each([
  ['whole words  as they\nfit', 12, 4, ['whole words', 'as they fit']],
  ['12345678901234567890 and on', 5, 4, ['12345678', '90123456', '7890 and', 'on']],
  ['one two three four five six', 8, 2, ['one two', 'three...']],
  ['', 32, 4, []],
])('the note "%s" is wrapped into lines of %d characters, at most %d lines', (text, width, most, lines) => {
  expect(wrapNoteLines(text, width, most)).toEqual(lines);
});
