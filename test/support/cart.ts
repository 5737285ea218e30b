// A bill's body as the cart of the sales screen writes it, for tests that need true amounts.

import { randomUUID } from 'node:crypto';
import { roundMoney } from '../../src/rules/rounding.ts';
import { type CartLine, type ExtraCharge, orderTotals, paymentLinesOf } from '../../src/rules/shop/billing/billTotals.ts';
import type { BillDiscount, TaxEntry } from '../../src/rules/shop/billing/linePricing.ts';
import type { JsonRecord } from '../../src/rules/values.ts';

export interface Cart {
  readonly lines: readonly CartLine[];
  readonly discount?: BillDiscount;
  readonly charges?: readonly ExtraCharge[];
  /** Payment type id and its part of the total; the last one pays the rest. Without any, the bill is paid in cash. */
  readonly paid?: readonly (readonly [paymentTypeId: number, part?: number])[];
  readonly decimals?: number;
  readonly roundOffMode?: number;
  /** Further fields of the body. */
  readonly bill?: JsonRecord;
}

export interface CartBody extends JsonRecord {
  readonly uuid: string;
  readonly netPrice: number;
  readonly listOrderItems: readonly { readonly uuid: string; readonly quantity: number }[];
}

export const onTop = (taxName: string, taxPercentage: number): TaxEntry => ({
  taxUUID: `${taxName}-${taxPercentage}`,
  taxName,
  taxPercentage,
  approachType: 1,
});
export const included = (taxName: string, taxPercentage: number): TaxEntry => ({
  ...onTop(taxName, taxPercentage),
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
  const totals = orderTotals(lines, discount, charges, roundOffMode, decimals);
  const { grossPrice, netPrice, roundOff, totalTax, totalDiscount, totalOtherCharges, discountExtra, discountProduct } = totals;
  return {
    uuid: randomUUID(),
    status: 1,
    channelType: 101,
    customerUUID: null,
    grossPrice,
    netPrice,
    roundOff,
    totalTax,
    totalDiscount,
    totalOtherCharges,
    discountExtra,
    discountProduct,
    discountLoyalty: 0,
    listOrderPayments: paymentLinesOf(paymentsOf(netPrice, paid, decimals), decimals),
    listOrderOtherCharges: totals.calculatedCharges.map(({ calculatedAmount }) => ({ type: 1, amount: calculatedAmount })),
    listOrderItems: totals.calculated.map((line, index) => {
      const priced = totals.gstLines[index]!;
      const { calculatedTaxes: _, taxes: __, modifiers, ...figures } = line;
      return {
        ...figures,
        uuid: randomUUID(),
        productUUID: randomUUID(),
        itemName: `Item ${index + 1}`,
        quantity: Number(line.quantity ?? 1),
        price: line.sellingPrice,
        refundedQuantity: 0,
        totaltaxIncludedInPriceValue: priced.taxIncluded,
        totaltaxExcludedInPriceValue: priced.taxExcluded,
        totaltaxableValue: priced.lineTax,
        billDiscountShare: priced.billDiscountShare,
        taxableAmount: priced.taxableValue,
        netPrice: priced.lineTotal,
        listOrderItemTax: priced.taxes,
        listOrderItemModifier: modifiers ?? [],
      };
    }),
    ...bill,
  };
}
