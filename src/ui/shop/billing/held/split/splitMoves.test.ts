import { expect, test } from 'vitest';
import { quantityOnSplitBill, type SplitMoves } from './splitBill.ts';
import { moveLine, movePiece } from './splitMoves.ts';

const FIVE = { id: 1, quantity: 5, soldBy: 0 };
const FISH = { id: 2, quantity: 2.5, soldBy: 1 };
const NONE: SplitMoves = new Map();
const on = (moves: SplitMoves, line = FIVE) => [0, 1, 2].map((bill) => quantityOnSplitBill(line, moves, bill));

const threeMoved = [1, 2, 3].reduce((moves) => movePiece(moves, FIVE, 1, 1), NONE);

test.each([
  ['a tap moves all of a line', moveLine(NONE, FIVE, 1), [0, 5, 0]],
  ['a second one brings it back', moveLine(moveLine(NONE, FIVE, 1), FIVE, 1), [5, 0, 0]],
  ['+ moves one piece', threeMoved, [2, 3, 0]],
  ['a tap then brings back what is there', moveLine(threeMoved, FIVE, 1), [5, 0, 0]],
  ['or takes all of it to a third bill', moveLine(threeMoved, FIVE, 2), [0, 0, 5]],
  ['− gives one piece back', movePiece(threeMoved, FIVE, 1, -1), [3, 2, 0]],
  ['there is no sixth piece', [1, 2, 3, 4, 5, 6].reduce((moves) => movePiece(moves, FIVE, 1, 1), NONE), [0, 5, 0]],
  ['and none to give back', movePiece(NONE, FIVE, 1, -1), [5, 0, 0]],
])('splitting a bill: %s', (_, moves, expected) => {
  expect(on(moves)).toEqual(expected);
  expect(moves.has(1)).toBe(expected[0] !== 5);
});

test('a weighed line moves to another bill as a whole', () => {
  expect(on(moveLine(NONE, FISH, 2), FISH)).toEqual([0, 0, 2.5]);
});
