// A sample receipt for previews and test prints, with an example of everything that a receipt can contain. Its figures are those of a real
// bill, because shop owners add them up.

import { PAYMENT_TYPE_ID_CREDIT, PaymentStatus, STATUS_SALE } from '../../../rules/shop/billing/billBody.ts';
import { readBillHead } from '../../../rules/shop/receipts/billRecord.ts';
import type { BusinessHeader } from '../../../rules/shop/receipts/businessHeader.ts';

export const SAMPLE_BUSINESS_HEADER: BusinessHeader = Object.freeze({
  name: 'Sunrise Stores',
  phone: '98765 43210',
  address: '12 Market Road',
  city: 'Kochi',
  taxNumber: '32ABCDE1234F1Z5',
  website: 'www.sunrise.example',
});

const PLAIN = { discount: 0, discountPercent: 0, modifiers: [], comment: '' };

/** 5 % off the bill, 20 for the delivery, rounded to whole rupees; the customer still owes a part. */
const SAMPLE_RECEIPT_ORDER = {
  bill: readBillHead({ receiptNumber: '1042', status: STATUS_SALE, paymentStatus: PaymentStatus.PartiallyPaid }),
  number: '1042',
  diningOption: 'Takeaway',
  deliverTo: '',
  note: 'Ring the bell twice',
  items: [
    {
      ...PLAIN,
      name: 'Masala tea',
      quantity: 3,
      price: 42,
      amount: 126,
      net: 126,
      tax: '5%',
      sku: 'TEA-01',
      barcode: '8901234567894',
      modifiers: [{ name: 'Less sugar', price: 0 }],
      comment: 'Very hot',
    },
    {
      ...PLAIN,
      name: 'Steel water bottle 1 l',
      quantity: 1,
      price: 250,
      amount: 250,
      net: 225,
      discount: 25,
      tax: '18%',
      sku: 'BTL-10',
      barcode: '8901234567900',
    },
    {
      ...PLAIN,
      name: 'Notebook',
      quantity: 2,
      price: 60,
      amount: 120,
      net: 120,
      tax: '18%',
      sku: 'NB-200',
      barcode: '8901234567917',
    },
  ],
  totals: {
    subtotal: 496,
    discount: 48.25,
    discounts: { items: 25, bill: 23.25 },
    tax: 59,
    taxIncluded: 5.7,
    inclTaxAdjustment: -0.3,
    taxableValue: 441.75,
    byRate: [
      { rate: 5, taxableValue: 114, tax: 5.7 },
      { rate: 18, taxableValue: 327.75, tax: 59 },
    ],
    byTax: {
      rows: [
        { name: 'CGST', rate: 2.5, included: true, taxableValue: 114, tax: 2.85 },
        { name: 'SGST', rate: 2.5, included: true, taxableValue: 114, tax: 2.85 },
        { name: 'CGST', rate: 9, included: false, taxableValue: 327.75, tax: 29.5 },
        { name: 'SGST', rate: 9, included: false, taxableValue: 327.75, tax: 29.5 },
      ],
      taxableValue: 441.75,
      tax: 64.7,
    },
    breakdown: [],
    charges: 20,
    roundOff: -0.45,
    grandTotal: 526,
  },
  payments: [
    { typeId: null, label: 'Cash', amount: 226 },
    { typeId: null, label: 'Card', amount: 200 },
    { typeId: PAYMENT_TYPE_ID_CREDIT, label: 'Credit', amount: 100 },
  ],
  paid: 426,
  change: 0,
  balance: 100,
  points: null,
  customer: { name: 'Asha Menon', phone: '98450 12345', address: '4 Lake View' },
};

/** `phoneCode` is that of the shop's country, `paidAt` an ISO time. */
export function sampleReceiptOrder(phoneCode: string, paidAt: string) {
  const { customer } = SAMPLE_RECEIPT_ORDER;
  return { ...SAMPLE_RECEIPT_ORDER, paidAt, customer: { ...customer, phone: `+${phoneCode} ${customer.phone}` } };
}
