// Builds the multipart form for the three calls of the cloud that take a file, since JSON can't carry raw bytes: a few text
// parts, then the file. Names and types come from a page, so everything that ends up in a header line is cleaned first.

import { randomBytes } from 'node:crypto';
import { routeOf } from '../../rules/routes/routeTable.ts';
import { isRecord, type JsonRecord } from '../../rules/values.ts';

export const UPLOAD_MAX_FIELDS = 10;
/** The server's limit on a whole request. */
export const UPLOAD_MAX_BYTES = 12 * 1024 * 1024;
export const UPLOAD_FIELD = 'file';

const NAME_MAX = 200;
const VALUE_MAX = 200;
const MIME_MAX = 127;
const CONTROL = /[\u0000-\u001f\u007f]/g;
const FIELD_NAME = /^[A-Za-z0-9_]{1,40}$/;
const MIME_TYPE = /^[a-z0-9!#$&^_.+-]+\/[a-z0-9!#$&^_.+-]+$/;
const BASE64 = /^[A-Za-z0-9+/=\s]*$/;

export interface UploadFile {
  readonly name: string;
  readonly type: string;
  readonly bytes: Uint8Array;
}

export type UploadField = readonly [name: string, value: string];

export interface MultipartBody {
  readonly contentType: string;
  readonly payload: Uint8Array;
  readonly boundary: string;
}

export function isUploadRequest(method: string, path: string, body: unknown): boolean {
  return routeOf(method, path)?.takesFile === true && fileRecordOf(body) !== null;
}

export function uploadFileOf(body: unknown): UploadFile | null {
  const file = fileRecordOf(body);
  if (!file) return null;
  return Object.freeze({
    name: cleanFileName(file.name),
    type: cleanMimeType(file.type),
    // Unreadable content is sent as an empty file: the server then says that the file is missing.
    bytes: bytesOf(file.bytes ?? file.base64) ?? new Uint8Array(0),
  });
}

export function uploadFieldsOf(body: unknown): UploadField[] {
  const fields = isRecord(body) && isRecord(body.fields) ? Object.entries(body.fields) : [];
  return fields
    .filter(([name, value]) => FIELD_NAME.test(name) && name !== UPLOAD_FIELD && isPlain(value))
    .slice(0, UPLOAD_MAX_FIELDS)
    .map(([name, value]): UploadField => [name, String(value).replace(CONTROL, '').slice(0, VALUE_MAX)]);
}

/** The bytes of a page's file, in any form in which they arrive from the page or other processes; null for anything else. */
export function bytesOf(value: unknown): Uint8Array | null {
  if (value instanceof ArrayBuffer) return new Uint8Array(value);
  if (ArrayBuffer.isView(value)) return new Uint8Array(value.buffer, value.byteOffset, value.byteLength);
  if (typeof value === 'string') return BASE64.test(value) ? Buffer.from(value, 'base64') : null;
  if (!isRecord(value) || value.type !== 'Buffer' || !Array.isArray(value.data)) return null;
  const numbers: unknown[] = value.data;
  return numbers.length <= UPLOAD_MAX_BYTES && numbers.every(isByte) ? Uint8Array.from(numbers) : null;
}

export function cleanFileName(value: unknown): string {
  const last = typeof value === 'string' ? value.slice(Math.max(value.lastIndexOf('/'), value.lastIndexOf('\\')) + 1) : '';
  return last.replace(CONTROL, '').replaceAll('"', '').trim().slice(0, NAME_MAX) || 'upload';
}

export function cleanMimeType(value: unknown): string {
  const type = typeof value === 'string' ? value.trim().toLowerCase() : '';
  return type.length <= MIME_MAX && MIME_TYPE.test(type) ? type : 'application/octet-stream';
}

export function buildMultipart(
  file: UploadFile,
  boundary: string = `----ZelmarDesktop${randomBytes(12).toString('hex')}`,
  fields: readonly UploadField[] = [],
): MultipartBody {
  const text = fields.map(
    ([name, value]) => `--${boundary}\r\nContent-Disposition: form-data; name="${name}"\r\n\r\n${value}\r\n`,
  );
  const asciiName = file.name.replace(/[^\x20-\x7e]/g, '_');
  const head =
    `${text.join('')}--${boundary}\r\n` +
    `Content-Disposition: form-data; name="${UPLOAD_FIELD}"; filename="${asciiName}"; filename*=UTF-8''${encodedName(file.name)}\r\n` +
    `Content-Type: ${file.type}\r\n\r\n`;
  return Object.freeze({
    contentType: `multipart/form-data; boundary=${boundary}`,
    payload: Buffer.concat([Buffer.from(head), file.bytes, Buffer.from(`\r\n--${boundary}--\r\n`)]),
    boundary,
  });
}

function fileRecordOf(body: unknown): JsonRecord | null {
  const file = isRecord(body) ? body.file : null;
  return isRecord(file) && ('bytes' in file || 'base64' in file) ? file : null;
}

/** Encodes the name by RFC 5987. Cutting it to the greatest length may have split a character, hence `toWellFormed`. */
function encodedName(name: string): string {
  return encodeURIComponent(name.toWellFormed()).replace(
    /[*'()]/g,
    (sign) => `%${sign.charCodeAt(0).toString(16).toUpperCase()}`,
  );
}

function isPlain(value: unknown): value is string | number | boolean {
  return typeof value === 'string' || typeof value === 'number' || typeof value === 'boolean';
}

function isByte(value: unknown): value is number {
  return typeof value === 'number' && Number.isInteger(value) && value >= 0 && value <= 255;
}
