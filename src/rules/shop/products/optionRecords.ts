// What goods and bills can be given: taxes, discounts, extra charges, modifiers, categories, units and ways to dine. Lists, the records of a
// pull and older versions of this program each spell some of it otherwise; this is the one place that knows how.

import type {
  CategoryRecord,
  ChargeRecord,
  DiscountRecord,
  Fields,
  ModifierRecord,
  TaxRecord,
} from '../../../contracts/records.ts';
import { idParam, isOff, numberOf, numberOrNull, recordsOf, text, trimmedTextOf } from '../../values.ts';

export type BillOption = {
  readonly uuid: string;
  /** Null for one that the server doesn't have. */
  readonly serverId: number | null;
  readonly name: string;
};

export type Tax = BillOption & {
  /** 0: in the price, 1: on top of it. */
  readonly type: number;
  /** Null when nobody has said. */
  readonly percentage: number | null;
};

export type Discount = BillOption & {
  /** 0: a percentage, 1: an amount. */
  readonly type: number;
  /** Null when nobody has said. */
  readonly value: number | null;
  /** False once its owner has ended it. */
  readonly isActive: boolean;
};

/** An extra charge: packing, service. */
export type Charge = BillOption & {
  /** 0: a percentage, 1: an amount. */
  readonly type: number;
  readonly value: number;
  /** Every new bill begins with it. */
  readonly defaultAddToBill: boolean;
  /** As the server writes it. */
  readonly changedDate: string | null;
};

export type ModifierItem = BillOption & {
  /** Null when nobody has said. */
  readonly price: number | null;
};

/** A group of add-ons: "Extras" with cheese or olives. */
export type Modifier = BillOption & {
  /** Null where the record has no list at all. */
  readonly items: readonly ModifierItem[] | null;
};

export type Category = BillOption & {
  /** Null: one that nobody has given a colour. */
  readonly color: string | null;
  readonly productItemCount: number;
};

export type Unit = {
  readonly id: number;
  readonly name: string;
  /** "kg"; empty without one. */
  readonly code: string;
};

/** Where guests eat. */
export type DiningOption = {
  readonly id: number;
  readonly name: string;
};

const optionOf = ({ uuid, serverId, id, name }: Fields<'uuid' | 'serverId' | 'id' | 'name'>): BillOption => ({
  uuid: trimmedTextOf(uuid),
  serverId: idParam(serverId ?? id),
  name: text(name) ?? '',
});

export const readTax = (tax: TaxRecord): Tax => ({
  ...optionOf(tax),
  type: numberOf(tax.type ?? tax.approachType),
  percentage: numberOrNull(tax.percentage ?? tax.amount ?? tax.price),
});

export const readDiscount = (discount: DiscountRecord): Discount => ({
  ...optionOf(discount),
  type: numberOf(discount.type),
  value: numberOrNull(discount.value),
  isActive: !isOff(discount.isActive),
});

export const readCharge = (charge: ChargeRecord & Fields<'id' | 'percentage' | 'amount'>): Charge => ({
  ...optionOf(charge),
  type: numberOf(charge.type),
  value: numberOf(charge.value ?? charge.percentage ?? charge.amount),
  defaultAddToBill: charge.defaultAddToBill === true,
  changedDate: text(charge.modifiedDate) ?? text(charge.createdDate),
});

export function readModifier(modifier: ModifierRecord): Modifier {
  const items = modifier.modifierItem ?? modifier.item;
  return {
    ...optionOf(modifier),
    items: Array.isArray(items) ? recordsOf(items).map((item) => ({ ...optionOf(item), price: numberOrNull(item.price) })) : null,
  };
}

export const readCategory = (category: CategoryRecord): Category => ({
  ...optionOf(category),
  color: text(category.color),
  productItemCount: numberOf(category.productItemCount),
});

export const readUnit = ({ id, name, code }: Fields<'id' | 'name' | 'code'>): Unit => ({
  id: numberOf(id),
  name: text(name) ?? '',
  code: text(code) ?? '',
});

export const readDiningOption = (option: Fields<'diningOptionid' | 'diningOptionId' | 'id' | 'name'>): DiningOption => ({
  id: numberOf(option.diningOptionid ?? option.diningOptionId ?? option.id),
  name: text(option.name) ?? '',
});
