// A customer's loyalty points: every gain and use, newest first, each with the balance after it.

import { roundMoney } from '../../src/rules/rounding.ts';
import { STATUS_REFUND } from '../../src/rules/shop/billing/billBody.ts';
import { type JsonRecord, utcStamp } from '../../src/rules/values.ts';
import type { Cloud } from '../state/cloud.ts';
import type { Stored } from '../state/records.ts';

const PointsKind = Object.freeze({ Earned: 1, Used: 2, Returned: 3, Adjusted: 5 });

interface Move {
  readonly id: number;
  readonly uuid: string;
  readonly at: number;
  readonly receiptNumber: string | null;
  readonly points: number;
  readonly kind: number;
}

function movesOf(cloud: Cloud, customer: Stored<'customer'>): Move[] {
  const opening: Move = {
    id: customer.id,
    uuid: customer.uuid,
    at: customer.createdAt,
    receiptNumber: null,
    points: customer.fields.openingPoints,
    kind: PointsKind.Adjusted,
  };
  const moves = cloud.tables.bill
    .all(customer.businessId)
    .filter(({ fields }) => fields.customerId === customer.id)
    .flatMap(({ id, uuid, fields }): Move[] => {
      const move = { id, uuid, at: fields.orderedAt, receiptNumber: fields.receiptNumber };
      const isRefund = fields.status === STATUS_REFUND;
      return [
        { ...move, points: -fields.pointsUsed, kind: isRefund ? PointsKind.Returned : PointsKind.Used },
        { ...move, points: fields.pointsEarned, kind: isRefund ? PointsKind.Returned : PointsKind.Earned },
      ];
    });
  return [opening, ...moves].filter(({ points }) => points !== 0).sort((a, b) => a.at - b.at || a.id - b.id);
}

export function pointRows(cloud: Cloud, customer: Stored<'customer'>): JsonRecord[] {
  let balance = 0;
  return movesOf(cloud, customer)
    .map(({ id, uuid, at, receiptNumber, points, kind }) => {
      balance = roundMoney(balance + points, 2);
      return { serverId: id, uuid, points, type: kind, pointDate: utcStamp(at), receiptNumber, balanceAfter: balance };
    })
    .reverse();
}
