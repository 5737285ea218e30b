// The products, taxes, discounts and charges of the sample shop: enough for every dialog of a bill.

import { readCharge, readDiscount, readTax } from '../../../rules/shop/products/optionRecords.ts';
import { readProduct } from '../../../rules/shop/products/productRecord.ts';
import { itemTaxOf, type ProductToSell } from '../../shop/billing/cart/cartItem.ts';
import type { ModifierGroup } from '../../shop/billing/dialogs/modifierGroups.ts';
import { PHOTOS } from '../photos.ts';

const included = (name: string, percentage: number) =>
  itemTaxOf(readTax({ uuid: name.toLowerCase(), name, percentage, type: 0 }));

export const TAXES = new Map(
  [
    { uuid: 'gst', name: 'GST', percentage: 5, type: 0 },
    { uuid: 'service', name: 'Service', percentage: 2, type: 1 },
  ].map((tax) => [tax.uuid, readTax(tax)]),
);

export const DISCOUNTS = [
  { uuid: 'happy', name: 'Happy hour', type: 0, value: 10 },
  { uuid: 'voucher', name: 'Voucher', type: 1, value: 25 },
  { uuid: 'wholesale', name: 'Wholesale, from a whole pallet on', type: 1, value: 1_234_567.89 },
].map(readDiscount);

export const CHARGES = [
  { uuid: 'delivery', name: 'Home delivery', type: 1, value: 30 },
  { uuid: 'packing', name: 'Packing', type: 0, value: 2 },
  { uuid: 'gift', name: 'Gift wrap', type: 1, value: 35 },
].map(readCharge);

const option = (id: string, name: string, price: number) => ({ id, name, price });

export const MODIFIERS: readonly ModifierGroup[] = [
  {
    id: 'milk',
    name: 'Milk',
    required: false,
    multiSelect: true,
    items: [option('oat', 'Oat milk', 20), option('soy', 'Soy milk', 15), option('less', 'Less milk', 0)],
  },
  {
    id: 'extras',
    name: 'Extras',
    required: false,
    multiSelect: true,
    items: [option('shot', 'Extra shot', 25), option('sugar', 'Less sugar', 0)],
  },
];

const product = (
  serverId: number,
  title: string,
  sellingPrice: number,
  photo: string,
  { taxes = [], discountPercent = 0, unitName = 'PCS', ...more }: Partial<ProductToSell> & { readonly photoShape?: number } = {},
): ProductToSell => ({
  ...readProduct({ serverId, uuid: `product-${serverId}`, title, sellingPrice, photo, photoDisplayType: 1, ...more }),
  taxes,
  discountPercent,
  unitName,
});

export const COFFEE = product(1, 'Filter coffee', 40, PHOTOS.coffee, { taxes: [included('GST', 5)] });
export const BANANAS = product(3, 'Bananas', 48, PHOTOS.bananas, { soldBy: 1, unitName: 'Kg' });
export const MILK = product(2, 'Toned milk 1 L', 58, PHOTOS.milk);
export const BREAD = product(4, 'Brown bread', 50, PHOTOS.bread, { skuCode: 'BR-04', barCode: '8901234567894' });
export const BUTTER = product(5, 'Salted butter 100 g', 62, PHOTOS.butter, {
  discountPercent: 10,
  discountUUId: 'happy',
  taxes: [included('GST', 12)],
});
export const LONG = product(
  6,
  'Single-estate arabica, shade-grown on the western slopes, roasted twice and packed by hand in tins of five kilograms',
  1_234_567.89,
  '',
  { color: '#b6487e', photoShape: 4, taxes: [included('GST', 18)] },
);
