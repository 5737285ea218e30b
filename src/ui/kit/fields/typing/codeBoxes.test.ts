import { expect, test } from 'vitest';
import { pastedCode, typedInBox } from './codeBoxes.ts';

const boxes = (code: string) => [...code].map((digit) => digit.trim()); // a blank is an empty box

test.each([
  ['    ', 0, '1', { boxes: boxes('1   '), focus: 1, complete: false }],
  ['123 ', 3, '4', { boxes: boxes('1234'), focus: null, complete: true }],
  ['1 3 ', 3, '4', { boxes: boxes('1 34'), focus: null, complete: false }], // one is missing
  ['1 34', 1, '2', { boxes: boxes('1234'), focus: 2, complete: false }], // not completed by the last box: the button decides
  ['1234', 1, '27', { boxes: boxes('1734'), focus: 2, complete: false }],
  ['1234', 3, '', { boxes: boxes('123 '), focus: null, complete: false }],
  ['    ', 0, '٤', { boxes: boxes('4   '), focus: 1, complete: false }],
  ['    ', 0, 'a', null],
  ['1   ', 0, '1a', null],
])('with the code %j, box %i takes the typed text %j', (before, at, typed, after) => {
  expect(typedInBox(boxes(before), at, typed)).toEqual(after);
});

test.each([
  ['12-34', { boxes: boxes('1234'), focus: 3, complete: false }],
  ['code 12', { boxes: boxes('12  '), focus: 2, complete: false }],
  ['987654', { boxes: boxes('9876'), focus: 3, complete: false }],
  ['no code', null],
])('the digits of the pasted text %j fill the boxes', (text, after) => {
  expect(pastedCode(boxes('5555'), text)).toEqual(after);
});
