// A file that a till sends, and its cells when it is a table. Excel files take a moment to unpack and an endpoint can't wait, so
// they are read before the call begins. The kind of a file is recognised by its first bytes, because people save files under a
// wrong extension.

import { readSheet } from 'read-excel-file/node';
import { parseCsv } from './csv.ts';

/** All rows from the first one of the file on; an empty cell is an empty text. */
export type Cells = readonly (readonly string[])[];

export interface UploadedFile {
  readonly name: string;
  readonly type: string;
  readonly bytes: Uint8Array;
  /** Null for a file that is no table or can't be read. */
  readonly cells: Cells | null;
}

const ZIP = [0x50, 0x4b, 0x03, 0x04]; // an Excel file is a zip file
const UNREADABLE = /[\0-\x08\x0e-\x1f]/;
const BOMS: readonly (readonly [encoding: string, bytes: readonly number[]])[] = [
  ['utf-8', [0xef, 0xbb, 0xbf]],
  ['utf-16le', [0xff, 0xfe]],
  ['utf-16be', [0xfe, 0xff]],
];

const startsWith = (bytes: Uint8Array, start: readonly number[]) => start.every((byte, at) => bytes[at] === byte);

function textOfCell(cell: unknown): string {
  if (cell instanceof Date) return cell.toISOString().slice(0, 10);
  if (typeof cell === 'number') return String(Number(cell.toPrecision(15))); // like Excel, which shows 15 digits of a result
  return String(cell ?? '').trim();
}

/** Without a byte order mark the text is UTF-8, or in older programs Windows-1252 (Western Europe). */
function textOfFile(bytes: Uint8Array): string {
  const marked = BOMS.find(([, bom]) => startsWith(bytes, bom));
  if (marked) return new TextDecoder(marked[0]).decode(bytes);
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes);
  } catch {
    return new TextDecoder('windows-1252').decode(bytes);
  }
}

export async function cellsOf(bytes: Uint8Array): Promise<Cells | null> {
  if (startsWith(bytes, ZIP)) {
    const rows = await readSheet(Buffer.from(bytes)).catch(() => null);
    return rows?.map((row) => row.map(textOfCell)) ?? null;
  }
  const text = textOfFile(bytes);
  return UNREADABLE.test(text) ? null : parseCsv(text);
}

const OTHER_LETTERS = /(?<=^Content-Disposition: .*); filename\*=[^\r\n]*/m;

/** Null when the request contains no file. */
export async function uploadedFileOf(body: Uint8Array<ArrayBuffer>, contentType: string): Promise<UploadedFile | null> {
  const read = (bytes: Uint8Array<ArrayBuffer>) =>
    new Response(bytes, { headers: { 'Content-Type': contentType } }).formData().catch(() => null);
  // Node.js 22 can't read a form that has the file's name a second time, in other letters (`filename*`).
  const form =
    (await read(body)) ?? (await read(Buffer.from(Buffer.from(body).toString('latin1').replace(OTHER_LETTERS, ''), 'latin1')));
  const file = form?.get('file');
  if (!(file instanceof File)) return null;
  const bytes = await file.bytes();
  return { name: file.name, type: file.type, bytes, cells: await cellsOf(bytes) };
}
