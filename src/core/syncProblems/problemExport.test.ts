import { expect, test } from 'vitest';
import { problemItem } from '../../../test/support/problemItem.ts';
import { buildExport, exportFileName } from './problemExport.ts';

const item = problemItem({
  id: 7,
  entityType: 'Shift',
  op: 'Close',
  entityUuid: 'shift',
  label: 'Shift close',
  text: 'Rejected by server: token=abc',
  problem: { kind: 'Validation', message: 'token=abc', amountDifference: 0, createdAt: 0 },
});

test.each([
  ['what was stored, without its secrets', '{"cashOnEnd":5,"pin":"1234"}', { cashOnEnd: 5, pin: '[removed]' }],
  ['a payload that is no JSON', '{', { unreadable: true }],
  ['no payload', undefined, null],
])('the exported file reports %s', (_what, payloadJson, payload) => {
  const rowsById = new Map([[7, payloadJson === undefined ? undefined : { payloadJson }]]);
  expect(buildExport({ businessId: 42, nowMs: 1000, items: [item], rowsById })).toEqual({
    format: 'zelmar-pos-desktop/sync-problems@1',
    app: 'Zelmar POS Desktop',
    appVersion: null,
    businessId: 42,
    currency: null,
    exportedAtUtc: '1970-01-01T00:00:01.000Z',
    count: 1,
    note: 'Bills and entries that are not uploaded yet. No passwords, OTPs or sign-in tokens are included.',
    items: [
      {
        outboxId: 7,
        type: 'Shift close',
        entityType: 'Shift',
        operation: 'Close',
        entityUuid: 'shift',
        receiptNumber: null,
        amount: null,
        amountText: null,
        status: 'Conflict',
        state: 'rejected',
        message: 'Rejected by server: token: [removed]',
        reason: null,
        problem: { kind: 'Validation', message: 'token: [removed]', amountDifference: 0, atUtc: null },
        attempts: 1,
        refusals: 0,
        createdAtUtc: '1970-01-01T00:00:01.000Z',
        updatedAtUtc: '1970-01-01T00:00:01.000Z',
        payload,
      },
    ],
  });
});

test.each([
  [42, Date.UTC(2026, 0, 5, 9, 30), undefined, 'sync-problems-42-20260105-093000.json'],
  [1.5, Number.NaN, 'un sent!', 'unsent-unknown-19700101-000000.json'],
])('a file of business %d at %d is named "%s"', (businessId, at, prefix, name) => {
  expect(exportFileName(businessId, at, prefix)).toBe(name);
});
