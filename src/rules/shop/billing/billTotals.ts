// Computes the money fields of a bill from its cart lines: line figures, extra charges, round-off and payments. Also checks that
// a stored bill adds up. The cart uses the same functions, so both sides show the same amounts.

import type { BillBody } from '../../../contracts/records.ts';
import { cleanSum, minorUnitsOf, moneyInMinor, roundMoney, wholeMinor } from '../../rounding.ts';
import { numberOf } from '../../values.ts';
import { chargesOf, linesOf } from './billParts.ts';
import {
  type GstLine,
  type GstLinesResult,
  isIncludedTax,
  type OrderDiscount,
  priceAfterDiscount,
  sumOf,
  type TaxEntry,
} from './linePricing.ts';
import { applyRoundOff } from './roundOff.ts';

const SOLD_BY_WEIGHT = 1;
/** Kinds of a discount and of an extra charge. */
export const PERCENTAGE = 0;
export const FIXED_AMOUNT = 1;

export interface CartLine {
  /** Per unit, like `modifierPrice`. */
  readonly sellingPrice: number;
  readonly modifierPrice?: number;
  readonly modifiers?: readonly unknown[];
  /** One when missing. */
  readonly quantity?: number;
  readonly discountPercent?: number;
  readonly purchasePrice?: number;
  readonly taxes?: readonly TaxEntry[];
  readonly soldBy?: number;
}

export interface CalculatedTax {
  readonly uuid: string | null;
  readonly name: string;
  readonly approachType: number;
  readonly taxPercentage: number;
  /** Per unit, not rounded. */
  readonly taxValue: number;
  readonly enabled: boolean;
}

/** Not rounded: money is rounded once, when the bill is priced. */
export interface LineFigures {
  readonly quantity: number;
  readonly discountValue: number;
  readonly itemGrossPrice: number;
  readonly totalPrice: number;
  readonly totalModifierPrice: number;
  readonly totalBuyingPrice: number;
  readonly totalDiscount: number;
  readonly grossPrice: number;
  readonly totaltaxIncludedInPriceValue: number;
  readonly totaltaxExcludedInPriceValue: number;
  /** The tax of the whole line, although the name says "taxable". */
  readonly totaltaxableValue: number;
  readonly totaltaxPercentage: number;
  readonly netPrice: number;
  readonly calculatedTaxes: readonly CalculatedTax[];
}

export interface ExtraCharge {
  readonly type?: number | 'percentage' | null;
  readonly percentage?: number | null;
  readonly value?: number | null;
  readonly amount?: number | null;
}

export interface OrderTotals<Line, Charge> {
  readonly grossPrice: number;
  readonly discountProduct: number;
  readonly discountExtra: number;
  readonly totalDiscount: number;
  /** Taxes added to the prices; those contained in the prices are `totalTaxIncluded`. */
  readonly totalTax: number;
  readonly totalTaxIncluded: number;
  readonly totalOtherCharges: number;
  readonly netPrice: number;
  readonly netPriceBeforeRoundOff: number;
  readonly roundOff: number;
  readonly calculatedCharges: readonly (Charge & { readonly calculatedAmount: number })[];
  readonly gstLines: readonly GstLine[];
  readonly calculated: readonly (Line & LineFigures)[];
  /** The result that `gstLines` is taken from, with its sums. */
  readonly priced: GstLinesResult;
}

export interface Payment {
  readonly paymentTypeId: number | null;
  readonly paymentAmountTendered: number;
  readonly paymentChange?: number;
}

export const isSoldByWeight = ({ soldBy }: { readonly soldBy?: unknown }): boolean => Number(soldBy) === SOLD_BY_WEIGHT;

/** Removes the modifiers of goods that are sold by weight: their price would be charged per kilogram. */
export function withoutWeightModifiers<Line extends CartLine>(line: Line): Line {
  if (!isSoldByWeight(line)) return line;
  const hasModifiers = (line.modifiers?.length ?? 0) > 0 || (line.modifierPrice ?? 0) > 0;
  return hasModifiers ? { ...line, modifiers: [], modifierPrice: 0 } : line;
}

export function calculateItem<Line extends CartLine>(cartLine: Line): Line & LineFigures {
  const line = withoutWeightModifiers(cartLine);
  const { sellingPrice: price, modifierPrice = 0, quantity = 1, discountPercent = 0, purchasePrice = 0, taxes = [] } = line;
  const discountValue = discountPercent > 0 ? ((price + modifierPrice) * discountPercent) / 100 : 0;
  const itemGrossPrice = price + modifierPrice - discountValue;

  let included = 0;
  let onTop = 0;
  let totalRate = 0;
  const calculatedTaxes = taxes.map((tax): CalculatedTax => {
    const { taxPercentage: rate } = tax;
    const enabled = tax.enabled !== false;
    let taxValue = 0;
    if (enabled && isIncludedTax(tax)) {
      taxValue = itemGrossPrice - (itemGrossPrice * 100) / (100 + rate);
      included += taxValue;
    } else if (enabled) {
      taxValue = (itemGrossPrice * rate) / 100;
      onTop += taxValue;
    }
    if (enabled) totalRate += rate;
    return {
      uuid: tax.uuid ?? null,
      name: tax.name ?? '',
      approachType: tax.approachType ?? 0,
      taxPercentage: rate,
      taxValue,
      enabled,
    };
  });

  const totalPrice = price * quantity;
  const totalModifierPrice = modifierPrice * quantity;
  const totalDiscount = discountValue * quantity;
  const grossPrice = totalPrice + totalModifierPrice;
  return {
    ...line,
    quantity,
    discountValue,
    itemGrossPrice,
    totalPrice,
    totalModifierPrice,
    totalBuyingPrice: purchasePrice * quantity,
    totalDiscount,
    grossPrice,
    totaltaxIncludedInPriceValue: included * quantity,
    totaltaxExcludedInPriceValue: onTop * quantity,
    totaltaxableValue: (included + onTop) * quantity,
    totaltaxPercentage: totalRate,
    netPrice: grossPrice + onTop * quantity - totalDiscount,
    calculatedTaxes,
  };
}

