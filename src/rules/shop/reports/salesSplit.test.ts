import { expect, test } from 'vitest';
import { salesSplitOf } from './salesSplit.ts';

test.each([
  ['the summary knows', [{ onlineTotal: 9 }], { onlineTotal: 5 }, { online: 5, counter: 0 }],
  ['the summary has one inside', [], { summary: { counterTotal: '7.5' } }, { online: 0, counter: 7.5 }],
  ['only rows know', [{ onlineTotal: 2 }, {}, { onlineTotal: 1, counterTotal: 4 }], null, { online: 3, counter: 4 }],
  ['nobody knows', [{ total: 4 }], { onlineTotal: null, counterTotal: 'x' }, null],
])('%s', (_, rows, summary, split) => expect(salesSplitOf(rows, summary)).toEqual(split));
