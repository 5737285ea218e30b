// What the server says of a file with customers: what would come of each row, and what has come of those that were saved.

import { type JsonRecord, numberOf, numberOrNull, recordsOf, textOf } from '../../values.ts';

/** Texts are as they stand in the file; empty where it has none. */
export type CustomerImportRow = ReturnType<typeof readImportRow>;
export const readImportRow = (row: JsonRecord) => ({
  /** Its place in the file. */
  rowNo: numberOf(row.rowNo),
  /** "ok": it can be saved; "exists", "added", or else an error. */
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
  /** Of the rows that seemed ready. */
  exists: numberOf(existsCount),
  errors: numberOf(errorCount),
  rows: recordsOf(rows).map(readImportRow),
});
