// What is shown below the name of a line: which details, and with what amounts. The caller formats them.

import { isSoldByWeight } from '../../../../../rules/shop/billing/billTotals.ts';
import { type GstLine, isIncludedTax } from '../../../../../rules/shop/billing/linePricing.ts';
import { isPieceUnit } from '../../../../../rules/shop/products/saleUnit.ts';
import type { CartItem } from '../../cart/cartItem.ts';

/** What a line of the cart shows. When a setting is missing, the picture and the unit are shown, and the codes are not. */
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

/** The taxes as the bill's totals have them; without `gstLine`, those of the line itself. */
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

/** Whether both lines show the same taxes. Each change of the bill makes new objects for all lines, though most keep their values. */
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

/** The unit of a product sold by the piece; null when none is shown. Unless the page is in English, a usual word such as "PCS" is translated. */
export function pieceUnitOf(item: CartItem, settings: CartDisplaySettings, language: string, translated: string): string | null {
  if (settings.showCartUnit === false || isSoldByWeight(item)) return null;
  const unit = item.unitName || 'PCS';
  return language !== 'en' && isPieceUnit(unit) ? translated : unit;
}
