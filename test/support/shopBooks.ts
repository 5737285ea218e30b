// Calculates a shop's totals independently of the program, from the prices, quantities and payments stored in the cloud. Tests
// compare reports and cards with them.

import type { Sandbox } from '../../sandbox/startSandbox.ts';
import { roundMoney } from '../../src/rules/rounding.ts';
import { type JsonRecord, numberOf, parseRecord, recordsOf } from '../../src/rules/values.ts';

const INDIA_MS = 5.5 * 3_600_000;
const GROCERY = 101;
export const [CREDIT, CASH, POINTS] = [1, 2, 100];

export interface StoredBill {
  readonly isSale: boolean;
  /** The shop's local time, stored as if it were UTC. */
  readonly at: Date;
  readonly day: string;
  readonly body: JsonRecord;
}

export async function storedBills(cloud: Sandbox, businessId = GROCERY): Promise<readonly StoredBill[]> {
  const stored = recordsOf(await cloud.steer('GET', `/state?kind=order&businessId=${businessId}`));
  return stored.map(({ fields }) => {
    const { status, orderedAt, body } = parseRecord(fields);
    const at = new Date(numberOf(orderedAt) + INDIA_MS);
    return { isSale: status === 1, at, day: at.toISOString().slice(0, 10), body: parseRecord(body) };
  });
}

export const added = (amounts: readonly number[]) =>
  roundMoney(
    amounts.reduce((sum, amount) => sum + amount, 0),
    2,
  );
export const linesOf = ({ body }: StoredBill) => recordsOf(body.listOrderItems);
export const paidWith = ({ body }: StoredBill, typeId?: number) =>
  added(
    recordsOf(body.listOrderPayments)
      .filter(({ paymentTypeId }) => typeId === undefined || paymentTypeId === typeId)
      .map(({ paymentTotal }) => numberOf(paymentTotal)),
  );

/** The cost of weighed goods is not a whole cent; it is rounded per line, so that all sums agree. */
export const costOf = ({ totalBuyingPrice }: JsonRecord) => roundMoney(totalBuyingPrice, 2);

/** From prices, quantities and payments alone. */
export function figuresOf(from: readonly StoredBill[]) {
  const [sales, refunds] = [from.filter(({ isSale }) => isSale), from.filter(({ isSale }) => !isSale)];
  const ofLines = (amountOf: (line: JsonRecord) => number) => {
    const sum = (some: readonly StoredBill[]) => some.flatMap(linesOf).reduce((total, line) => total + amountOf(line), 0);
    return sum(sales) - sum(refunds);
  };
  const paid = (some: readonly StoredBill[], typeId?: number) => added(some.map((bill) => paidWith(bill, typeId)));
  const points = paid(sales, POINTS) - paid(refunds, POINTS);
  const exTax = ofLines(({ taxableAmount }) => numberOf(taxableAmount));
  return {
    grossSales: added(
      sales
        .flatMap(linesOf)
        .map((line) => roundMoney((numberOf(line.price) + numberOf(line.modifierPrice)) * numberOf(line.quantity), 2)),
    ),
    netSales: paid(sales),
    refund: paid(refunds),
    profit: added([exTax, -ofLines(costOf), -points]),
    orderCount: sales.length,
    credit: paid(sales, CREDIT),
    points: added([points]),
  };
}
