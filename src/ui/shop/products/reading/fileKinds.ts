// The files that the cloud can read: tables at once, photos and PDFs in a job. The ending of the name decides, as the user sees it. A photo
// straight from a camera may have none, and is recognised by its type.

export const FileKind = Object.freeze({ SHEET: 'sheet', IMAGE: 'image', PDF: 'pdf' });
export type FileKind = (typeof FileKind)[keyof typeof FileKind];

const BY_ENDING: Readonly<Record<string, FileKind>> = {
  csv: FileKind.SHEET,
  xlsx: FileKind.SHEET,
  jpg: FileKind.IMAGE,
  jpeg: FileKind.IMAGE,
  png: FileKind.IMAGE,
  webp: FileKind.IMAGE,
  pdf: FileKind.PDF,
};

const BY_TYPE: Readonly<Record<string, FileKind>> = {
  'text/csv': FileKind.SHEET,
  'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet': FileKind.SHEET,
  'image/jpeg': FileKind.IMAGE,
  'image/jpg': FileKind.IMAGE,
  'image/png': FileKind.IMAGE,
  'image/webp': FileKind.IMAGE,
  'application/pdf': FileKind.PDF,
};

export const OCR_MAX_MB = 10;
const OCR_MAX_BYTES = OCR_MAX_MB * 1024 * 1024;

export const isTooLarge = (bytes: number): boolean => bytes > OCR_MAX_BYTES;

/** Null for a file that can't be read. */
export function fileKindOf(name: string, type: string): FileKind | null {
  const ending = /\.([^.]+)$/.exec(name)?.[1]?.toLowerCase();
  const [table, key] = ending === undefined ? [BY_TYPE, type.toLowerCase()] : [BY_ENDING, ending];
  return Object.hasOwn(table, key) ? (table[key] ?? null) : null;
}
