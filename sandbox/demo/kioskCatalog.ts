// The kiosk has few products. Prices are in dinars with three decimals, and tax is added on top.

import type { TableDumps } from '../state/cloud.ts';
import type { Customer, Product } from '../state/records.ts';
import { withCheckDigit } from './barcode.ts';
import { builtInPaymentTypes } from './groceryCatalog.ts';
import { PLAIN_CUSTOMER } from './groceryCustomers.ts';
import { KIOSK_ID } from './people.ts';
import { dumpOf, fixedUuid, shelf } from './shelf.ts';

const FIRST_ID = 201; // ids are unique over all businesses
const uuidOf = (kind: string, key: string) => fixedUuid(`${kind}/${KIOSK_ID}/${key}`);

const product =
  (category: string, color: string) =>
  (title: string, number: number, sellingPrice: number, purchasePrice: number, stockInHand: number): Product => ({
    title,
    localName: '',
    description: '',
    soldBy: 0,
    categoryUuid: uuidOf('category', category),
    discountUuid: null,
    taxUuids: [uuidOf('tax', 'vat')],
    modifierUuids: [],
    trackStock: true,
    barCode: withCheckDigit(`2${String(500 + number).padStart(11, '0')}`),
    skuCode: `MK-${String(number).padStart(2, '0')}`,
    purchasePrice,
    sellingPrice,
    stockInHand,
    lowStockReminder: 6,
    preventSaleWhenOutOfStock: false,
    photoDisplayType: 0,
    color,
    photoShape: 1,
    photo: null,
    unitId: 1,
  });

const drink = product('drinks', 'skyblue');
const snack = product('snacks', 'orange');

const PRODUCTS: Readonly<Record<string, Product>> = {
  water: drink('Still water 500 ml', 1, 0.125, 0.06, 96),
  sparkling: drink('Sparkling water 330 ml', 2, 0.275, 0.14, 48),
  laban: drink('Laban 180 ml', 3, 0.15, 0.085, 36),
  mangoJuice: drink('Mango juice 250 ml', 4, 0.35, 0.195, 40),
  karak: drink('Karak tea', 5, 0.3, 0.07, 60),
  arabicCoffee: drink('Arabic coffee', 6, 0.45, 0.11, 60),
  dates: snack('Stuffed dates, six', 7, 0.895, 0.52, 24),
  samboosa: snack('Cheese samboosa', 8, 0.2, 0.075, 30),
  falafelWrap: snack('Falafel wrap', 9, 0.65, 0.24, 18),
  mixedNuts: snack('Mixed nuts 100 g', 10, 0.975, 0.61, 22),
  sesameBar: snack('Sesame bar', 11, 0.235, 0.12, 45),
  iceCream: snack('Pistachio ice cream', 12, 0.55, 0.29, 5),
};

export const KIOSK_STOCK_KEYS = Object.keys(PRODUCTS);

const CUSTOMERS: Readonly<Record<string, Customer>> = {
  noor: { ...PLAIN_CUSTOMER, displayName: 'Noor Al Sayed', mobileNumberCountryCode: '973', mobileNumber: '30000201' },
  divers: { ...PLAIN_CUSTOMER, displayName: 'Pearl Walk Dive Club', mobileNumberCountryCode: '973', mobileNumber: '30000202' },
  yusuf: { ...PLAIN_CUSTOMER, displayName: 'Yusuf Hassan', mobileNumberCountryCode: '973', mobileNumber: '30000203' },
};

export function kioskCatalog() {
  return {
    category: dumpOf(
      shelf('category', KIOSK_ID, FIRST_ID, {
        drinks: { name: 'Drinks', color: 'skyblue' },
        snacks: { name: 'Snacks', color: 'orange' },
      }),
    ),
    tax: dumpOf(shelf('tax', KIOSK_ID, FIRST_ID, { vat: { name: 'VAT 10%', type: 1, percentage: 10 } })),
    discount: dumpOf(shelf('discount', KIOSK_ID, FIRST_ID, { staff: { name: 'Staff', type: 0, value: 25, isActive: true } })),
    modifier: dumpOf(shelf('modifier', KIOSK_ID, FIRST_ID, {})),
    extraCharge: dumpOf(
      shelf('extraCharge', KIOSK_ID, FIRST_ID, { service: { name: 'Service', type: 0, value: 5, defaultAddToBill: true } }),
    ),
    paymentType: dumpOf(
      builtInPaymentTypes(KIOSK_ID),
      shelf('paymentType', KIOSK_ID, 7, { wallet: { name: 'Mobile wallet', isActive: true, isDefault: false } }),
    ),
    product: dumpOf(shelf('product', KIOSK_ID, FIRST_ID, PRODUCTS)),
    customer: dumpOf(shelf('customer', KIOSK_ID, FIRST_ID, CUSTOMERS)),
  } satisfies TableDumps;
}
