// Prices the lines of a bill, in the cart on the page and in the data worker: the value, the taxes and the share of the bill
// discount of each line. All sums are made in whole minor units (paise, cents, fils), so that the lines add up to the bill
// exactly. Amounts are rounded at the steps below and nowhere else, because the shop's other devices expect the same results.

import { minorUnitsOf, moneyInMinor, wholeMinor } from '../../rounding.ts';
import { numberOf } from '../../values.ts';

/** Kinds of a tax: contained in the price or added to it. Any other value means added. */
export const TAX_INCLUDED = 0;
export const TAX_ON_TOP = 1;

export interface TaxEntry {
  readonly uuid?: string | null;
  readonly name?: string | null;
  readonly taxPercentage: number;
  /** TAX_INCLUDED when missing. */
  readonly approachType?: number;
  readonly enabled?: boolean | null;
}

export interface OrderDiscount {
  /** "percentage"; any other text means a fixed amount in currency units. */
  readonly type: string;
  readonly value: number;
}

export interface LineToPrice {
  readonly quantity: number;
  readonly grossPrice: number;
  readonly totalDiscount: number;
  readonly calculatedTaxes: readonly TaxEntry[];
}

export interface GstLineTax {
  readonly uuid: string | null;
  readonly name: string;
  readonly approachType: number;
  readonly taxPercentage: number;
  readonly enabled: boolean;
  /** This tax for the whole line; `taxValue` is the same per unit. */
  readonly lineTaxValue: number;
  readonly taxValue: number;
}

/** The name of this calculation, for comparing a bill with one of another device. */
export const GST_RULE_ID = 'gst-after-discount-2026-11-16';

/** All in currency units. */
export interface GstLine {
  /** The line's value without its included taxes, before the bill discount. */
  readonly netTaxable: number;
  readonly billDiscountShare: number;
  readonly taxableValue: number;
  readonly taxIncluded: number;
  readonly taxExcluded: number;
  readonly lineTax: number;
  readonly lineTotal: number;
  readonly totalTaxPercent: number;
  readonly taxes: readonly GstLineTax[];
}

export interface GstLinesResult {
  readonly rule: typeof GST_RULE_ID;
  readonly lines: readonly GstLine[];
  readonly billDiscount: number;
  /** The amount that a percentage discount is computed from. */
  readonly netTaxable: number;
  /** The amount that a fixed discount is taken off. */
  readonly fixedDiscountBase: number;
  readonly taxableValue: number;
  readonly taxIncluded: number;
  readonly taxExcluded: number;
  readonly itemsTotal: number;
  /** `itemsTotal` in whole minor units. */
  readonly itemsPaise: number;
}

export interface TaxPair {
  readonly partner: number;
  readonly isCgst: boolean;
}

export function sumOf(numbers: readonly number[]): number {
  return numbers.reduce((sum, number) => sum + number, 0);
}

/** The sum of one field over all records. */
export function totalOf<Part>(records: readonly Part[], field: keyof Part): number {
  return sumOf(records.map((record) => numberOf(record[field])));
}

export function isIncludedTax(tax: TaxEntry): boolean {
  return (tax.approachType ?? TAX_INCLUDED) === TAX_INCLUDED;
}

export function isActiveTax(tax: TaxEntry): boolean {
  return tax.enabled !== false && tax.taxPercentage !== 0;
}

export function taxNameOf(tax: TaxEntry): string {
  return tax.name ?? '';
}

/** Pairs the central and the state GST of a line: they are computed as one tax, which is then halved. */
export function pairsOf(taxes: readonly TaxEntry[]): ReadonlyMap<number, TaxPair> {
  const pairs = new Map<number, TaxPair>();
  const isCgst = (tax: TaxEntry) => /CGST/i.test(taxNameOf(tax));
  const isSgst = (tax: TaxEntry) => /SGST|UTGST/i.test(taxNameOf(tax)) && !isCgst(tax);
  taxes.forEach((central, index) => {
    if (pairs.has(index) || !isActiveTax(central) || !isCgst(central)) return;
    const partner = taxes.findIndex(
      (other, at) =>
        !pairs.has(at) &&
        isActiveTax(other) &&
        isSgst(other) &&
        other.taxPercentage === central.taxPercentage &&
        (other.approachType ?? TAX_INCLUDED) === (central.approachType ?? TAX_INCLUDED),
    );
    if (partner < 0) return;
    pairs.set(index, { partner, isCgst: true });
    pairs.set(partner, { partner: index, isCgst: false });
  });
  return pairs;
}

/** Splits the total into whole shares by weight. What rounding down leaves goes to the largest remainders, one unit each. */
export function splitByLargestRemainder(total: number, weights: readonly number[]): number[] {
  const sum = sumOf(weights);
  if (!(total > 0) || !(sum > 0)) return weights.map(() => 0);
  const whole = BigInt(sum);
  const products = weights.map((weight) => BigInt(total) * BigInt(weight)); // beyond 2^53 for large bills in fils
  const shares = products.map((product) => Number(product / whole));
  let left = total - sumOf(shares);
  const byRemainder = products
    .map((product, index) => ({ index, remainder: product % whole }))
    .sort((a, b) => (a.remainder === b.remainder ? a.index - b.index : a.remainder > b.remainder ? -1 : 1));
  for (const { index } of byRemainder) {
    if (left <= 0) break;
    if (!(weights[index]! > 0)) continue;
    shares[index]! += 1;
    left -= 1;
  }
  return shares;
}

