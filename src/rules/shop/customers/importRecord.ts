// The server's answers about a file of customers to import: what would happen to each row, and which rows were saved.

import { type JsonRecord, numberOf, numberOrNull, recordsOf, textOf } from '../../values.ts';

/** Texts are copied from the file; empty where the file has none. */
export type CustomerImportRow = ReturnType<typeof readImportRow>;
export const readImportRow = (row: JsonRecord) => ({
  /** Its place in the file. */
  rowNo: numberOf(row.rowNo),
  /** "ok" when the row can be saved, "exists", "added", or an error. */
  status: textOf(row.status),
  /** Which column is wrong. */
  field: textOf(row.field),
  errorCode: textOf(row.errorCode),
  message: textOf(row.message),
  /** The row that it repeats. */
  dupOfRow: numberOrNull(row.dupOfRow),
  name: textOf(row.name),
  phone: textOf(row.phone),
  phoneCode: textOf(row.phoneCode),
  mobileNumber: textOf(row.mobileNumber),
  email: textOf(row.email),
  notes: textOf(row.notes),
  openingCredit: numberOrNull(row.openingCredit),
});

export type ImportPreview = ReturnType<typeof readImportPreview>;
export const readImportPreview = ({ rows, decimals }: JsonRecord) => ({
  rows: recordsOf(rows).map(readImportRow),
  decimals: numberOf(decimals, 2),
});

export type ImportSaved = ReturnType<typeof readImportSaved>;
export const readImportSaved = ({ added, openingCreditAdded, existsCount, errorCount, rows }: JsonRecord) => ({
  added: numberOf(added),
  withCredit: numberOf(openingCreditAdded),
  /** Rows that were ready to be saved, but whose customer exists by now. */
  exists: numberOf(existsCount),
  errors: numberOf(errorCount),
  rows: recordsOf(rows).map(readImportRow),
});
