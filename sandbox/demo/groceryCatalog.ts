// What stands on the grocery's shelves.

import type { TableDumps } from '../state/cloud.ts';
import type { PaymentType, Product, Tax } from '../state/records.ts';
import { GROCERY_ID } from './people.ts';
import { dumpOf, fixedUuid, shelf } from './shelf.ts';

const uuidOf = (kind: string, key: string) => fixedUuid(`${kind}/${GROCERY_ID}/${key}`);

const PRODUCT: Product = {
  title: '',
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
  purchasePrice: 0,
  sellingPrice: 0,
  salePrice: 0,
  stockInHand: 0,
  lowStockReminder: 0,
  preventSaleWhenOutOfStock: false,
  photoDisplayType: 0,
  color: 'green',
  photoShape: 1,
  photo: null,
  unitId: 1,
};

const TAXES: Readonly<Record<string, Tax>> = {
  cgst25: { name: 'CGST 2.5%', type: 0, percentage: 2.5 },
  sgst25: { name: 'SGST 2.5%', type: 0, percentage: 2.5 },
};

const PAYMENT_TYPES: Readonly<Record<string, PaymentType>> = {
  credit: { name: 'Credit', isActive: true, isDefault: false },
  cash: { name: 'Cash', isActive: true, isDefault: true },
  online: { name: 'Online payment', isActive: true, isDefault: false },
};

export function groceryCatalog(): TableDumps {
  const staple = {
    ...PRODUCT,
    categoryUuid: uuidOf('category', 'staples'),
    taxUuids: [uuidOf('tax', 'cgst25'), uuidOf('tax', 'sgst25')],
  };
  return {
    category: dumpOf(shelf('category', GROCERY_ID, 1, { staples: { name: 'Staples', color: 'yellow' } })),
    tax: dumpOf(shelf('tax', GROCERY_ID, 1, TAXES)),
    paymentType: dumpOf(shelf('paymentType', GROCERY_ID, 1, PAYMENT_TYPES)),
    product: dumpOf(
      shelf('product', GROCERY_ID, 1, {
        rice: { ...staple, title: 'Basmati rice 1 kg', sellingPrice: 142, purchasePrice: 118, stockInHand: 40 },
        sugar: { ...staple, title: 'Sugar 1 kg', sellingPrice: 46, purchasePrice: 41, stockInHand: 60 },
      }),
    ),
  };
}
