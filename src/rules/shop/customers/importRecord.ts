// What the server says of a file with customers: what would come of each row, and what has come of those that were saved.

import type { Fields } from '../../../contracts/records.ts';
import { type JsonRecord, numberOf, recordsOf } from '../../values.ts';

/** Texts are as they stand in the file; empty where it has none. */
export interface CustomerImportRow {
  /** Its place in the file. */
  readonly rowNo: number;
  /** "ok": it can be saved; "exists", "added", or else an error. */
  readonly status: string;
  /** Which column is wrong. */
  readonly field: string;
  readonly errorCode: string;
  readonly message: string;
  /** The row that it repeats. */
  readonly dupOfRow: number | null;
  readonly name: string;
  readonly phone: string;
  readonly phoneCode: string;
  readonly mobileNumber: string;
  readonly email: string;
  readonly notes: string;
  readonly openingCredit: number | null;
}

export interface ImportPreview {
  readonly rows: readonly CustomerImportRow[];
  readonly decimals: number;
}

export interface ImportSaved {
  readonly added: number;
  readonly withCredit: number;
  /** Of the rows that seemed ready. */
  readonly exists: number;
  readonly errors: number;
  readonly rows: readonly CustomerImportRow[];
}

const asWritten = (value: unknown) => String(value ?? '');
const numberOrNull = (value: unknown) => (value == null ? null : numberOf(value));

export const readImportRow = (row: Fields<keyof CustomerImportRow>): CustomerImportRow => ({
  rowNo: numberOf(row.rowNo),
  status: asWritten(row.status),
  field: asWritten(row.field),
  errorCode: asWritten(row.errorCode),
  message: asWritten(row.message),
  dupOfRow: numberOrNull(row.dupOfRow),
  name: asWritten(row.name),
  phone: asWritten(row.phone),
  phoneCode: asWritten(row.phoneCode),
  mobileNumber: asWritten(row.mobileNumber),
  email: asWritten(row.email),
  notes: asWritten(row.notes),
  openingCredit: numberOrNull(row.openingCredit),
});

export const readImportPreview = ({ rows, decimals }: JsonRecord): ImportPreview => ({
  rows: recordsOf(rows).map(readImportRow),
  decimals: numberOf(decimals, 2),
});

export const readImportSaved = ({ added, openingCreditAdded, existsCount, errorCount, rows }: JsonRecord): ImportSaved => ({
  added: numberOf(added),
  withCredit: numberOf(openingCreditAdded),
  exists: numberOf(existsCount),
  errors: numberOf(errorCount),
  rows: recordsOf(rows).map(readImportRow),
});