const rateOf = ({ taxPercentage }: TaxEntry) => taxPercentage;
const isPercentage = (discount: OrderDiscount) => discount.type === 'percentage';

/** The bill discount in minor units, never above the base. */
export function billDiscountPaise(discount: OrderDiscount | null | undefined, basePaise: number, decimals: unknown): number {
  if (!discount || !(basePaise > 0) || !(discount.value > 0)) return 0;
  const { value } = discount;
  const paise = isPercentage(discount)
    ? wholeMinor((basePaise * Math.min(value, 100)) / 100)
    : wholeMinor(value * minorUnitsOf(decimals));
  return Math.min(paise, basePaise);
}

/** Each tax's amount on the taxable value; an odd minor unit of a pair goes to the central side. */
function taxAmountsOf(taxable: number, taxes: readonly TaxEntry[]): number[] {
  const pairs = pairsOf(taxes);
  return taxes.map((tax, index) => {
    if (!isActiveTax(tax)) return 0;
    const pair = pairs.get(index);
    if (!pair) return wholeMinor((taxable * tax.taxPercentage) / 100);
    const combined = wholeMinor((taxable * (tax.taxPercentage + taxes[pair.partner]!.taxPercentage)) / 100);
    const stateHalf = Math.floor(combined / 2);
    return pair.isCgst ? combined - stateHalf : stateHalf;
  });
}

/** Prices the lines after their own discounts and spreads the bill discount over them; taxes are worked out last. */
export function priceAfterDiscount(
  lines: readonly LineToPrice[],
  discount: OrderDiscount | null | undefined,
  decimals: unknown,
): GstLinesResult {
  const units = minorUnitsOf(decimals);

  const valued = lines.map((line) => {
    const taxes = line.calculatedTaxes;
    const price = Math.max(0, moneyInMinor(line.grossPrice, decimals) - moneyInMinor(line.totalDiscount, decimals));
    const includedRate = sumOf(taxes.filter((tax) => isActiveTax(tax) && isIncludedTax(tax)).map(rateOf));
    const net = includedRate > 0 ? (price * 100) / (100 + includedRate) : price;
    return { line, taxes, price, includedRate, net, netPaise: wholeMinor(net) };
  });
  const netTaxable = sumOf(valued.map(({ netPaise }) => netPaise));
  const priceTotal = sumOf(valued.map(({ price }) => price));

  const isFixed = discount != null && !isPercentage(discount);
  const billDiscount = billDiscountPaise(discount, isFixed ? priceTotal : netTaxable, decimals);
  // A fixed discount reduces what the customer pays, taxes included; a percentage is computed from the value before tax.
  const comesOffPrice = isFixed && billDiscount > 0;
  const shares = splitByLargestRemainder(
    billDiscount,
    valued.map(({ price, netPaise }) => (comesOffPrice ? price : netPaise)),
  );

  const priced = valued.map(({ line, taxes, price, includedRate, net, netPaise }, index) => {
    const share = shares[index]!;
    const hasIncluded = includedRate > 0;
    let taxable = netPaise - share;
    if (hasIncluded) taxable = Math.max(0, comesOffPrice ? ((price - share) * 100) / (100 + includedRate) : net - share);
    const amounts = taxAmountsOf(taxable, taxes);
    const included = sumOf(amounts.filter((_, at) => isIncludedTax(taxes[at]!)));
    const onTop = sumOf(amounts) - included;
    const taxablePaise = hasIncluded && comesOffPrice ? price - share - included : wholeMinor(taxable);
    const { quantity } = line;
    return {
      netPaise,
      share,
      taxablePaise,
      included,
      onTop,
      total: taxablePaise + included + onTop,
      totalTaxPercent: sumOf(taxes.filter(isActiveTax).map(rateOf)),
      taxes: taxes.map((tax, at): GstLineTax => {
        const lineTaxValue = amounts[at]! / units;
        return {
          uuid: tax.uuid ?? null,
          name: taxNameOf(tax),
          approachType: tax.approachType ?? TAX_INCLUDED,
          taxPercentage: tax.taxPercentage,
          enabled: tax.enabled !== false,
          lineTaxValue,
          taxValue: quantity > 0 ? lineTaxValue / quantity : 0,
        };
      }),
    };
  });

  const itemsPaise = sumOf(priced.map(({ total }) => total));
  return {
    rule: GST_RULE_ID,
    lines: priced.map((line) => ({
      netTaxable: line.netPaise / units,
      billDiscountShare: line.share / units,
      taxableValue: line.taxablePaise / units,
      taxIncluded: line.included / units,
      taxExcluded: line.onTop / units,
      lineTax: (line.included + line.onTop) / units,
      lineTotal: line.total / units,
      totalTaxPercent: line.totalTaxPercent,
      taxes: line.taxes,
    })),
    billDiscount: billDiscount / units,
    netTaxable: netTaxable / units,
    fixedDiscountBase: priceTotal / units,
    taxableValue: sumOf(priced.map(({ taxablePaise }) => taxablePaise)) / units,
    taxIncluded: sumOf(priced.map(({ included }) => included)) / units,
    taxExcluded: sumOf(priced.map(({ onTop }) => onTop)) / units,
    itemsTotal: itemsPaise / units,
    itemsPaise,
  };
}
