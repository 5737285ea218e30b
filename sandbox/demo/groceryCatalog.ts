// The products of the grocery and its café. Some of them are difficult cases for a till: prices by weight, a free item, barcodes
// that differ in their last digit or not at all, stock below zero.

import { BUILT_IN_PAYMENT_TYPES } from '../reference/newBusiness.ts';
import type { TableDumps } from '../state/cloud.ts';
import type { Category, Discount, ExtraCharge, Modifier, PaymentType, Product, Tax } from '../state/records.ts';
import { withCheckDigit } from './barcode.ts';
import { GROCERY_ID } from './people.ts';
import { dumpOf, fixedUuid, shelf } from './shelf.ts';

const uuidOf = (kind: string, key: string) => fixedUuid(`${kind}/${GROCERY_ID}/${key}`);
const uuidsOf = (kind: string, keys: string) =>
  keys
    .split(' ')
    .filter(Boolean)
    .map((key) => uuidOf(kind, key));

const CATEGORIES: Readonly<Record<string, Category>> = {
  produce: { name: 'Fruit & vegetables', color: 'green' },
  staples: { name: 'Staples', color: 'yellow' },
  dairy: { name: 'Dairy', color: 'skyblue' },
  snacks: { name: 'Snacks', color: 'orange' },
  household: { name: 'Household', color: 'purple' },
  drinks: { name: 'Café drinks', color: 'red' },
  food: { name: 'Café food', color: 'pink' },
};

const TAXES: Readonly<Record<string, Tax>> = {
  cgst25: { name: 'CGST 2.5%', type: 0, percentage: 2.5 },
  sgst25: { name: 'SGST 2.5%', type: 0, percentage: 2.5 },
  cgst6: { name: 'CGST 6%', type: 0, percentage: 6 },
  sgst6: { name: 'SGST 6%', type: 0, percentage: 6 },
  cgst9: { name: 'CGST 9%', type: 0, percentage: 9 },
  sgst9: { name: 'SGST 9%', type: 0, percentage: 9 },
  cgstCafe: { name: 'CGST 2.5% (café)', type: 1, percentage: 2.5 },
  sgstCafe: { name: 'SGST 2.5% (café)', type: 1, percentage: 2.5 },
};

const DISCOUNTS: Readonly<Record<string, Discount>> = {
  regular: { name: 'Regular customer', type: 0, value: 10, isActive: true },
  twenty: { name: '₹20 off', type: 1, value: 20, isActive: true },
  monsoon: { name: 'Monsoon sale', type: 0, value: 15, isActive: false },
};

const choice = (key: string, serverId: number, name: string, price: number, position: number) => ({
  uuid: uuidOf('modifierChoice', key),
  serverId,
  name,
  price,
  position,
});

const MODIFIERS: Readonly<Record<string, Modifier>> = {
  milk: {
    name: 'Milk',
    modifierItem: [
      choice('whole', 1, 'Whole milk', 0, 0),
      choice('skimmed', 2, 'Skimmed milk', 0, 1),
      choice('oat', 3, 'Oat milk', 30, 2),
    ],
  },
  size: { name: 'Size', modifierItem: [choice('small', 4, 'Small', 0, 0), choice('large', 5, 'Large', 25, 1)] },
  extras: {
    name: 'Extras',
    modifierItem: [
      choice('shot', 6, 'Extra shot', 20, 0),
      choice('jaggery', 7, 'Jaggery instead of sugar', 5, 1),
      choice('cheese', 8, 'Extra cheese', 30, 2),
      choice('chutney', 9, 'More chutney', 10, 3),
    ],
  },
};

const EXTRA_CHARGES: Readonly<Record<string, ExtraCharge>> = {
  packing: { name: 'Packing', type: 1, value: 5, defaultAddToBill: false },
  service: { name: 'Service', type: 0, value: 5, defaultAddToBill: false },
};

/** Payment types that every business has, under the same ids. */
export const builtInPaymentTypes = (businessId: number) =>
  Object.entries(BUILT_IN_PAYMENT_TYPES).flatMap(([id, type]) => shelf('paymentType', businessId, Number(id), { [id]: type }));

