import { expect, test } from 'vitest';
import { salesSplitIn } from './salesSplit.ts';

test.each([
  ['the answer knows', { data: [{ onlineTotal: 9 }], onlineTotal: 5 }, { online: 5, counter: 0 }],
  ['its summary knows', { summary: { counterTotal: '7.5' } }, { online: 0, counter: 7.5 }],
  ['only rows know', { data: [{ onlineTotal: 2 }, {}, { onlineTotal: 1, counterTotal: 4 }] }, { online: 3, counter: 4 }],
  ['nobody knows', { data: [{ total: 4 }], onlineTotal: null, counterTotal: 'x' }, null],
])('sales are split into online and counter when %s', (_, answer, split) => expect(salesSplitIn(answer)).toEqual(split));
