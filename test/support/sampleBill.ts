// A sales bill as the payment screen sends it, for tests and benchmarks that need the weight of a real one.

import { randomUUID } from 'node:crypto';

export interface SampleBill {
  readonly uuid: string;
  readonly receiptNumber: string;
  readonly listOrderItems: readonly object[];
  readonly [field: string]: unknown;
}

const TAX = { taxUUID: '5d1c0f6e-7a52-4a53-9d0c-0a4f6b2d9a11', taxName: 'VAT 5 %', taxPercentage: 5, approachType: 1 };

function line(number: number) {
  const grossPrice = 100 + number;
  const taxValue = grossPrice * 0.05;
  return {
    uuid: randomUUID(),
    productUUID: randomUUID(),
    title: `Product ${number} with a name of usual length`,
    quantity: 1 + (number % 3),
    sellingPrice: grossPrice,
    purchasePrice: grossPrice / 2,
    itemGrossPrice: grossPrice,
    totalModifierPrice: 0,
    totalBuyingPrice: grossPrice / 2,
    totalDiscount: 0,
    grossPrice,
    totaltaxIncludedInPriceValue: 0,
    totaltaxExcludedInPriceValue: taxValue,
    totaltaxPercentage: TAX.taxPercentage,
    netPrice: grossPrice + taxValue,
    note: '',
    listOrderItemModifier: [],
    listOrderItemTax: [{ ...TAX, taxValue }],
  };
}

export function sampleBill(receiptNumber: string, lines = 8): SampleBill {
  const listOrderItems = Array.from({ length: lines }, (_, index) => line(index));
  const grossPrice = listOrderItems.reduce((sum, item) => sum + item.grossPrice, 0);
  const netPrice = listOrderItems.reduce((sum, item) => sum + item.netPrice, 0);
  return {
    uuid: randomUUID(),
    receiptNumber,
    status: 1,
    paymentStatus: 11,
    channelType: 102,
    shiftUUID: 'c3a1f0de-13a5-4c38-8f0e-7f3b8c0a5b10',
    customerUUID: null,
    orderedDate: '2026-01-05 09:00:00',
    updatedDate: '2026-01-05 09:00:00',
    grossPrice,
    totalTax: netPrice - grossPrice,
    totalDiscount: 0,
    totalOtherCharges: 0,
    roundOff: 0,
    netPrice,
    listOrderItems,
    listOrderPayments: [{ uuid: randomUUID(), paymentTypeId: 2, paymentTotal: netPrice, paymentAmountTendered: netPrice }],
    listOrderOtherCharges: [],
  };
}