export function isPercentageCharge(charge: ExtraCharge): boolean {
  return charge.type === PERCENTAGE || charge.type === 'percentage';
}

export function orderTotals<Line extends CartLine, Charge extends ExtraCharge>(
  lines: readonly Line[],
  discount: OrderDiscount | null | undefined,
  charges: readonly Charge[] | null | undefined,
  roundOffMode: unknown,
  decimals: unknown,
): OrderTotals<Line, Charge> {
  const unit = minorUnitsOf(decimals);
  const calculated = lines.map((line) => calculateItem(line));
  const gross = sumOf(calculated.map((line) => moneyInMinor(line.grossPrice, decimals))) / unit;
  const itemDiscounts = sumOf(calculated.map((line) => moneyInMinor(line.totalDiscount, decimals))) / unit;
  const priced = priceAfterDiscount(calculated, discount, decimals);
  const totalDiscount = itemDiscounts + priced.billDiscount;

  // Percentage charges are computed from the prices less all discounts, without the added taxes. Charges stay unrounded: only the
  // sum of everything is rounded, once.
  const chargesBase = gross - totalDiscount;
  const calculatedCharges = (charges ?? []).map((charge) => ({
    ...charge,
    calculatedAmount: isPercentageCharge(charge)
      ? (chargesBase * (charge.percentage ?? charge.value ?? 0)) / 100
      : (charge.amount ?? charge.value ?? 0),
  }));
  const chargesTotal = sumOf(calculatedCharges.map((charge) => charge.calculatedAmount));
  const rounded = applyRoundOff(wholeMinor(priced.itemsPaise + chargesTotal * unit) / unit, roundOffMode, decimals);

  return {
    grossPrice: cleanSum(gross, decimals),
    discountProduct: cleanSum(itemDiscounts, decimals),
    discountExtra: cleanSum(priced.billDiscount, decimals),
    totalDiscount: cleanSum(totalDiscount, decimals),
    totalTax: cleanSum(priced.taxExcluded, decimals),
    totalTaxIncluded: cleanSum(priced.taxIncluded, decimals),
    totalOtherCharges: cleanSum(chargesTotal, decimals),
    netPrice: rounded.total,
    netPriceBeforeRoundOff: rounded.beforeRoundOff,
    roundOff: rounded.roundOff,
    calculatedCharges,
    gstLines: priced.lines,
    calculated,
    priced,
  };
}

/** One line per payment type: a partial refund is divided by payment type, and a second cash line would get nothing back. */
export function paymentLinesOf(payments: readonly Payment[], decimals: unknown) {
  return [...Map.groupBy(payments, ({ paymentTypeId }) => paymentTypeId)].map(([paymentTypeId, parts]) => {
    const tendered = sumOf(parts.map((part) => part.paymentAmountTendered));
    const change = sumOf(parts.map((part) => part.paymentChange ?? 0));
    return {
      paymentTypeId,
      paymentAmountTendered: roundMoney(tendered, decimals),
      paymentTotal: roundMoney(Math.max(tendered - change, 0), decimals),
      paymentChange: roundMoney(change, decimals),
    };
  });
}

/** The money fields of a bill's body that don't add up; none = consistent. */
export function checkOrderTotals(body: BillBody, decimals: unknown): ('netPrice' | 'grossPrice')[] {
  const net = Number(body.netPrice ?? Number.NaN);
  if (!Number.isFinite(net) || net < 0) return ['netPrice'];
  const unit = minorUnitsOf(decimals);
  const paise = (value: unknown) => wholeMinor(numberOf(value) * unit);
  const items = linesOf(body);
  const charges = chargesOf(body);

  const lines = sumOf(items.map((item) => paise(item.netPrice)));
  const extra = paise(sumOf(charges.map((charge) => numberOf(charge.amount))));
  const gross = sumOf(items.map((item) => paise(item.grossPrice)));
  const problems: ('netPrice' | 'grossPrice')[] = [];
  if (Math.abs(lines + extra + paise(body.roundOff) - paise(net)) > 1) problems.push('netPrice');
  // Each header figure is rounded on its own, so a line may be off by one minor unit.
  if (items.length > 0 && Math.abs(gross - paise(body.grossPrice)) > items.length) problems.push('grossPrice');
  return problems;
}
