// What the server says about a file of customers, row by row, and the texts that explain it to the user.

import type { CustomerImportRow, ImportPreview, ImportSaved } from '../../../../rules/shop/customers/importRecord.ts';
import { ApiError } from '../../../base/api/apiError.ts';
import type { TextKey } from '../../../locales/english/dictionary.ts';
import type { Translate } from '../../../locales/translate.ts';

export const IMPORT_MAX_MB = 2;
const IMPORT_MAX_ROWS = 1000;
/** The limits as the texts need them. */
export const IMPORT_LIMITS = Object.freeze({ max: IMPORT_MAX_ROWS, mb: IMPORT_MAX_MB });
export const IMPORT_ACCEPT = '.csv,.xlsx,text/csv,application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';

export const IMPORT_ERROR_CODES = [
  'nameRequired',
  'nameTooLong',
  'phoneRequired',
  'phoneCountryCode',
  'phoneInvalid',
  'phoneDuplicateInFile',
  'phoneExists',
  'emailInvalid',
  'emailTooLong',
  'emailDuplicateInFile',
  'emailExists',
  'openingCreditInvalid',
  'openingCreditTooLarge',
  'openingCreditNotAllowed',
  'notesTooLong',
  'saveFailed',
  'openingCreditFailed',
] as const;

export const IMPORT_REFUSAL_REASONS = [
  'noFile',
  'wrongFileType',
  'tooLarge',
  'unreadable',
  'noRows',
  'tooManyRows',
  'busy',
] as const;

export type ImportFilter = 'all' | 'ok' | 'problems';

export const importFileKind = (name: string): 'csv' | 'xlsx' | null => {
  const ending = /\.(csv|xlsx)$/.exec(name.toLowerCase())?.[1];
  return ending === 'csv' || ending === 'xlsx' ? ending : null;
};

const isReady = ({ status }: CustomerImportRow) => status === 'ok';

export function importRowCounts(rows: readonly CustomerImportRow[]) {
  const ok = rows.filter(isReady).length;
  const exists = rows.filter(({ status }) => status === 'exists').length;
  return { total: rows.length, ok, exists, error: rows.length - ok - exists };
}

export const rowsInFilter = (rows: readonly CustomerImportRow[], filter: ImportFilter): readonly CustomerImportRow[] =>
  filter === 'all' ? rows : rows.filter((row) => isReady(row) === (filter === 'ok'));

export const importRowsToSave = (rows: readonly CustomerImportRow[]) =>
  rows.filter(isReady).map(({ rowNo, name, phone, email, openingCredit, notes }) => ({
    rowNo,
    name,
    phone,
    email,
    openingCredit: String(openingCredit ?? ''),
    notes,
  }));

/** All rows with a problem, in the order of the file. */
export const importProblems = (preview: ImportPreview, saved: ImportSaved): readonly CustomerImportRow[] =>
  [
    ...preview.rows.filter((row) => !isReady(row)),
    ...saved.rows.filter(({ status, errorCode }) => status !== 'added' || errorCode !== ''),
  ].toSorted((one, other) => one.rowNo - other.rowNo);

/** Why a row can't be added; empty for a row without a problem. */
export function importRowProblemText(
  { errorCode, message, dupOfRow }: CustomerImportRow,
  decimals: number,
  t: Translate,
): string {
  const code = IMPORT_ERROR_CODES.find((known) => known === errorCode);
  if (!code) return errorCode && message;
  if (code === 'phoneInvalid' && message !== '') return message;
  return t(`customerImport.err.${code}`, { row: String(dupOfRow ?? ''), decimals });
}

/** Why a whole file was refused or could not be saved: a text of this program, or else the words of the refusal. */
export type ImportRefusal = TextKey | { readonly words: string };

export function importRefusalOf(error: unknown, usual: TextKey): ImportRefusal {
  if (!(error instanceof ApiError)) return usual; // when the file is gone, the browser's own error is in English
  const reason = IMPORT_REFUSAL_REASONS.find((known) => known === error.reason);
  if (reason) return `customerImport.refusal.${reason}`;
  return error.message === '' ? usual : { words: error.message };
}
