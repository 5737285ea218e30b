// What a billing screen has to know of the shop, and how each list is asked for.

import type { PaymentType } from '../../../../rules/shop/billing/payment/paymentTypes.ts';
import type { Customer } from '../../../../rules/shop/customers/customerRecord.ts';
import type {
  Category,
  Charge,
  DiningOption,
  Discount,
  Modifier,
  Tax,
  Unit,
} from '../../../../rules/shop/products/optionRecords.ts';
import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import type { BusinessHeader } from '../../../../rules/shop/receipts/businessHeader.ts';
import type { ShopCalls } from '../../../base/shop.ts';

export interface ShopLists {
  /** All that the shop sells; the cards and the bill are made of the same records. */
  readonly products: readonly Product[];
  readonly categories: readonly Category[];
  /** By `uuid`, in the order of the shop's list. */
  readonly discounts: ReadonlyMap<string, Discount>;
  readonly taxes: ReadonlyMap<string, Tax>;
  /** By `id`. */
  readonly units: ReadonlyMap<string, Unit>;
  readonly modifiers: readonly Modifier[];
  readonly customers: readonly Customer[];
  readonly paymentTypes: readonly PaymentType[];
  /** Who sells, for the head of a receipt. */
  readonly business: BusinessHeader | null;
  readonly diningOptions: readonly DiningOption[];
  /** The extra charges that the shop offers. */
  readonly charges: readonly Charge[];
}

export const NO_LISTS: ShopLists = Object.freeze<ShopLists>({
  products: [],
  categories: [],
  discounts: new Map(),
  taxes: new Map(),
  units: new Map(),
  modifiers: [],
  customers: [],
  paymentTypes: [],
  business: null,
  diningOptions: [],
  charges: [],
});

export type ListName = keyof ShopLists;

const byUuid = <Option extends { readonly uuid: string }>(options: readonly Option[]): ReadonlyMap<string, Option> =>
  new Map(options.map((option) => [option.uuid, option]));

/** Each function reads one list and returns it under the list's name. */
export type ListReaders = Readonly<Record<ListName, () => Promise<Partial<ShopLists>>>>;

export const listReaders = ({ catalog, customers, account }: ShopCalls): ListReaders => ({
  products: async () => ({ products: await catalog.listProducts() }),
  categories: async () => ({ categories: await catalog.listCategories() }),
  discounts: async () => ({ discounts: byUuid(await catalog.listDiscounts()) }),
  taxes: async () => ({ taxes: byUuid(await catalog.listTaxes()) }),
  modifiers: async () => ({ modifiers: await catalog.listModifiers() }),
  paymentTypes: async () => ({ paymentTypes: await customers.listPaymentTypes() }),
  business: async () => ({ business: await account.getBusinessDetail() }),
  diningOptions: async () => ({ diningOptions: await catalog.listDiningOptions() }),
  charges: async () => ({ charges: await catalog.listOtherCharges() }),
  units: async () => ({ units: new Map((await catalog.listUnits()).map((unit) => [String(unit.id), unit])) }),
  customers: async () => ({ customers: await customers.listCustomers() }),
});
