import { describe, expect, it } from 'vitest';
import { cartBody } from '../../../../test/support/cart.ts';
import { type CartLine, calculateItem, checkOrderTotals, type ExtraCharge, orderTotals, paymentLinesOf } from './billTotals.ts';
import { type OrderDiscount, pairsOf, priceAfterDiscount, splitByLargestRemainder, type TaxEntry } from './linePricing.ts';

const included = (name: string, rate: number): TaxEntry => ({ name, taxPercentage: rate, approachType: 0 });
const onTop = (name: string, rate: number): TaxEntry => ({ name, taxPercentage: rate, approachType: 1 });
const cgstSgst = [included('CGST', 9), included('SGST', 9)];
const fixed = (value: number): OrderDiscount => ({ type: 'fixed', value });
const percent = (value: number): OrderDiscount => ({ type: 'percentage', value });

const priceOne = (line: CartLine, discount: OrderDiscount | null = null) => {
  const bill = priceAfterDiscount([calculateItem(line)], discount, 2);
  const { billDiscountShare: share, taxableValue: taxable, lineTotal: total, taxes } = bill.lines[0]!;
  return { share, taxable, taxes: taxes.map((tax) => tax.lineTaxValue), total };
};

describe('a line and its taxes', () => {
  it.each([
    ['tax in the price', { sellingPrice: 118, taxes: cgstSgst }, null, { share: 0, taxable: 100, taxes: [9, 9], total: 118 }],
    [
      'a fixed discount comes off the price',
      { sellingPrice: 118, taxes: cgstSgst },
      fixed(18),
      { share: 18, taxable: 84.75, taxes: [7.63, 7.62], total: 100 },
    ],
    [
      'a fixed discount of 10',
      { sellingPrice: 118, taxes: cgstSgst },
      fixed(10),
      { share: 10, taxable: 91.53, taxes: [8.24, 8.23], total: 108 },
    ],
    [
      'a percentage comes off the value',
      { sellingPrice: 118, taxes: cgstSgst },
      percent(10),
      { share: 10, taxable: 90, taxes: [8.1, 8.1], total: 106.2 },
    ],
    [
      'an odd unit goes to the central side',
      { sellingPrice: 10.05, taxes: [onTop('CGST', 9), onTop('SGST', 9)] },
      null,
      { share: 0, taxable: 10.05, taxes: [0.91, 0.9], total: 11.86 },
    ],
    // Other devices round by the same rule: these totals miss the price by one minor unit on purpose.
    [
      '20 % in 9.99',
      { sellingPrice: 9.99, taxes: [included('VAT', 20)] },
      null,
      { share: 0, taxable: 8.33, taxes: [1.67], total: 10 },
    ],
    [
      '28 % in 100.00',
      { sellingPrice: 100, taxes: [included('GST', 28)] },
      null,
      { share: 0, taxable: 78.13, taxes: [21.88], total: 100.01 },
    ],
    [
      'two taxes of 5 % in 100.00',
      { sellingPrice: 100, taxes: [included('A', 5), included('B', 5)] },
      null,
      { share: 0, taxable: 90.91, taxes: [4.55, 4.55], total: 100.01 },
    ],
    ['a discount above the price', { sellingPrice: 20 }, fixed(50), { share: 20, taxable: 0, taxes: [], total: 0 }],
    ['more than 100 %', { sellingPrice: 20 }, percent(150), { share: 20, taxable: 0, taxes: [], total: 0 }],
  ])('%s', (_, line, discount, expected) => expect(priceOne(line, discount)).toEqual(expected));

  it('pairs a central tax only with a state tax of the same rate and approach, when both are switched on', () => {
    const partnerOf = (...taxes: TaxEntry[]) => pairsOf(taxes).get(0)?.partner;
    expect(partnerOf(included('CGST 9', 9), included('igst', 9), included('utgst', 9))).toBe(2);
    expect(partnerOf(included('CGST', 9), included('SGST', 6))).toBeUndefined();
    expect(partnerOf(included('CGST', 9), onTop('SGST', 9))).toBeUndefined();
    expect(partnerOf(included('CGST', 9), { ...included('SGST', 9), enabled: false })).toBeUndefined();
    expect(partnerOf(included('CGST', 9), included('CGST+SGST', 9))).toBeUndefined();
  });

  it('ignores the modifiers of a weighed product', () => {
    const line = calculateItem({ sellingPrice: 40, quantity: 1.5, soldBy: 1, modifierPrice: 5, modifiers: [{ uuid: 'm' }] });
    expect(line).toMatchObject({ modifiers: [], modifierPrice: 0, grossPrice: 60 });
  });
});

