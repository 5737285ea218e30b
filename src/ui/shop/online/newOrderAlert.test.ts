import { expect, test } from 'vitest';
import { memoryPageStore } from '../../../../test/support/memoryPageStore.ts';
import { type AlertConditions, createAlertSettings, shouldPlayAlert } from './newOrderAlert.ts';

test.each([
  [{}, 'loud'],
  [{ 'onlineOrders.alert': 'quiet' }, 'loud'],
  [{ 'onlineOrders.sound': 'off' }, 'off'],
  [{ 'onlineOrders.sound': 'off', 'onlineOrders.alert': 'normal' }, 'normal'],
])('the stored settings %j mean that the alert is %s', (stored, mode) =>
  expect(createAlertSettings(memoryPageStore(stored)).readAlertMode()).toBe(mode),
);

const waiting: AlertConditions = {
  mode: 'normal',
  isLeader: true,
  waiting: 1,
  latestId: 5,
  lastLatestId: 5,
  lastPlayedAt: 0,
  nowMs: 30_000,
  inboxOpen: false,
  playsWhileOpen: 0,
};

test.each<[string, Partial<AlertConditions>, boolean]>([
  ['again after half a minute', {}, true],
  ['not before', { nowMs: 29_999 }, false],
  ['sooner when it is loud', { mode: 'loud', nowMs: 10_000 }, true],
  ['at once for a new order', { latestId: 6, nowMs: 1 }, true],
  ['three times for somebody who has the list open', { inboxOpen: true, playsWhileOpen: 3 }, false],
  ['but again for a new order there', { inboxOpen: true, playsWhileOpen: 3, latestId: 6 }, true],
  ['without end when it is loud', { mode: 'loud', inboxOpen: true, playsWhileOpen: 9 }, true],
  ['at once when it never did', { lastPlayedAt: null, nowMs: 1 }, true],
  ['in one window only', { isLeader: false, latestId: 6 }, false],
  ['not when all are answered', { waiting: 0, latestId: 6 }, false],
  ['never when it is off', { mode: 'off', latestId: 6 }, false],
])('the alert for waiting orders sounds %s', (_, changed, plays) =>
  expect(shouldPlayAlert({ ...waiting, ...changed })).toBe(plays),
);
