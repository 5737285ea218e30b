import { expect, test } from 'vitest';
import { localNameChange } from './localName.ts';

const write = (localName: string) => ({ body: { items: [{ productId: 7, localName }] } });

test.each([
  [7, ' அரிசி ', '', write('அரிசி')],
  [7, '', 'அரிசி', write('')],
  [7, 'x'.repeat(200), '', write('x'.repeat(200))],
  [7, 'x'.repeat(201), '', { error: 'tooLong' }],
  [7, ' அரிசி', 'அரிசி ', null],
  [null, 'அரிசி', '', null],
  [-7, 'அரிசி', '', null],
])('for product %s, the second name "%s" is to replace "%s"', (id, newName, oldName, change) => {
  expect(localNameChange(id, newName, oldName)).toEqual(change);
});
