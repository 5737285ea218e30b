// A shift with its totals, for the register and the shift list.

import type { ShiftSummary } from '../../src/contracts/records.ts';
import { roundMoney } from '../../src/rules/rounding.ts';
import { numberOf } from '../../src/rules/values.ts';
import type { Cloud } from '../state/cloud.ts';
import type { Stored } from '../state/records.ts';
import { cashOfShift, shiftFigures } from '../trade/shiftFigures.ts';
import { cashRow } from './cashRow.ts';

const isoOf = (ms: number) => new Date(ms).toISOString();

/** `toDay` gives the shop's day of a moment. */
export function shiftRow(cloud: Cloud, shift: Stored<'shift'>, toDay: (ms: number) => string): ShiftSummary {
  const { fields } = shift;
  const figures = shiftFigures(cloud, shift);
  return {
    uuid: shift.uuid,
    serverId: shift.id,
    shiftNumber: fields.number,
    shiftExist: true,
    shiftOpenedUser: cloud.users.get(fields.userId)?.userName ?? '',
    shiftOpenedDate: toDay(fields.openedAt),
    shiftClosingDate: fields.closedAt === null ? null : toDay(fields.closedAt),
    shiftOpenedAtUtc: isoOf(fields.openedAt),
    shiftClosedAtUtc: fields.closedAt === null ? null : isoOf(fields.closedAt),
    ...figures,
    cashOnEnd: fields.cashOnEnd,
    difference: fields.cashOnEnd === null ? null : roundMoney(fields.cashOnEnd - numberOf(figures.totalExpectedCashAmount), 3),
    reason: fields.reason,
    item: cashOfShift(cloud, shift).map((move) => cashRow(move, toDay)),
  };
}
