import type { BillNumbers, KeptBill } from '../../../base/bills/storedBills.ts';
import type { CartDraft } from './cartBill.ts';
import { inputsOf } from './cartItem.ts';

/** As it is stored wherever it waits: in the cart, in a tab of the counter, among the held bills. */
export const keptBillOf = (bill: CartDraft): Readonly<Record<keyof KeptBill, unknown>> => ({
  items: bill.items.map(inputsOf),
  customer: bill.customer?.record ?? null,
  diningOption: bill.diningOption,
  orderNote: bill.orderNote,
  orderDiscount: bill.orderDiscount,
  extraCharges: bill.extraCharges,
  orderCode: bill.orderCode,
  payBy: bill.payBy,
  uuid: bill.uuid,
  receiptNumber: bill.receiptNumber,
  sentAs: bill.sentAs,
});

/** With other lines it is another sale. */
export const UNSENT: Readonly<Record<keyof BillNumbers, null>> = Object.freeze({ uuid: null, receiptNumber: null });
