import type { ServerFile } from './serverFile.ts';

/** Makes a spreadsheet read names in any script; some readers of lists stumble over it. */
export const BYTE_ORDER_MARK = '\uFEFF';

/** A list that was made here, for somebody to keep. */
export const csvFile = (name: string, csv: string): ServerFile => ({
  content: btoa(Array.from(new TextEncoder().encode(csv), (byte) => String.fromCharCode(byte)).join('')),
  type: 'text/csv;charset=utf-8;',
  name,
});
