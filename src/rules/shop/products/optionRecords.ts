// Taxes, discounts, extra charges, modifiers, categories, units and dining options in the form that all screens use. Lists,
// pulled records and older versions of this program name some fields differently; only this file knows those names.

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
  /** Null until the server has the record. */
  serverId: idParam(serverId ?? id),
  name: trimmedTextOf(name),
});

export type Tax = Readonly<ReturnType<typeof readTax>>;
export const readTax = (tax: TaxRecord) => ({
  ...readOption(tax),
  type: numberOf(tax.type ?? tax.approachType),
  /** Null when unknown. */
  percentage: numberOrNull(tax.percentage ?? tax.amount ?? tax.price),
});

export type Discount = Readonly<ReturnType<typeof readDiscount>>;
export const readDiscount = (discount: DiscountRecord) => ({
  ...readOption(discount),
  type: numberOf(discount.type, FIXED_AMOUNT), // as a percentage, it would be taken off every sale
  /** Null when unknown. */
  value: numberOrNull(discount.value),
  /** False once the shop has ended the discount. */
  isActive: !isOff(discount.isActive),
});

/** Only percentage discounts are applied to products automatically. */
export const isForProducts = ({ isActive, type, value }: Discount): boolean =>
  isActive && type === PERCENTAGE && (value ?? 0) > 0;

/** An extra charge: packing, service. */
export type Charge = Readonly<ReturnType<typeof readCharge>>;
export const readCharge = (charge: ChargeRecord & Fields<'id' | 'percentage' | 'amount'>) => ({
  ...readOption(charge),
  type: numberOf(charge.type, FIXED_AMOUNT), // as a percentage, a charge of 30 would add 30 % to the bill
  value: numberOf(charge.value ?? charge.percentage ?? charge.amount),
  /** Added to every new bill. */
  defaultAddToBill: charge.defaultAddToBill === true,
  /** When the charge was last changed, as the server writes it. */
  changedDate: text(charge.modifiedDate) ?? text(charge.createdDate),
});

export type ModifierItem = Readonly<ReturnType<typeof readModifierItem>>;
const readModifierItem = (item: Fields<'uuid' | 'serverId' | 'name' | 'price'>) => ({
  ...readOption(item),
  /** Null when unknown. */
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
  /** Null when no colour was chosen. */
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

/** Where or how the customer eats, such as "Take away". */
export type DiningOption = Readonly<ReturnType<typeof readDiningOption>>;
export const readDiningOption = (option: Fields<'diningOptionid' | 'diningOptionId' | 'id' | 'name'>) => ({
  id: numberOf(option.diningOptionid ?? option.diningOptionId ?? option.id),
  name: trimmedTextOf(option.name),
});
