import { describe, expect, it } from 'vitest';
import {
  buildMultipart,
  bytesOf,
  cleanFileName,
  cleanMimeType,
  isUploadRequest,
  uploadFieldsOf,
  uploadFileOf,
} from './multipart.ts';

const body = { file: { name: 'a.png', type: 'image/png', bytes: new Uint8Array([1, 2]) } };

it.each<[string, string, unknown, boolean]>([
  ['POST', '/V3/Menu/ImportRead/?x=1', body, true],
  ['PUT', '/v3/menu/importread', body, false],
  ['POST', '/v3/menu/importsave', body, false],
  ['POST', '/v3/menu/importread', { file: { name: 'a.png' } }, false],
  ['POST', '/v3/menu/importread', { file: 'a.png' }, false],
])('decides whether %s %s is an upload (case %#)', (method, path, data, expected) => {
  expect(isUploadRequest(method, path, data)).toBe(expected);
});

it('reads file content in every form in which processes pass bytes, and in no other', () => {
  const bytes = [1, 2, 255];
  const wide = Uint8Array.from([9, ...bytes, 9]);
  const forms: unknown[] = [
    Uint8Array.from(bytes).buffer,
    wide.subarray(1, 4),
    new DataView(wide.buffer, 1, 3),
    'AQ L/\n',
    JSON.parse(JSON.stringify(Buffer.from(bytes))),
  ];
  for (const form of forms) expect([...(bytesOf(form) ?? [])]).toEqual(bytes);
  for (const form of [
    'AQ*/',
    { type: 'Buffer', data: [256] },
    { type: 'Buffer', data: [1.5] },
    { type: 'x', data: [1] },
    [1],
    7,
    null,
  ]) {
    expect(bytesOf(form), JSON.stringify(form)).toBeNull();
  }
  expect(uploadFileOf({ file: { base64: 'not base64!' } })?.bytes, 'goes as an empty file').toHaveLength(0);
});

it.each([
  ['C:\\photos\\menu.png', 'menu.png'],
  ['../../etc/"menu".png', 'menu.png'],
  ['"\r\n"', 'upload'],
  [null, 'upload'],
])('the file name %j is sent as %s', (name, expected) => {
  expect(cleanFileName(name)).toBe(expected);
});

it.each([
  [' Image/PNG ', 'image/png'],
  ['text/html; charset=x', 'application/octet-stream'],
  ['png', 'application/octet-stream'],
  [`image/${'x'.repeat(122)}`, 'application/octet-stream'],
])('the media type %j is sent as %s', (type, expected) => {
  expect(cleanMimeType(type)).toBe(expected);
});

it('keeps the first ten text fields with plain names', () => {
  const many = Object.fromEntries(Array.from({ length: 11 }, (_, at) => [`f${at}`, at]));
  expect(uploadFieldsOf({ fields: { file: 'x', 'a-b': 'x', o: {}, ...many } }).map(([name]) => name)).toEqual([
    'f0',
    'f1',
    'f2',
    'f3',
    'f4',
    'f5',
    'f6',
    'f7',
    'f8',
    'f9',
  ]);
  expect(uploadFieldsOf({ fields: { lang: `en\r\n--x${'y'.repeat(300)}`, on: true } })).toEqual([
    ['lang', `en--x${'y'.repeat(195)}`],
    ['on', 'true'],
  ]);
});

describe('the form', () => {
  it('is written with the file name both in ASCII and in full', () => {
    const file = { name: "Menü (1)'s 🍕.png", type: 'image/png', bytes: Uint8Array.from([13, 10, 0]) };
    const { payload, contentType } = buildMultipart(file, 'B', [['lang', 'ñ']]);
    expect(contentType).toBe('multipart/form-data; boundary=B');
    expect(Buffer.from(payload).toString()).toBe(
      '--B\r\nContent-Disposition: form-data; name="lang"\r\n\r\nñ\r\n' +
        `--B\r\nContent-Disposition: form-data; name="file"; filename="Men_ (1)'s __.png"; ` +
        "filename*=UTF-8''Men%C3%BC%20%281%29%27s%20%F0%9F%8D%95.png\r\nContent-Type: image/png\r\n\r\n\r\n\u0000\r\n--B--\r\n",
    );
  });

  it('can be read back, even with a file name cut in the middle of a character', async () => {
    const name = cleanFileName(`${'x'.repeat(199)}🍕`);
    const { payload, contentType, boundary } = buildMultipart({ name, type: 'image/png', bytes: Uint8Array.from([1, 2, 3]) });
    const form = await new Response(Buffer.from(payload), { headers: { 'Content-Type': contentType } }).formData();
    const file = form.get('file');
    expect(file instanceof File ? [...new Uint8Array(await file.arrayBuffer())] : file).toEqual([1, 2, 3]);
    expect(buildMultipart({ name, type: '', bytes: new Uint8Array(0) }).boundary).not.toBe(boundary);
  });
});
