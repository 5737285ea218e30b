import { type JsonRecord, numberOf, trimmedTextOf } from '../../values.ts';

/** What cash is put in or taken out for, or how: a category or a payment type of cash. */
export interface CashOption {
  readonly id: string;
  readonly name: string;
  /** Of a category: 1 for cash in, 2 for cash out. */
  readonly type: number;
}

/** Replies and older records name the same thing differently. */
export const readCashOption = (row: JsonRecord): CashOption => ({
  id: trimmedTextOf(
    row.expensesCategoryId ?? row.expensesPaymentTypeId ?? row.id ?? row.categoryId ?? row.paymentTypeId ?? row.value,
  ),
  name: trimmedTextOf(row.name ?? row.title ?? row.categoryName ?? row.paymentTypeName),
  type: numberOf(row.type),
});
