import { expect, it } from 'vitest';
import { readLongJson } from './longJson.ts';

const encode = (text: string) => new TextEncoder().encode(text);
const contentOf = async (read: () => unknown) => {
  try {
    return { json: await read() };
  } catch {
    return 'no JSON';
  }
};

it.each([
  '{"code":"0","data":{"a":[{"b":"x,\\"]}"},[1,[2]],null],"c":{},"d":[ ]},"e":1.5e3}',
  ' { "a" : [ 1 , 2 ] , "b" : "₹" } ',
  '\ufeff{"a":1}',
  '{"a":1,"a":2}',
  '{"__proto__":1}',
  '"x"',
  '',
  '{"code":"0","data":{"a":[{"b":1},{"b',
  '<html>Bad gateway</html>',
  '[1,]',
  '[,1]',
  '[1}',
  '{"a":1,}',
  '{"a"}',
  '{1:2}',
  '{"a":1:2}',
  '{"a":1}}',
  '["x" "y"]',
])('reads %s like JSON.parse', async (text) => {
  const read = await contentOf(() => readLongJson(encode(text), async () => {}));
  expect(read).toEqual(await contentOf(() => JSON.parse(text.replace(/^\ufeff/, ''))));
});

it('pauses for other work while it reads a catalog', async () => {
  const rows = Array.from({ length: 20_000 }, (_, id) => ({ id, title: `Apples "${id}"`, photo: 'apple.svg' }));
  const catalog = { code: '0', data: { product: rows, gone: rows.slice(0, 10) } };
  const bytes = encode(JSON.stringify(catalog));
  let turns = 0;
  const read = await readLongJson(bytes, async () => {
    turns += 1;
  });
  expect(read).toEqual(catalog);
  expect(turns).toBeGreaterThan(2);
});
