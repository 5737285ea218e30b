import type { ServerFile } from './serverFile.ts';

/** With this mark, spreadsheet programs read names in any script; some programs that import lists can't handle it. */
export const BYTE_ORDER_MARK = '\uFEFF';

/** A list made on this computer, as a file to save. */
export const csvFile = (name: string, csv: string): ServerFile => ({
  content: btoa(Array.from(new TextEncoder().encode(csv), (byte) => String.fromCharCode(byte)).join('')),
  type: 'text/csv;charset=utf-8;',
  name,
});
