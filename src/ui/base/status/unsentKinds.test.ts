import { expect, test } from 'vitest';
import type { SyncStatusEvent, UnsentKinds } from '../../../contracts/syncStatus.ts';
import { createKindsSentence, type KindsTemplate } from './unsentKinds.ts';

const kindsSentence = createKindsSentence({
  en: {
    kindBillOne: '1 bill',
    kindBills: '{n} bills',
    kindRefundOne: '1 refund',
    kindCashOne: '1 cash entry',
    kindOther: '{n} other items',
    waitingWhat: '{what} waiting to upload',
    rejectedWhat: '{what} not uploaded · {r} rejected by server',
  },
  hi: { kindRefundOne: '1 रिफ़ंड', waitingWhat: '{what} अपलोड होना बाकी' },
  ar: {},
});

const STATUS: SyncStatusEvent = {
  state: 'Idle',
  unsent: 0,
  conflicts: 0,
  oldestUnsentAt: null,
  nextRetryAt: null,
  pushEnabled: true,
  apiOrigin: '',
};

test.each<[kinds: UnsentKinds | null, language: string | null, template: KindsTemplate | undefined, sentence: string]>([
  [null, 'en', undefined, ''],
  [{ bills: 3, refunds: 0, cash: 0, other: 0 }, 'en', undefined, ''],
  [{ bills: 3, refunds: 0, cash: 1, other: 0 }, null, undefined, '3 bills, 1 cash entry waiting to upload'],
  [
    { bills: 0, refunds: 1, cash: 0, other: 2 },
    'fr',
    'rejectedWhat',
    '1 refund, 2 other items not uploaded · {r} rejected by server',
  ],
  [{ bills: 1, refunds: 1, cash: 0, other: 0 }, 'hi-IN', undefined, '1 bill, 1 रिफ़ंड अपलोड होना बाकी'],
  [{ bills: 1, refunds: 1, cash: 0, other: 0 }, 'AR_ae', undefined, '1 bill، 1 refund waiting to upload'],
])('the sentence about the unsent items %j in the language %s', (unsentKinds, language, template, sentence) => {
  expect(kindsSentence({ ...STATUS, unsentKinds }, language, template)).toBe(sentence);
});
