// A file that a till sends, with its cells when it is a table. Excel files take a moment to unpack, and an endpoint never waits, so they are
// read before the call begins. What a file is shows in its first bytes: people save one kind under the name of another.

import { readSheet } from 'read-excel-file/node';
import { parseCsv } from './csv.ts';

/** Row by row, from the first one of the file; an empty cell is an empty text. */
export type Cells = readonly (readonly string[])[];

export interface UploadedFile {
  readonly name: string;
  readonly type: string;
  readonly bytes: Uint8Array;
  /** Null for a file that is no table or can't be read. */
  readonly cells: Cells | null;
}

const ZIP = [0x50, 0x4b, 0x03, 0x04]; // an Excel file is one
const UNREADABLE = /[\0-\x08\x0e-\x1f]/;
const BOMS: readonly (readonly [encoding: string, bytes: readonly number[]])[] = [
  ['utf-8', [0xef, 0xbb, 0xbf]],
  ['utf-16le', [0xff, 0xfe]],
  ['utf-16be', [0xfe, 0xff]],
];

const startsWith = (bytes: Uint8Array, start: readonly number[]) => start.every((byte, at) => bytes[at] === byte);

function textOfCell(cell: unknown): string {
  if (cell instanceof Date) return cell.toISOString().slice(0, 10);
  if (typeof cell === 'number') return String(Number(cell.toPrecision(15))); // as many digits as Excel shows: a sum has more
  return String(cell ?? '').trim();
}

/** Without a mark it is UTF-8 or, from an old program, the letters of Western Europe. */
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

/** Null when the request brings none. */
export async function uploadedFileOf(body: Uint8Array<ArrayBuffer>, contentType: string): Promise<UploadedFile | null> {
  const read = (bytes: Uint8Array<ArrayBuffer>) =>
    new Response(bytes, { headers: { 'Content-Type': contentType } }).formData().catch(() => null);
  // Node.js 22 reads no form whose file has its name in other letters too.
  const form =
    (await read(body)) ?? (await read(Buffer.from(Buffer.from(body).toString('latin1').replace(OTHER_LETTERS, ''), 'latin1')));
  const file = form?.get('file');
  if (!(file instanceof File)) return null;
  const bytes = await file.bytes();
  return { name: file.name, type: file.type, bytes, cells: await cellsOf(bytes) };
}
