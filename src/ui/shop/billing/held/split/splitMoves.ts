// What the cashier does while a bill is split: a tap moves a whole line to the selected bill or back, + and − move one piece of it.

import { roundQuantity } from '../../../../../rules/rounding.ts';
import { quantityOnSplitBill, type SplitLine, type SplitMoves } from './splitBill.ts';

function give(moves: SplitMoves, line: SplitLine, shares: ReadonlyMap<number, number>): SplitMoves {
  const kept = [...shares].filter(([, quantity]) => quantity > 0);
  const others = [...moves].filter(([id]) => id !== line.id);
  return new Map(kept.length === 0 ? others : [...others, [line.id, new Map(kept)]]);
}

/** Moves the whole line to `bill`, also from other bills. What is on `bill` already goes back to the one that stays. */
export function moveLine(moves: SplitMoves, line: SplitLine, bill: number): SplitMoves {
  const isThere = quantityOnSplitBill(line, moves, bill) > 0;
  return give(moves, line, isThere ? new Map([...(moves.get(line.id) ?? []), [bill, 0]]) : new Map([[bill, line.quantity]]));
}

export const canTakeOne = (moves: SplitMoves, line: SplitLine): boolean => quantityOnSplitBill(line, moves, 0) >= 1;
export const canGiveBackOne = (moves: SplitMoves, line: SplitLine, bill: number): boolean =>
  quantityOnSplitBill(line, moves, bill) >= 1;

export function movePiece(moves: SplitMoves, line: SplitLine, bill: number, pieces: 1 | -1): SplitMoves {
  const isThere = pieces === 1 ? canTakeOne(moves, line) : canGiveBackOne(moves, line, bill);
  if (!isThere) return moves;
  const quantity = roundQuantity(quantityOnSplitBill(line, moves, bill) + pieces);
  return give(moves, line, new Map([...(moves.get(line.id) ?? []), [bill, quantity]]));
}
