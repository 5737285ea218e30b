import type { BillNumbers, BillTerms, KeptBill } from '../../../base/bills/storedBills.ts';
import type { CartDraft } from './cartBill.ts';
import { inputsOf } from './cartItem.ts';

export const keptTermsOf = ({ customer, diningOption, orderNote, orderDiscount, extraCharges }: BillTerms) => ({
  customer: customer?.record ?? null,
  diningOption,
  orderNote,
  orderDiscount,
  extraCharges,
});

/** The form in which an unpaid bill is stored in the cart, in a tab of the counter and among the held bills. */
export const keptBillOf = (bill: CartDraft): Readonly<Record<keyof KeptBill, unknown>> => ({
  ...keptTermsOf(bill),
  items: bill.items.map(inputsOf),
  orderCode: bill.orderCode,
  withoutOrder: bill.withoutOrder && keptTermsOf(bill.withoutOrder),
  payBy: bill.payBy,
  uuid: bill.uuid,
  receiptNumber: bill.receiptNumber,
  sentAs: bill.sentAs,
});

/** Set whenever the lines change: a bill with other lines is another sale, with new numbers. */
export const UNSENT: Readonly<Record<keyof BillNumbers, null>> = Object.freeze({ uuid: null, receiptNumber: null });
