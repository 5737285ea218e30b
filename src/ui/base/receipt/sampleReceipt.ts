// A receipt to look at and to try a printer with: a little of everything that can stand on one. Its figures are those of a real bill, since
// an owner adds them up.

import { PAYMENT_TYPE_ID_CREDIT, PaymentStatus, STATUS_SALE } from '../../../rules/shop/billing/billBody.ts';
import type { BusinessHeader } from '../../../rules/shop/receipts/businessHeader.ts';

export const SAMPLE_BUSINESS_HEADER: BusinessHeader = Object.freeze({
  name: 'Sunrise Stores',
  phone: '98765 43210',
  address: '12 Market Road',
  city: 'Kochi',
  taxNumber: '32ABCDE1234F1Z5',
  website: 'www.sunrise.example',
});

/** 5 % off the bill, 20 for the delivery, rounded to whole rupees; the customer still owes a part. */
const SAMPLE_RECEIPT_ORDER = {
  orderNumber: '1042',
  diningOption: { name: 'Takeaway' },
  paymentNote: 'Ring the bell twice',
  items: [
    {
      name: 'Masala tea',
      quantity: 3,
      price: 42,
      totalPrice: 126,
      taxPercent: 5,
      skuCode: 'TEA-01',
      barCode: '8901234567894',
      modifiers: [{ name: 'Less sugar', price: 0 }],
      comment: 'Very hot',
    },
    {
      name: 'Steel water bottle 1 l',
      quantity: 1,
      price: 250,
      totalPrice: 250,
      totalDiscount: 25,
      discountAmount: 25,
      taxPercent: 18,
      skuCode: 'BTL-10',
      barCode: '8901234567900',
    },
    {
      name: 'Notebook',
      quantity: 2,
      price: 60,
      totalPrice: 120,
      taxPercent: 18,
      skuCode: 'NB-200',
      barCode: '8901234567917',
    },
  ],
  totals: {
    subtotal: 496,
    discountAmount: 48.25,
    discountProduct: 25,
    totalExtraDiscount: 23.25,
    taxAmount: 59,
    totalTaxIncluded: 5.7,
    inclTaxAdjustment: -0.3,
    taxableValue: 441.75,
    gstSummary: [
      { rate: 5, taxableValue: 114, tax: 5.7 },
      { rate: 18, taxableValue: 327.75, tax: 59 },
    ],
    taxSummary: {
      rows: [
        { name: 'CGST', rate: 2.5, included: true, taxableValue: 114, tax: 2.85 },
        { name: 'SGST', rate: 2.5, included: true, taxableValue: 114, tax: 2.85 },
        { name: 'CGST', rate: 9, included: false, taxableValue: 327.75, tax: 29.5 },
        { name: 'SGST', rate: 9, included: false, taxableValue: 327.75, tax: 29.5 },
      ],
      taxableValue: 441.75,
      tax: 64.7,
    },
    chargesAmount: 20,
    roundOff: -0.45,
    grandTotal: 526,
  },
  paymentLines: [
    { method: 'Cash', amount: 226 },
    { method: 'Card', amount: 200 },
    { method: 'Credit', amount: 100, paymentTypeId: PAYMENT_TYPE_ID_CREDIT },
  ],
  changeDue: 0,
  status: STATUS_SALE,
  paymentStatus: PaymentStatus.PartiallyPaid,
  customer: { name: 'Asha Menon', phone: '98450 12345', address: '4 Lake View' },
};

/** `phoneCode` is that of the shop's country, `paidAt` an ISO time. */
export function sampleReceiptOrder(phoneCode: string, paidAt: string) {
  const { customer } = SAMPLE_RECEIPT_ORDER;
  return { ...SAMPLE_RECEIPT_ORDER, paidAt, customer: { ...customer, phone: `+${phoneCode} ${customer.phone}` } };
}
