import { type JsonRecord, numberOf, trimmedTextOf } from '../../values.ts';

/** The reason or the way in which cash is put into the drawer or taken out: a category or a payment type of cash. */
export type CashOption = ReturnType<typeof readCashOption>;

/** Replies and older records name some fields differently. */
export const readCashOption = (row: JsonRecord) => ({
  id: trimmedTextOf(
    row.expensesCategoryId ?? row.expensesPaymentTypeId ?? row.id ?? row.categoryId ?? row.paymentTypeId ?? row.value,
  ),
  name: trimmedTextOf(row.name ?? row.title ?? row.categoryName ?? row.paymentTypeName),
  /** Of a category: 1 for cash in, 2 for cash out. */
  type: numberOf(row.type),
});
