import { expect, it, test } from 'vitest';
import { checkPageRequest, isTrustedSender } from './pageRequest.ts';

test.each<[unknown, boolean | undefined, boolean]>([
  ['app://zelmar/index.html', true, true],
  ['app://zelmar/sync-problems/index.html', undefined, true],
  ['app://zelmar/index.html', false, false], // a frame inside the page
  ['app://zelmar', true, false],
  ['app://zelmarx/x', true, false],
  ['app://zelmar:8080/x', true, false],
  ['app://user@zelmar/x', true, false],
  ['app://zelmar@elsewhere.example/x', true, false],
  ['app://ZELMAR/x', true, false],
  [' app://zelmar/x', true, false],
  ['blob:app://zelmar/5d2c', true, false],
  ['https://zelmar/x', true, false],
  ['file:///x', true, false],
  ['about:blank', true, false],
  ['', true, false],
  [null, true, false],
  [['app://zelmar/x'], true, false],
])('a message from %j (main frame: %s) is heard: %s', (url, isMainFrame, heard) => {
  expect(isTrustedSender(url, isMainFrame)).toBe(heard);
});

it('only requests that the data worker knows are let through', () => {
  expect(checkPageRequest({ method: 'post', url: '/v3/Sales/Order/Create', data: {} })).toMatchObject({
    ok: true,
    value: { method: 'POST', url: '/v3/Sales/Order/Create', data: {} },
  });
  expect(checkPageRequest({ method: 'GET', url: '/v3/Nobody/Knows' })).toEqual({ ok: false, reason: 'unknown-route' });
  expect(checkPageRequest(null)).toEqual({ ok: false, reason: 'not-an-object' });
});

it('a photo of six megabytes is accepted, although the text of a request must be smaller', () => {
  const photo = new Uint8Array(6 * 1024 * 1024).fill(7);
  const file = { name: 'menu.jpg', type: 'image/jpeg', bytes: { base64: Buffer.from(photo).toString('base64') } };
  const checked = checkPageRequest({ method: 'POST', url: '/v3/Menu/PacketRead', data: { file, fields: { lang: 'en' } } });
  expect(checked).toMatchObject({ ok: true, value: { data: { file: { name: 'menu.jpg' }, fields: { lang: 'en' } } } });
  const { bytes } = (checked as { value: { data: { file: { bytes: ArrayBuffer } } } }).value.data.file;
  expect(Buffer.compare(new Uint8Array(bytes), photo)).toBe(0);
});
