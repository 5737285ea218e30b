import { expect, test } from 'vitest';
import { fileKindOf } from './fileKinds.ts';

test.each([
  ['MENU.XLSX', '', 'sheet'],
  ['front.of.packet.JPEG', '', 'image'],
  ['menu.txt', 'image/png', null],
  ['menu.constructor', '', null],
  ['photo', 'IMAGE/PNG', 'image'],
  ['photo.', 'application/pdf', 'pdf'],
  ['', '', null],
])('"%s" of type "%s" is %s', (name, type, kind) => {
  expect(fileKindOf(name, type)).toBe(kind);
});