it.each([
  [10, [1000, 1000, 1000], [4, 3, 3]],
  [1, [10000, 5000, 5000], [1, 0, 0]],
  [7, [3, 3, 3, 1], [2, 2, 2, 1]],
  [5, [0, 5], [0, 5]],
  [0, [5, 5], [0, 0]],
  [9_007_199_254_740_991, [9_007_199_254_740_991, 0], [9_007_199_254_740_991, 0]],
])('the amount %s is split by the weights %j into %j', (total, weights, shares) =>
  expect(splitByLargestRemainder(total, weights)).toEqual(shares),
);

describe('a whole bill', () => {
  const line: CartLine = { sellingPrice: 100, modifierPrice: 10, quantity: 2, discountPercent: 10, taxes: [onTop('VAT', 18)] };

  it('adds charges and rounds off', () => {
    expect(orderTotals([line], null, [], 0, 2)).toMatchObject({
      grossPrice: 220,
      discountProduct: 22,
      totalTax: 35.64,
      netPrice: 233.64,
    });
    expect(orderTotals([line], null, [{ type: 'percentage', percentage: 5 }], 1, 2)).toMatchObject({
      totalOtherCharges: 9.9,
      netPriceBeforeRoundOff: 243.54,
      netPrice: 244,
      roundOff: 0.46,
    });
  });

  it('rounds the charges by themselves, and the total with the unrounded charges', () => {
    const totals = orderTotals([{ sellingPrice: 23 }], null, [{ type: 0, value: 2.5 }], 0, 2);
    expect(totals).toMatchObject({ totalOtherCharges: 0.57, netPrice: 23.58 });
  });

  it('takes a fixed charge from its amount, else from its value', () => {
    const amounts = orderTotals(
      [line],
      null,
      [{ type: 1, amount: 20, value: 5 }, { type: 1, value: 5 }, { type: 1 }],
      0,
      2,
    ).calculatedCharges;
    expect(amounts.map((charge) => charge.calculatedAmount)).toEqual([20, 5, 0]);
  });

  it('takes the change off the payment line', () => {
    expect(paymentLinesOf([{ paymentTypeId: 2, paymentAmountTendered: 50, paymentChange: 7.25 }], 2)).toEqual([
      { paymentTypeId: 2, paymentAmountTendered: 50, paymentTotal: 42.75, paymentChange: 7.25 },
    ]);
  });

  it('adds up exactly, whatever is in the cart', () => {
    let seed = 20_261_116;
    const below = (limit: number) => {
      seed = (seed * 48_271) % 2_147_483_647;
      return seed % limit;
    };
    const taxSets = [
      [],
      cgstSgst,
      [onTop('CGST', 2.5), onTop('SGST', 2.5)],
      [included('VAT', 12)],
      [included('A', 5), onTop('B', 7)],
    ];
    for (let round = 0; round < 500; round += 1) {
      const decimals = below(4);
      const price = () => below(100_000) / 10 ** decimals;
      const lines = Array.from({ length: 1 + below(9) }, () => ({
        sellingPrice: price(),
        quantity: below(2) ? 1 + below(9) : (1 + below(5000)) / 1000,
        discountPercent: below(3) ? 0 : below(101),
        taxes: taxSets[below(taxSets.length)]!,
      }));
      const discount = [undefined, fixed(price()), percent(below(101))][below(3)];
      const charges: ExtraCharge[] = below(2)
        ? []
        : [
            { type: 0, percentage: below(20) },
            { type: 1, amount: price() },
          ];
      const cart = { lines, discount, charges, roundOffMode: below(5), decimals };
      const body = cartBody(cart);
      expect(checkOrderTotals(body, decimals), JSON.stringify(cart)).toEqual([]);
      const shares = body.listOrderItems.reduce((sum, item) => sum + Math.round(item.billDiscountShare * 10 ** decimals), 0);
      expect(shares, JSON.stringify(cart)).toBe(Math.round(body.discountExtra * 10 ** decimals));
    }
  });
});

it.each([
  ['one unit off', { netPrice: 10.01 }, []],
  ['two units off', { netPrice: 10.02 }, ['netPrice']],
  ['gross within a unit for each line', { netPrice: 10, grossPrice: 10.03 }, []],
  ['gross beyond that', { netPrice: 10, grossPrice: 10.04 }, ['grossPrice']],
  ['a negative price', { netPrice: -1, grossPrice: 99 }, ['netPrice']],
  ['no price', { netPrice: null, grossPrice: 99 }, ['netPrice']],
])('checks a stored bill: %s', (_, body, problems) => {
  const listOrderItems = [4, 4, 2].map((price) => ({ netPrice: price, grossPrice: price }));
  expect(checkOrderTotals({ grossPrice: 10, listOrderItems, ...body }, 2)).toEqual(problems);
});
