// Writes a table as an Excel file, like the cloud's reports. Such a file is a zip archive of a few XML files, which need not be
// compressed.

import { crc32 } from 'node:zlib';

export type Cell = string | number;

const FORMATS = 'http://schemas.openxmlformats.org';
const TYPES = 'application/vnd.openxmlformats-officedocument.spreadsheetml';
export const WORKBOOK_TYPE = `${TYPES}.sheet`;
const HEAD = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>';
const SIGNS: Readonly<Record<string, string>> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };

/** "A", "B" … "Z", "AA". */
const lettersOf = (column: number): string =>
  (column < 26 ? '' : lettersOf(Math.floor(column / 26) - 1)) + String.fromCharCode(65 + (column % 26));

/** Some programs can't place a cell without its address. */
const cellOf = (cell: Cell, address: string) =>
  typeof cell === 'number'
    ? `<c r="${address}"><v>${cell}</v></c>`
    : `<c r="${address}" t="inlineStr"><is><t xml:space="preserve">${cell.replace(/[&<>"]/g, (sign) => SIGNS[sign] ?? sign)}</t></is></c>`;

const relation = (kind: string, target: string) =>
  `${HEAD}<Relationships xmlns="${FORMATS}/package/2006/relationships"><Relationship Id="r1" Type="${FORMATS}/officeDocument/2006/relationships/${kind}" Target="${target}"/></Relationships>`;

function pagesOf(rows: readonly (readonly Cell[])[]): Record<string, string> {
  const lines = rows
    .map(
      (row, at) => `<row r="${at + 1}">${row.map((cell, column) => cellOf(cell, lettersOf(column) + (at + 1))).join('')}</row>`,
    )
    .join('');
  return {
    '[Content_Types].xml': `${HEAD}<Types xmlns="${FORMATS}/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Override PartName="/xl/workbook.xml" ContentType="${TYPES}.sheet.main+xml"/><Override PartName="/xl/sheet.xml" ContentType="${TYPES}.worksheet+xml"/></Types>`,
    '_rels/.rels': relation('officeDocument', 'xl/workbook.xml'),
    'xl/workbook.xml': `${HEAD}<workbook xmlns="${FORMATS}/spreadsheetml/2006/main" xmlns:r="${FORMATS}/officeDocument/2006/relationships"><sheets><sheet name="Receipts" sheetId="1" r:id="r1"/></sheets></workbook>`,
    'xl/_rels/workbook.xml.rels': relation('worksheet', 'sheet.xml'),
    'xl/sheet.xml': `${HEAD}<worksheet xmlns="${FORMATS}/spreadsheetml/2006/main"><sheetData>${lines}</sheetData></worksheet>`,
  };
}

const numbers = (...parts: readonly (readonly [bytes: 2 | 4, value: number])[]) =>
  Buffer.concat(
    parts.map(([bytes, value]) => {
      const part = Buffer.alloc(bytes);
      part.writeUIntLE(value, 0, bytes);
      return part;
    }),
  );

export function workbookOf(rows: readonly (readonly Cell[])[]): Buffer {
  const entries: Buffer[] = [];
  const register: Buffer[] = [];
  let at = 0;
  for (const [name, page] of Object.entries(pagesOf(rows))) {
    const content = Buffer.from(page);
    const size = content.length;
    // Version, flags, no compression, time, 1 January 1980, checksum, both sizes, length of the name, no extra field.
    const about = numbers(
      [2, 20],
      [2, 0],
      [2, 0],
      [2, 0],
      [2, 33],
      [4, crc32(content)],
      [4, size],
      [4, size],
      [2, name.length],
      [2, 0],
    );
    const entry = Buffer.concat([numbers([4, 0x04034b50]), about, Buffer.from(name), content]);
    entries.push(entry);
    register.push(numbers([4, 0x02014b50], [2, 20]), about, numbers([2, 0], [2, 0], [2, 0], [4, 0], [4, at]), Buffer.from(name));
    at += entry.length;
  }
  const listed = Buffer.concat(register);
  const count = entries.length;
  const end = numbers([4, 0x06054b50], [2, 0], [2, 0], [2, count], [2, count], [4, listed.length], [4, at], [2, 0]);
  return Buffer.concat([...entries, listed, end]);
}
