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
import { FIXED_AMOUNT, PERCENTAGE } from '../billing/billTotals.ts';

export type BillOption = Readonly<ReturnType<typeof readOption>>;
const readOption = ({ uuid, serverId, id, name }: Fields<'uuid' | 'serverId' | 'id' | 'name'>) => ({
  uuid: trimmedTextOf(uuid),
  /** Null for one that the server doesn't have. */
  serverId: idParam(serverId ?? id),
  name: trimmedTextOf(name),
});

export type Tax = Readonly<ReturnType<typeof readTax>>;
export const readTax = (tax: TaxRecord) => ({
  ...readOption(tax),
  type: numberOf(tax.type ?? tax.approachType),
  /** Null when nobody has said. */
  percentage: numberOrNull(tax.percentage ?? tax.amount ?? tax.price),
});

export type Discount = Readonly<ReturnType<typeof readDiscount>>;
export const readDiscount = (discount: DiscountRecord) => ({
  ...readOption(discount),
  type: numberOf(discount.type, FIXED_AMOUNT), // it would come off every sale, as so many percent
  /** Null when nobody has said. */
  value: numberOrNull(discount.value),
  /** False once its owner has ended it. */
  isActive: !isOff(discount.isActive),
});

/** Only a percentage is taken off a product by itself. */
export const isForProducts = ({ isActive, type, value }: Discount): boolean =>
  isActive && type === PERCENTAGE && (value ?? 0) > 0;

/** An extra charge: packing, service. */
export type Charge = Readonly<ReturnType<typeof readCharge>>;
export const readCharge = (charge: ChargeRecord & Fields<'id' | 'percentage' | 'amount'>) => ({
  ...readOption(charge),
  type: numberOf(charge.type, FIXED_AMOUNT), // nobody pays 30 % where a shop wrote 30
  value: numberOf(charge.value ?? charge.percentage ?? charge.amount),
  /** Every new bill begins with it. */
  defaultAddToBill: charge.defaultAddToBill === true,
  /** As the server writes it. */
  changedDate: text(charge.modifiedDate) ?? text(charge.createdDate),
});

export type ModifierItem = Readonly<ReturnType<typeof readModifierItem>>;
const readModifierItem = (item: Fields<'uuid' | 'serverId' | 'name' | 'price'>) => ({
  ...readOption(item),
  /** Null when nobody has said. */
  price: numberOrNull(item.price),
});

/** A group of add-ons: "Extras" with cheese or olives. */
export type Modifier = Readonly<ReturnType<typeof readModifier>>;
export function readModifier(modifier: ModifierRecord) {
  const items = modifier.modifierItem ?? modifier.item;
  return {
    ...readOption(modifier),
    /** Null where the record has no list at all. */
    items: Array.isArray(items) ? recordsOf(items).map(readModifierItem) : null,
  };
}

export type Category = Readonly<ReturnType<typeof readCategory>>;
export const readCategory = (category: CategoryRecord) => ({
  ...readOption(category),
  /** Null: nobody has given it one. */
  color: text(category.color),
  productItemCount: numberOf(category.productItemCount),
});

export type Unit = Readonly<ReturnType<typeof readUnit>>;
export const readUnit = ({ id, name, code }: Fields<'id' | 'name' | 'code'>) => ({
  id: numberOf(id),
  name: trimmedTextOf(name),
  /** "kg"; empty without one. */
  code: trimmedTextOf(code),
});

/** Where guests eat. */
export type DiningOption = Readonly<ReturnType<typeof readDiningOption>>;
export const readDiningOption = (option: Fields<'diningOptionid' | 'diningOptionId' | 'id' | 'name'>) => ({
  id: numberOf(option.diningOptionid ?? option.diningOptionId ?? option.id),
  name: trimmedTextOf(option.name),
});
