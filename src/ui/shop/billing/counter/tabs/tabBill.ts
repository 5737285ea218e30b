// A bill that waits in its tab while another customer is served.

import type { JsonRecord } from '../../../../../rules/values.ts';
import type { CartDraft } from '../../cart/cartBill.ts';
import { inputsOf } from '../../cart/cartItem.ts';

type TabPart = Pick<
  CartDraft,
  | 'items'
  | 'customer'
  | 'orderDiscount'
  | 'extraCharges'
  | 'diningOption'
  | 'orderNote'
  | 'orderCode'
  | 'payBy'
  | 'uuid'
  | 'receiptNumber'
  | 'sentAs'
>;

/** The lines' figures are left out: a reader works them out, and a long bill is half as long. */
export const tabBillOf = (
  {
    items,
    customer,
    orderDiscount,
    extraCharges,
    diningOption,
    orderNote,
    orderCode,
    payBy,
    uuid,
    receiptNumber,
    sentAs,
  }: TabPart,
  selectedRowIndex: number,
): JsonRecord => ({
  items: items.map(inputsOf),
  customer: customer?.record ?? null,
  orderDiscount,
  extraCharges,
  diningOption,
  orderNote,
  orderCode,
  payBy,
  uuid,
  receiptNumber,
  sentAs,
  selectedRowIndex,
});
