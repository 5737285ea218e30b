// A customer's totals are calculated from bills and ledger entries at each call and never stored, so they can't differ from them.

import { roundMoney } from '../../src/rules/rounding.ts';
import { STATUS_REFUND, STATUS_SALE } from '../../src/rules/shop/billing/billBody.ts';
import { numberOf } from '../../src/rules/values.ts';
import type { Cloud } from '../state/cloud.ts';
import { Way } from '../state/records.ts';
import { sum } from '../values.ts';

export interface CustomerFigures {
  /** Money in minus money out: below 0, the customer owes the shop. */
  balance: number;
  spent: number;
  orders: number;
  returned: number;
  returns: number;
  lastVisitAt: number;
  points: number;
}

const NOTHING: Readonly<CustomerFigures> = Object.freeze({
  balance: 0,
  spent: 0,
  orders: 0,
  returned: 0,
  returns: 0,
  lastVisitAt: 0,
  points: 0,
});

/** The totals of all customers of a business, calculated in one pass. */
export function figuresOfCustomers(cloud: Cloud, businessId: number): (customerId: number) => Readonly<CustomerFigures> {
  const figures = new Map<number, CustomerFigures>();
  const of = (customerId: number) => {
    let own = figures.get(customerId);
    if (!own) {
      own = { ...NOTHING };
      figures.set(customerId, own);
    }
    return own;
  };
  for (const { fields } of cloud.tables.ledger.all(businessId)) {
    of(fields.customerId).balance += fields.type === Way.In ? fields.amount : -fields.amount;
  }
  for (const { fields } of cloud.tables.bill.all(businessId)) {
    if (fields.customerId === null) continue;
    const own = of(fields.customerId);
    const net = Math.abs(numberOf(fields.body.netPrice));
    own.points += fields.pointsEarned - fields.pointsUsed;
    if (fields.status === STATUS_SALE) {
      own.spent += net;
      own.orders += 1;
      own.lastVisitAt = Math.max(own.lastVisitAt, fields.orderedAt);
    } else if (fields.status === STATUS_REFUND) {
      own.returned += net;
      own.returns += 1;
    }
  }
  return (customerId) => figures.get(customerId) ?? NOTHING;
}

export function balanceOf(cloud: Cloud, businessId: number, customerId: number): number {
  return roundMoney(figuresOfCustomers(cloud, businessId)(customerId).balance, 3);
}

/** The sum of all debts; advances of other customers are not subtracted. */
export function owedByAll(cloud: Cloud, businessId: number): number {
  const figures = figuresOfCustomers(cloud, businessId);
  return sum(cloud.tables.customer.all(businessId).map(({ id }) => Math.max(0, -figures(id).balance)));
}
