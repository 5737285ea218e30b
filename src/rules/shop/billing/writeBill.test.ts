import { expect, it } from 'vitest';
import { orderTotals } from './billTotals.ts';
import { receiptNumberOf } from './receiptNumber.ts';
import { type BillToWrite, type SoldCharge, type SoldLine, writeBill } from './writeBill.ts';

const TEA: SoldLine = {
  productUUID: 'tea',
  name: 'Masala tea',
  sellingPrice: 118,
  purchasePrice: 40,
  quantity: 2,
  modifiers: [{ uuid: 'large', name: 'Large', price: 10 }],
  modifierPrice: 10,
  discountPercent: 50,
  discountUUID: 'happy-hour',
  taxes: [
    { uuid: 'gst', name: 'GST', taxPercentage: 18, approachType: 0 },
    { uuid: 'cess', name: 'Cess', taxPercentage: 1, approachType: 1, enabled: false },
    { name: 'typed in by hand', taxPercentage: 0 },
  ],
  comment: 'less sugar',
};

function written(bill: Partial<BillToWrite> = {}, lines = [TEA], charges: SoldCharge[] = []) {
  const decimals = bill.decimals ?? 2;
  return writeBill({
    totals: orderTotals(lines, { type: 'percentage', value: 10 }, charges, 1, decimals),
    payments: [],
    decimals,
    uuid: 'bill',
    lineUuid: (index) => `line-${index}`,
    receiptNumber: '202612251845120340042',
    orderedAt: Date.UTC(2026, 11, 25, 13, 15, 12, 34),
    ...bill,
  });
}

it('a bill is written with the cloud’s field names, in a fixed order', () => {
  const charge = { uuid: 'packing', name: 'Packing', type: 1, value: 5 };
  const payments = [{ paymentTypeId: 2, paymentAmountTendered: 500, paymentChange: 380 }];
  const body = {
    uuid: 'bill',
    receiptNumber: '202612251845120340042',
    customerUUID: 'ann',
    title: 'Table 4',
    diningOptionId: 3,
    shiftID: null,
    discountCoupon: 0,
    discountExtra: 10.85,
    discountLoyalty: 0,
    discountProduct: 128,
    totalDiscount: 138.85,
    totalTax: 0,
    totalOtherCharges: 5,
    grossPrice: 256,
    netPrice: 120,
    roundOff: -0.19,
    status: 1,
    channelType: 101,
    refundedOrderUUID: null,
    orderedDate: '2026-12-25 13:15:12',
    updatedDate: '2026-12-25 13:15:12',
    note: 'to go',
    onlineOrderId: 12,
    listOrderPayments: [{ paymentTypeId: 2, paymentAmountTendered: 500, paymentTotal: 120, paymentChange: 380 }],
    listOrderItems: [
      {
        uuid: 'line-0',
        productUUID: 'tea',
        itemName: 'Masala tea',
        totalBuyingPrice: 80,
        quantity: 2,
        refundedQuantity: 0,
        price: 118,
        modifierPrice: 10,
        discountUUID: 'happy-hour',
        discountPercentage: 50,
        discountValue: 64,
        totalPrice: 236,
        totalModifierPrice: 20,
        itemGrossPrice: 64,
        grossPrice: 256,
        totaltaxIncludedInPriceValue: 17.57,
        totaltaxExcludedInPriceValue: 0,
        totaltaxableValue: 17.57,
        totaltaxPercentage: 18,
        totalDiscount: 128,
        billDiscountShare: 10.85,
        taxableAmount: 97.62,
        netPrice: 115.19,
        comment: 'less sugar',
        refundedOrderItemUUID: null,
        listOrderItemTax: [
          { taxUUID: 'gst', taxName: 'GST', approachType: 0, taxPercentage: 18, taxValue: 8.785, lineTaxValue: 17.57 },
        ],
        listOrderItemModifier: [{ modifierItemUUID: 'large', itemName: 'Large', price: 10 }],
      },
    ],
    listOrderOtherCharges: [{ otherChargesOnBillUUID: 'packing', type: 1, name: 'Packing', percentage: 5, amount: 5 }],
  };
  const details = { customer: { uuid: 'ann' }, diningOption: { id: 3 }, title: 'Table 4', note: 'to go' };
  const bill = written({ ...details, payments, onlineOrderId: '12' }, [TEA], [charge]);
  expect(JSON.stringify(bill, null, 1)).toBe(JSON.stringify(body, null, 1)); // the order of the fields too
});

it.each<[string, Partial<BillToWrite>, object]>([
  ['no customer, option, title or note', {}, { customerUUID: null, diningOptionId: 1, title: '', note: '' }],
  ['a customer who has no uuid', { customer: { uuid: '' } }, { customerUUID: null }],
  [
    'three decimals, and more change than money',
    {
      decimals: 3,
      payments: [
        { paymentTypeId: 2, paymentAmountTendered: 1.2345 },
        { paymentTypeId: 3, paymentAmountTendered: 1, paymentChange: 2 },
      ],
    },
    {
      listOrderPayments: [
        { paymentTypeId: 2, paymentAmountTendered: 1.235, paymentTotal: 1.235, paymentChange: 0 },
        { paymentTypeId: 3, paymentAmountTendered: 1, paymentTotal: 0, paymentChange: 2 },
      ],
    },
  ],
])('a bill can be written with %s', (_, bill, fields) => expect(written(bill)).toMatchObject(fields));

it.each([0, -3, 1.5, null, 'A7'])('a bill names no online order when the id is %j', (onlineOrderId) => {
  expect(written({ onlineOrderId })).not.toHaveProperty('onlineOrderId');
});

it('a bill line lists a tax of 0 % too', () => {
  const zero = { taxPercentage: 0, approachType: 1 };
  const [line] = written({}, [{ sellingPrice: 10, taxes: [{ ...zero, uuid: 'zero', name: 'Zero rated' }] }]).listOrderItems;
  expect(line?.listOrderItemTax).toEqual([{ ...zero, taxUUID: 'zero', taxName: 'Zero rated', taxValue: 0, lineTaxValue: 0 }]);
});

it('a receipt number is made of the shop’s local time, with leading zeros', () => {
  const time = { year: 2026, month: 12, day: 25, hour: 18, minute: 45, second: 12 };
  expect(receiptNumberOf(time, 34, 42)).toBe('202612251845120340042');
  expect(receiptNumberOf({ year: 2027, month: 1, day: 2, hour: 0, minute: 3, second: 4 }, 999, 9999)).toBe(
    '202701020003049999999',
  );
});
