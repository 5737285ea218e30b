import { expect, test } from 'vitest';
import { readHeldBill } from '../../../base/bills/storedBills.ts';
import { canSplitBill, quantityOnSplitBill } from './split/splitBill.ts';
import { allocateBillLetters, billLetterIndex, nextHoldId, tableBillNameOf } from './tableBills.ts';
import { createTables, tableOfBill } from './tables.ts';

function tablesOf(key: string | null = 'posTables:7', hasRoom = true) {
  const kept = new Map<string, string>();
  const store = {
    get: (name: string) => kept.get(name) ?? null,
    set: (name: string, value: string) => hasRoom && kept.set(name, value) === kept,
    remove: (name: string) => void kept.delete(name),
    keys: () => [...kept.keys()],
  };
  return createTables({ store, businessKeys: { scopedKey: () => key }, now: () => 1000, newUuid: () => `${kept.size}abc-` });
}

test('two tables can’t share a name, whatever its case and the spaces around it', () => {
  const tables = tablesOf();
  expect(tables.saveTable(null, ' Table 1 ')).toBeNull();
  const [first] = tables.readTables();
  expect(tables.saveTable(null, 'TABLE 1')).toBe('duplicate');
  expect(tables.saveTable(first!.id, 'Table 1')).toBeNull();
  expect(tables.saveTable(null, '  ')).toBe('required');
  expect(tableOfBill({ title: 'table 1 ' }, tables.readTables())).toEqual({ id: first!.id, name: 'Table 1' });
  expect(tableOfBill({ title: ' ' }, tables.readTables())).toBeNull();
  expect(tables.saveTable(first!.id, 'x'.repeat(45))).toBeNull();
  expect(tables.readTables()[0]?.name).toHaveLength(40);
  expect(tables.deleteTable(first!.id)).toBeNull();
  expect(tables.readTables()).toEqual([]);
});

test.each([
  ['no business is chosen', tablesOf(null)],
  ['the storage is full', tablesOf('posTables:7', false)],
])('when %s, a new table is reported as not saved', (_, tables) => {
  expect(tables.saveTable(null, 'Patio')).toBe('notSaved');
  expect(tables.readTables()).toEqual([]);
});

test.each([
  ['Table 5', 'A', '5-A'],
  ['Patio', 'B', 'Patio-B'],
  ['Table', 'A', 'Table-A'],
  ['Table5', 'A', 'Table5-A'],
  [' Table 5', null, 'Table 5'],
])('the bill of "%s" with the letter %s is called %s', (title, letter, name) => {
  expect(tableBillNameOf(title, letter)).toBe(name);
});

test.each([
  ['the first split', null, [], 2, ['A', 'B', 'C']],
  ['a second split', 'A', ['C'], 2, ['A', 'D', 'E']],
  ['a split of the last bill', 'C', ['A'], 1, ['C', 'D']],
  ['more bills than letters', 'A', ['Z'], 2, ['A', '27', '28']],
  ['a letter that got lost', null, ['A', null], 1, ['B', 'C']],
])('%s: each bill gets a letter that no other bill has', (_, own, others, count, letters) => {
  const { kept, added } = allocateBillLetters(own, others, count);
  expect([kept, ...added]).toEqual(letters);
  expect(letters.map(billLetterIndex)).toEqual([...letters.map(billLetterIndex)].sort((one, other) => one - other));
});

test('a held bill never gets the number of another, even when the clock was set back', () => {
  expect(nextHoldId([{ holdId: 5000 }, { holdId: 'x' }].map(readHeldBill), 1000, 2)).toBe(5003);
});

test('pieces that move to other bills leave the one that is split', () => {
  const line = { id: 4, quantity: 5 };
  const allocation = new Map([
    [
      4,
      new Map([
        [1, 2],
        [2, 1],
      ]),
    ],
  ]);
  expect([0, 1, 2, 3].map((bill) => quantityOnSplitBill(line, allocation, bill))).toEqual([2, 2, 1, 0]);
});

test.each([
  ['two lines', [{ quantity: 1 }, { quantity: 1 }], true],
  ['one line of two pieces', [{ quantity: 2 }], true],
  ['one piece', [{ quantity: 1 }], false],
  ['one weighed line', [{ quantity: 2.5, soldBy: 1 }], false],
])('a bill of %s can be split: %s', (_, lines, expected) => {
  expect(canSplitBill(lines)).toBe(expected);
});
