// The editing of one line of the bill. Every function returns a changed copy, and the bill stays as it is until the cashier saves. The price is
// worked out as the bill does it.

import { PERCENT_DECIMALS, roundMoney, roundQuantity } from '../../../../rules/rounding.ts';
import { checkQuantityChange } from '../../../../rules/session/billRights.ts';
import { isSoldByWeight, PERCENTAGE } from '../../../../rules/shop/billing/billTotals.ts';
import { isIncludedTax, priceAfterDiscount, sumOf } from '../../../../rules/shop/billing/linePricing.ts';
import type { Discount } from '../../../../rules/shop/products/optionRecords.ts';
import type { ItemModifier } from '../../../base/bills/storedBills.ts';
import { clampPercent, type ItemChoices } from '../../../base/bills/storedBills.ts';
import type { CartItem, itemTaxOf } from '../cart/cartItem.ts';
import type { ModifierOption } from './modifierGroups.ts';

export interface LineEdit {
  readonly comment: string;
  readonly modifiers: readonly ItemModifier[];
  readonly discountUUID: string | null;
  readonly discountPercent: number;
  readonly quantity: number;
  /** The uuids of those that apply. */
  readonly taxes: ReadonlySet<string>;
  /** The cashier tried to lower the quantity of the line and lacks the right. */
  readonly isDenied: boolean;
}

/** All but the price. */
export type LineUpdate = Omit<ItemChoices, 'sellingPrice'>;

export type ShopTax = ReturnType<typeof itemTaxOf>;

const LEAST_WEIGHT = 0.001;

export const isPercentageDiscount = ({ type }: Discount): boolean => type === PERCENTAGE;

export const editOf = (item: CartItem): LineEdit => ({
  comment: item.comment,
  modifiers: item.modifiers,
  discountUUID: item.discountUUID,
  discountPercent: item.discountPercent,
  quantity: item.quantity,
  taxes: new Set(item.taxes.flatMap(({ uuid, enabled }) => (uuid && enabled !== false ? uuid : []))),
  isDenied: false,
});

const priceOf = (modifiers: readonly ItemModifier[]) => sumOf(modifiers.map(({ price }) => price));

export function lessOne(edit: LineEdit, item: CartItem, canRemoveLine: boolean): LineEdit {
  const [least, less] = isSoldByWeight(item) ? [LEAST_WEIGHT, roundQuantity(edit.quantity - 1)] : [1, edit.quantity - 1];
  const { quantity, denied } = checkQuantityChange(Math.max(least, less), item.quantity, canRemoveLine);
  return { ...edit, quantity, isDenied: denied };
}

export const oneMore = (edit: LineEdit): LineEdit => ({ ...edit, quantity: roundQuantity(edit.quantity + 1) });

export function withQuantity(edit: LineEdit, item: CartItem, typed: number, canRemoveLine: boolean): LineEdit {
  const { quantity, denied } = checkQuantityChange(typed, item.quantity, canRemoveLine);
  return denied ? { ...edit, isDenied: true } : { ...edit, quantity };
}

const grossOf = ({ modifiers, quantity }: LineEdit, { sellingPrice }: CartItem) => (sellingPrice + priceOf(modifiers)) * quantity;

/** Whether a fixed discount is more than the line costs. The one that is chosen already is never too large, so that it is still shown. */
export const isTooLarge = (discount: Discount, edit: LineEdit, item: CartItem): boolean =>
  !isPercentageDiscount(discount) && discount.uuid !== edit.discountUUID && (discount.value ?? 0) > grossOf(edit, item);

/** A fixed amount is stored as the percentage that it is now, so it grows with the quantity. */
export function withDiscount(edit: LineEdit, item: CartItem, discount: Discount | null): LineEdit {
  if (discount === null) return { ...edit, discountUUID: null, discountPercent: 0 };
  const base = grossOf(edit, item);
  const value = discount.value ?? 0;
  const share = base > 0 ? roundMoney((value / base) * 100, PERCENT_DECIMALS) : 0;
  return { ...edit, discountUUID: discount.uuid, discountPercent: clampPercent(isPercentageDiscount(discount) ? value : share) };
}

export const withTax = (edit: LineEdit, uuid: string): LineEdit => ({
  ...edit,
  taxes: new Set(edit.taxes.has(uuid) ? [...edit.taxes].filter((other) => other !== uuid) : [...edit.taxes, uuid]),
});

/** Those that apply come first. */
export const taxesInOrder = (taxes: readonly ShopTax[], ticked: ReadonlySet<string>): readonly ShopTax[] => [
  ...taxes.filter(({ uuid }) => ticked.has(uuid)),
  ...taxes.filter(({ uuid }) => !ticked.has(uuid)),
];

export const hasModifier = ({ modifiers }: LineEdit, id: string): boolean => modifiers.some(({ uuid }) => uuid === id);

export const withModifier = (edit: LineEdit, { id, name, price }: ModifierOption): LineEdit => ({
  ...edit,
  modifiers: hasModifier(edit, id)
    ? edit.modifiers.filter(({ uuid }) => uuid !== id)
    : [...edit.modifiers, { uuid: id, name, price }],
});

export function summaryOf(edit: LineEdit, item: CartItem, taxes: readonly ShopTax[], decimals: number) {
  const grossPrice = grossOf(edit, item);
  const discount = (grossPrice * edit.discountPercent) / 100;
  const applied = taxes.filter(({ uuid }) => edit.taxes.has(uuid));
  const line = { quantity: edit.quantity, grossPrice, totalDiscount: discount, calculatedTaxes: applied };
  const priced = priceAfterDiscount([line], null, decimals).lines[0]!;
  return {
    price: item.sellingPrice * edit.quantity,
    discount,
    taxes: applied.map((tax, at) => ({ ...tax, isIncluded: isIncludedTax(tax), amount: priced.taxes[at]!.lineTaxValue })),
    total: priced.lineTotal,
  };
}

/** The line gets all taxes of the shop, so that one that is off can be put on again. */
export const updateOf = (edit: LineEdit, taxes: readonly ShopTax[]): LineUpdate => ({
  taxes: taxes.map((tax) => ({ ...tax, enabled: edit.taxes.has(tax.uuid) })),
  modifiers: edit.modifiers,
  modifierPrice: priceOf(edit.modifiers),
  discountPercent: edit.discountPercent,
  discountUUID: edit.discountUUID,
  quantity: edit.quantity,
  comment: edit.comment,
});