const OWN_PAYMENT_TYPES: Readonly<Record<string, PaymentType>> = {
  card: { name: 'Card', isActive: true, isDefault: false },
  upi: { name: 'UPI', isActive: true, isDefault: false },
  cheque: { name: 'Cheque', isActive: false, isDefault: false },
};

const Unit = Object.freeze({ Piece: 1, Kilogram: 2, Litre: 3, Packet: 4, Dozen: 5 });

type Extra = Partial<Omit<Product, 'title' | 'sellingPrice' | 'purchasePrice' | 'stockInHand'>>;

/** Makes a function that creates products with these common fields. */
const goods =
  (base: Extra) =>
  (title: string, sellingPrice: number, purchasePrice: number, stockInHand: number, extra: Extra = {}): Product => ({
    title,
    localName: '',
    description: '',
    soldBy: 0,
    categoryUuid: null,
    discountUuid: null,
    taxUuids: [],
    modifierUuids: [],
    trackStock: true,
    barCode: null,
    skuCode: null,
    purchasePrice,
    sellingPrice,
    stockInHand,
    lowStockReminder: 5,
    preventSaleWhenOutOfStock: false,
    photoDisplayType: 0,
    color: 'green',
    photoShape: 1,
    photo: null,
    unitId: Unit.Piece,
    ...base,
    ...extra,
  });

const picture = (name: string): Extra => ({ photoDisplayType: 1, photo: `${name}.svg` });
/** The shop prints its own codes: 2, zeros and a running number. */
const code = (number: number): Extra => ({ barCode: withCheckDigit(`2${String(number).padStart(11, '0')}`) });

const produce = { categoryUuid: uuidOf('category', 'produce'), color: 'green' };
const byWeight = goods({ ...produce, soldBy: 1, unitId: Unit.Kilogram, lowStockReminder: 4, photoShape: 2 });
const byPiece = goods({ ...produce, photoShape: 2 });
const staple = goods({
  categoryUuid: uuidOf('category', 'staples'),
  taxUuids: uuidsOf('tax', 'cgst25 sgst25'),
  color: 'yellow',
  unitId: Unit.Packet,
});
const dairy = goods({
  categoryUuid: uuidOf('category', 'dairy'),
  taxUuids: uuidsOf('tax', 'cgst6 sgst6'),
  color: 'skyblue',
  photoShape: 2,
});
const snack = goods({
  categoryUuid: uuidOf('category', 'snacks'),
  taxUuids: uuidsOf('tax', 'cgst6 sgst6'),
  color: 'orange',
  photoShape: 3,
  unitId: Unit.Packet,
});
const household = goods({
  categoryUuid: uuidOf('category', 'household'),
  taxUuids: uuidsOf('tax', 'cgst9 sgst9'),
  color: 'purple',
  photoShape: 4,
});
const cafe = { taxUuids: uuidsOf('tax', 'cgstCafe sgstCafe'), trackStock: false, lowStockReminder: 0 };
const drink = goods({ ...cafe, categoryUuid: uuidOf('category', 'drinks'), color: 'red', photoShape: 2 });
const meal = goods({ ...cafe, categoryUuid: uuidOf('category', 'food'), color: 'pink' });

const hot: Extra = { modifierUuids: uuidsOf('modifier', 'milk size extras') };
const sized: Extra = { modifierUuids: uuidsOf('modifier', 'size') };
const extras: Extra = { modifierUuids: uuidsOf('modifier', 'extras') };

