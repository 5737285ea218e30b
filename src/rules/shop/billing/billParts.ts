// The lists inside a bill, each with the fields that its entries have.

import type { BillCharge, BillLine, BillModifier, BillPayment, BillRecord, BillTax } from '../../../contracts/records.ts';
import { recordsOf } from '../../values.ts';

export const linesOf = (bill: BillRecord): BillLine[] => recordsOf(bill.listOrderItems);
export const paymentsOf = (bill: BillRecord): BillPayment[] => recordsOf(bill.listOrderPayments);
export const chargesOf = (bill: BillRecord): BillCharge[] => recordsOf(bill.listOrderOtherCharges);
export const taxesOf = (line: BillLine): BillTax[] => recordsOf(line.listOrderItemTax);
export const modifiersOf = (line: BillLine): BillModifier[] => recordsOf(line.listOrderItemModifier);
