// What stands below the name of a line. Amounts are written by the caller; what is shown, and how much it is, is decided here.

import { isSoldByWeight } from '../../../../../rules/shop/billing/billTotals.ts';
import { type GstLine, isIncludedTax } from '../../../../../rules/shop/billing/linePricing.ts';
import { isPieceUnit } from '../../../../../rules/shop/products/saleUnit.ts';
import type { CartItem } from '../../cart/cartItem.ts';

/** Of a cart line; all but the codes are shown where nothing is said. */
export interface CartDisplaySettings {
  readonly showCartImage?: boolean;
  readonly showCartSku?: boolean;
  readonly showCartBarcode?: boolean;
  readonly showCartUnit?: boolean;
}

export interface ShownTax {
  /** Empty where the shop gave it none. */
  readonly name: string;
  readonly percentage: number;
  readonly isIncluded: boolean;
  /** On the whole line, after its share of the bill discount. */
  readonly amount: number;
}

/** By the bill as it is priced; a line that isn't priced yet has its own taxes. */
export function shownTaxesOf(item: CartItem, gstLine: GstLine | undefined): readonly ShownTax[] {
  const taxes = gstLine
    ? gstLine.taxes.map((tax) => ({ ...tax, amount: tax.lineTaxValue }))
    : item.calculatedTaxes.map((tax) => ({ ...tax, amount: tax.taxValue * item.quantity }));
  return taxes
    .filter(({ enabled, amount }) => enabled && amount > 0)
    .map((tax) => ({
      name: tax.name,
      percentage: tax.taxPercentage,
      isIncluded: isIncludedTax(tax),
      amount: tax.amount,
    }));
}

/** Whether a line would be drawn the same: a new bill discount prices all lines anew, though most come out as they were. */
export function sameTaxes(one: GstLine | undefined, other: GstLine | undefined): boolean {
  if (one === other) return true;
  return (
    one?.taxes.length === other?.taxes.length &&
    (one?.taxes ?? []).every((tax, at) => {
      const next = other!.taxes[at]!;
      return (
        tax.lineTaxValue === next.lineTaxValue &&
        tax.name === next.name &&
        tax.taxPercentage === next.taxPercentage &&
        tax.approachType === next.approachType &&
        tax.enabled === next.enabled
      );
    })
  );
}

export const lineDiscountOf = ({ totalDiscount, grossPrice, discountPercent }: CartItem): number =>
  totalDiscount || (grossPrice * discountPercent) / 100;

/** In English the shop's own word stays; elsewhere it would be the only English one. Null when no unit is shown. */
export function pieceUnitOf(item: CartItem, settings: CartDisplaySettings, language: string, translated: string): string | null {
  if (settings.showCartUnit === false || isSoldByWeight(item)) return null;
  const unit = item.unitName || 'PCS';
  return language !== 'en' && isPieceUnit(unit) ? translated : unit;
}
