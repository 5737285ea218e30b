import { expect, test } from 'vitest';
import { accepted, offline, openPageShop } from '../../../../test/support/pageShop.ts';

test('the adapter returns the server’s refusal unchanged', async () => {
  const { shop } = openPageShop({ answer: () => accepted({ code: '-1', reason: 'tooBlurred' }) });
  expect(await shop.requestAdapter.post('/v3/Menu/ImportRead', {})).toEqual({ data: { code: '-1', reason: 'tooBlurred' } });
});

test('a form is sent as its first file and its texts', async () => {
  const { shop, sent } = openPageShop();
  const form = new FormData();
  form.append('file', 'no file');
  form.append('file', new File(['abc'], 'menu.jpg', { type: 'image/jpeg' }));
  form.append('file', new File(['second'], 'other.jpg'));
  form.append('photo', new File(['third'], 'third.jpg'));
  form.append('ocrLang', 'en');
  form.append('ocrLang', 'ar');
  const heard: unknown[] = [];
  await shop.requestAdapter.post('/v3/Menu/ImportRead', form, { onUploadProgress: (progress) => heard.push(progress) });
  const bytes = new TextEncoder().encode('abc').buffer;
  const file = { name: 'menu.jpg', type: 'image/jpeg', bytes };
  expect(sent).toEqual([
    { method: 'POST', url: '/v3/Menu/ImportRead', data: { file, fields: { file: 'no file', ocrLang: 'ar' } } },
  ]);
  expect(heard).toEqual([{ loaded: 1, total: 1, progress: 1 }]);
});

test('an aborted request is cancelled at once, and one that was aborted before is not sent', async () => {
  const never = new Promise<never>(() => undefined);
  const { shop, sent } = openPageShop({ answer: () => never });
  const user = new AbortController();
  const options = { signal: user.signal };
  const waiting = shop.requestAdapter.get('/v3/Menu/ImportRead/7', options);
  await expect.poll(() => sent.length).toBe(1);
  user.abort();
  await expect(waiting).rejects.toMatchObject({ name: 'CanceledError', code: 'ERR_CANCELED' });
  await expect(shop.requestAdapter.get('/v3/Menu/ImportRead/7', options)).rejects.toMatchObject({ code: 'ERR_CANCELED' });
  expect(sent).toHaveLength(1);
});

test.each([
  ['/v3/Storefront/Preview', [['zelmar:needsInternet', { module: 'online', path: '/v3/storefront/preview' }]]],
  ['/v3/Menu/ImportRead', []], // a card over the form would discard what was typed
] as const)('without internet, a request to %s causes the events %j', async (path, events) => {
  const { shop, heard } = openPageShop({ answer: () => offline });
  await expect(shop.requestAdapter.post(path, {})).rejects.toMatchObject({ type: 'NEEDS_INTERNET', reason: 'needsInternet' });
  expect(heard).toEqual(events);
});
