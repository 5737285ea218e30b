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

/** As it is stored wherever it waits: in the cart, in a tab of the counter, among the held bills. */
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

/** With other lines it is another sale. */
export const UNSENT: Readonly<Record<keyof BillNumbers, null>> = Object.freeze({ uuid: null, receiptNumber: null });
