import { expect, test } from 'vitest';
import { problemItem, type ShownItem } from '../../../test/support/problemItem.ts';
import type { ProblemsSummary } from '../../contracts/syncProblems.ts';
import { headlineOf } from './headline.ts';

const WAITING = { status: 'Pending', state: 'waiting' } as const;

const summary = (frozen: boolean): ProblemsSummary => ({
  total: 0,
  unsent: 0,
  rejected: 0,
  problems: 0,
  temporary: 0,
  notUploaded: 0,
  waiting: 0,
  oldestUnsentAt: null,
  alarm: false,
  frozen,
});

test.each<[items: Partial<ShownItem>[], text: string, frozen?: boolean]>([
  [[], 'All bills uploaded'],
  [[{ status: 'Done', state: 'problem' }], 'All bills uploaded'],
  [[WAITING], '1 bill waiting to upload · uploads by itself'],
  [[WAITING, WAITING], 'Sign in again to upload 2 bills. They are safe on this computer.', true],
  [[WAITING, {}], '2 bills not uploaded · 1 rejected by server'],
  [[WAITING, { status: 'Conflict', state: 'temporary' }], '1 bill not uploaded for over 30 minutes'],
  [[WAITING, { ...WAITING, alarm: true, entityType: 'Cash' }], '1 cash entry not uploaded for over 30 minutes'],
  [
    [
      { entityType: 'Customer', entityUuid: 'Asha' },
      { ...WAITING, entityType: 'Customer', entityUuid: 'Asha', op: 'Update' },
      WAITING,
    ],
    '1 bill, 1 other item not uploaded · 1 rejected by server',
  ],
])('the headline for %j is "%s"', (items, text, frozen = false) => {
  const list = { items: items.map((fields, id) => problemItem({ id, ...fields })), summary: summary(frozen) };
  expect(headlineOf(list, 'en').text).toBe(text);
});
