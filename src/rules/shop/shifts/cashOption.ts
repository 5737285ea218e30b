import { type JsonRecord, numberOf, trimmedTextOf } from '../../values.ts';

/** What cash is put in or taken out for, or how: a category or a payment type of cash. */
export type CashOption = ReturnType<typeof readCashOption>;

/** Replies and older records name the same thing differently. */
export const readCashOption = (row: JsonRecord) => ({
  id: trimmedTextOf(
    row.expensesCategoryId ?? row.expensesPaymentTypeId ?? row.id ?? row.categoryId ?? row.paymentTypeId ?? row.value,
  ),
  name: trimmedTextOf(row.name ?? row.title ?? row.categoryName ?? row.paymentTypeName),
  /** Of a category: 1 for cash in, 2 for cash out. */
  type: numberOf(row.type),
});