const PRODUCTS: Readonly<Record<string, Product>> = {
  tomato: byWeight('Tomatoes', 38.9, 26, 42.5, { ...picture('tomato'), skuCode: '12' }),
  onion: byWeight('Onions', 34.5, 24, 63.75, { ...picture('onion'), skuCode: '120' }),
  potato: byWeight('Potatoes', 29.9, 20, 58.2, { ...picture('potato'), skuCode: 'FV-03' }),
  carrot: byWeight('Carrots', 57.35, 39, 17.4, { ...picture('carrot'), skuCode: 'FV-04' }),
  okra: byWeight("Lady's fingers", 63.7, 44, 9.65, { skuCode: 'FV-05' }),
  apple: byWeight('Apples, Shimla', 189.45, 142, 21.3, { ...picture('apple'), skuCode: 'FV-06' }),
  mango: byWeight('Mangoes, Banganapalli', 124.95, 88, 2.8, { ...picture('mango'), skuCode: 'FV-07' }),
  banana: byPiece('Bananas, dozen', 66, 45, 24, { ...picture('banana'), unitId: Unit.Dozen, skuCode: 'FV-08' }),
  coconut: byPiece('Tender coconut', 45, 30, 31, { ...picture('coconut'), skuCode: 'FV-09' }),
  lemon: byPiece('Lemon', 6, 3.5, 140, { ...picture('lemon'), skuCode: 'FV-10', lowStockReminder: 20 }),
  coriander: byPiece('Coriander bunch', 12, 6, 0, { skuCode: 'FV-11' }),

  basmati: staple('Basmati rice 1 kg', 142, 118, 46, { ...picture('rice'), ...code(1), localName: 'ಬಾಸ್ಮತಿ ಅಕ್ಕಿ' }),
  sonaMasoori: staple('Sona masoori rice 5 kg', 385, 332, 18, code(2)),
  atta: staple('Whole wheat atta 5 kg', 268, 232, 22, { ...picture('atta'), ...code(3) }),
  toorDal: staple('Toor dal 1 kg', 164, 139, 35, { ...picture('dal'), ...code(4), localName: 'ತೊಗರಿ ಬೇಳೆ' }),
  moongDal: staple('Moong dal 500 g', 78, 65, 27, code(5)),
  sugar: staple('Sugar 1 kg', 46, 41, 72, { ...picture('sugar'), ...code(6) }),
  jaggery: staple('Jaggery 500 g', 58, 46, 14, code(7)),
  sunflowerOil: staple('Sunflower oil 1 l', 149, 131, 38, { ...picture('oil'), ...code(8), unitId: Unit.Litre }),
  gheeTin: staple('Cow ghee 500 ml', 345, 302, 4, { ...code(9), taxUuids: uuidsOf('tax', 'cgst6 sgst6') }),
  // The last digit is wrong on purpose: such labels exist, and the till must still find them.
  salt: staple('Iodised salt 1 kg', 24, 19, 55, { ...picture('salt'), barCode: '2000000000104', taxUuids: [] }),
  turmeric: staple('Turmeric powder 100 g', 36, 27, 33, code(11)),

  milk: dairy('Toned milk 500 ml', 27, 24.5, 64, { ...picture('milk'), ...code(12), taxUuids: [] }),
  curd: dairy('Curd 400 g', 35, 30, 28, { ...picture('curd'), ...code(13), taxUuids: uuidsOf('tax', 'cgst25 sgst25') }),
  butter: dairy('Table butter 100 g', 60, 53, 26, { ...picture('butter'), ...code(14) }),
  paneer: dairy('Paneer 200 g', 95, 78, 12, { ...code(15), taxUuids: uuidsOf('tax', 'cgst25 sgst25') }),
  cheese: dairy('Cheese slices, pack of 10', 155, 132, 15, code(16)),
  eggs: dairy('Farm eggs, six', 48, 41, -3, { ...picture('eggs'), ...code(17), taxUuids: [] }),
  buttermilk: dairy('Spiced buttermilk 200 ml', 15, 11.5, 40, code(18)),

  chips: snack('Salted potato chips 50 g', 20, 16.5, 84, { ...picture('chips'), ...code(19) }),
  bananaChips: snack('Banana chips 200 g', 90, 68, 19, code(20)),
  biscuits: snack('Ginger biscuits 150 g', 30, 25, 47, { ...picture('biscuits'), ...code(21) }),
  murukku: snack('Rice murukku 200 g', 75, 54, 16, code(22)),
  // Two products with the same barcode: the till must ask which one it is.
  peanutsSalted: snack('Roasted peanuts, salted 100 g', 32, 24, 30, code(23)),
  peanutsChilli: snack('Roasted peanuts, chilli 100 g', 32, 24, 26, code(23)),
  chocolate: snack('Dark chocolate 80 g', 110, 89, 21, { ...code(24), taxUuids: uuidsOf('tax', 'cgst9 sgst9') }),
  festiveMix: snack('Festive gift box: cashews, almonds, raisins and figs, 1000 g', 899, 690, 8, {
    ...picture('giftbox'),
    ...code(25),
    discountUuid: uuidOf('discount', 'regular'),
  }),
  noodles: snack('Masala noodles, four pack', 56, 47, 0, { ...code(26), preventSaleWhenOutOfStock: true }),

  bathSoap: household('Neem bath soap 100 g', 38, 30, 44, { ...picture('soap'), ...code(27) }),
  detergent: household('Washing powder 1 kg', 128, 104, 17, code(28)),
  dishBar: household('Dish bar 200 g', 22, 17, 51, code(29)),
  toothpaste: household('Clove toothpaste 150 g', 96, 79, 23, code(30)),
  agarbatti: household('Sandal incense, 20 sticks', 40, 28, 29, { ...code(31), taxUuids: uuidsOf('tax', 'cgst25 sgst25') }),
  ledBulb: household('LED bulb 9 W', 99, 72, 3, { ...picture('bulb'), ...code(32), taxUuids: uuidsOf('tax', 'cgst6 sgst6') }),
  floorCleaner: household('Lemongrass floor cleaner 1 l', 145, 112, 11, { ...code(34), unitId: Unit.Litre }),
  matchbox: household('Matchbox', 2, 1.4, 260, { ...code(33), lowStockReminder: 50, taxUuids: uuidsOf('tax', 'cgst6 sgst6') }),

  filterCoffee: drink('Filter coffee', 35, 11, 0, { ...hot, ...picture('filter-coffee') }),
  masalaChai: drink('Masala chai', 25, 8, 0, { ...hot, ...picture('chai') }),
  cappuccino: drink('Cappuccino', 110, 34, 0, { ...hot, ...picture('cappuccino') }),
  coldCoffee: drink('Cold coffee', 120, 38, 0, { ...hot, color: 'grey' }),
  mangoLassi: drink('Mango lassi', 90, 32, 0, { ...sized, ...picture('lassi') }),
  limeSoda: drink('Fresh lime soda', 50, 13, 0, sized),
  water: drink('Glass of water', 0, 0, 0, { taxUuids: [], color: 'skyblue' }),

  idli: meal('Idli, two pieces', 45, 16, 0, { ...extras, color: 'yellow' }),
  masalaDosa: meal('Masala dosa', 85, 29, 0, { ...extras, ...picture('dosa') }),
  samosa: meal('Samosa', 20, 8, 0, picture('samosa')),
  sandwich: meal('Vegetable sandwich', 75, 27, 0, { ...extras, color: 'green' }),
  plumCake: meal('Plum cake slice', 60, 24, 0, { color: 'purple' }),
  vadaPav: meal('Vada pav', 35, 13, 0, extras),
  // Its picture doesn't exist on the server.
  upma: meal('Rava upma', 50, 17, 0, { ...picture('lost-picture'), color: 'orange' }),
};

/** Keys of the products whose stock is tracked. */
export const GROCERY_STOCK_KEYS = Object.keys(PRODUCTS).filter((key) => PRODUCTS[key]?.trackStock);

export function groceryCatalog(): Required<
  Pick<TableDumps, 'category' | 'tax' | 'discount' | 'modifier' | 'extraCharge' | 'paymentType' | 'product'>
> {
  return {
    category: dumpOf(shelf('category', GROCERY_ID, 1, CATEGORIES)),
    tax: dumpOf(shelf('tax', GROCERY_ID, 1, TAXES)),
    discount: dumpOf(shelf('discount', GROCERY_ID, 1, DISCOUNTS)),
    modifier: dumpOf(shelf('modifier', GROCERY_ID, 1, MODIFIERS)),
    extraCharge: dumpOf(shelf('extraCharge', GROCERY_ID, 1, EXTRA_CHARGES)),
    paymentType: dumpOf(builtInPaymentTypes(GROCERY_ID), shelf('paymentType', GROCERY_ID, 4, OWN_PAYMENT_TYPES)),
    product: dumpOf(shelf('product', GROCERY_ID, 1, PRODUCTS)),
  };
}
