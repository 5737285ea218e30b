// The body of a bill as the cart of the sales screen sends it, for tests that need correct amounts or a bill of realistic size.

import { randomUUID } from 'node:crypto';
import { roundMoney } from '../../src/rules/rounding.ts';
import { orderTotals } from '../../src/rules/shop/billing/billTotals.ts';
import type { OrderDiscount, TaxEntry } from '../../src/rules/shop/billing/linePricing.ts';
import { type SalesOrderPayload, type SoldCharge, type SoldLine, writeBill } from '../../src/rules/shop/billing/writeBill.ts';
import type { JsonRecord } from '../../src/rules/values.ts';

export interface Cart {
  readonly lines: readonly SoldLine[];
  readonly discount?: OrderDiscount;
  readonly charges?: readonly SoldCharge[];
  /** Payment type id and its part of the total; the last one pays the rest. Without any, the bill is paid in cash. */
  readonly paid?: readonly (readonly [paymentTypeId: number, part?: number])[];
  readonly decimals?: number;
  readonly roundOffMode?: number;
  /** Further fields of the body. */
  readonly bill?: JsonRecord;
}

export type CartBody = SalesOrderPayload & JsonRecord;

const SOLD_AT = Date.UTC(2026, 0, 5, 9);

export const onTop = (name: string, taxPercentage: number): TaxEntry => ({
  uuid: `${name}-${taxPercentage}`,
  name,
  taxPercentage,
  approachType: 1,
});
export const included = (name: string, taxPercentage: number): TaxEntry => ({
  ...onTop(name, taxPercentage),
  approachType: 0,
});

function paymentsOf(net: number, paid: NonNullable<Cart['paid']>, decimals: number) {
  let left = net;
  return paid.map(([paymentTypeId, part]) => {
    const paymentAmountTendered = part === undefined ? left : roundMoney(net * part, decimals);
    left = roundMoney(left - paymentAmountTendered, decimals);
    return { paymentTypeId, paymentAmountTendered };
  });
}

export function cartBody({ lines, discount, charges, paid = [[2]], decimals = 2, roundOffMode = 0, bill }: Cart): CartBody {
  const products = lines.map((line, index) => ({ productUUID: randomUUID(), name: `Item ${index + 1}`, ...line }));
  const totals = orderTotals(products, discount, charges, roundOffMode, decimals);
  const payments = paymentsOf(totals.netPrice, paid, decimals);
  const [uuid, receiptNumber] = [randomUUID(), `R${randomUUID()}`];
  return {
    ...writeBill({ totals, payments, decimals, uuid, lineUuid: () => randomUUID(), receiptNumber, orderedAt: SOLD_AT }),
    ...bill,
  };
}

const VAT = onTop('VAT 5 %', 5);

/** A bill of usual length. */
export function sampleBill(receiptNumber: string, lines = 8): CartBody {
  return cartBody({
    lines: Array.from({ length: lines }, (_, number) => ({
      name: `Product ${number} with a name of usual length`,
      quantity: 1 + (number % 3),
      sellingPrice: 100 + number,
      purchasePrice: 50,
      taxes: [VAT],
    })),
    bill: { receiptNumber, shiftUUID: 'c3a1f0de-13a5-4c38-8f0e-7f3b8c0a5b10', channelType: 102, paymentStatus: 11 },
  });
}
