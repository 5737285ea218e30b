import { expect, test } from 'vitest';
import { createManualTime } from '../../../../../test/support/manualTime.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import type { OcrJobStatus } from './readerAnswer.ts';
import { type JobEnd, waitForOcrJob } from './waitForOcrJob.ts';

const LIMITS = { pollMs: 2000, giveUpMs: 120_000, mostMisses: 10 };
const job = (data: JsonRecord) => ({ code: '0', data });
const LOST = null;

async function follow(answers: readonly (JsonRecord | null)[], { stopAfter = Number.POSITIVE_INFINITY } = {}) {
  const time = createManualTime();
  const told: OcrJobStatus[] = [];
  const giveUp = new AbortController();
  let asked = 0;
  let end: JobEnd | null = null;
  void waitForOcrJob({
    ...LIMITS,
    ...time,
    signal: giveUp.signal,
    onStatus: (status) => told.push(status),
    ask: async () => {
      const answer = answers[Math.min(asked, answers.length - 1)] ?? null;
      asked += 1;
      if (answer === null) throw new Error('no answer');
      return answer;
    },
  }).then((ended) => {
    end = ended;
  });
  while (end === null) {
    if (asked >= stopAfter) giveUp.abort();
    await time.advance(LIMITS.pollMs);
  }
  return { end, asked, told };
}

const refusedFor = (reason: string | null, message = ''): JobEnd => ({
  kind: 'refused',
  refusal: { reason, message, maxPages: null, limit: null },
});
const WAITING = job({ state: 'queued', queuePosition: '3' });

test('a job is followed from its place in the line to its result', async () => {
  const done = job({ state: 'done', result: { name: 'Tea' } });
  const { end, told } = await follow([WAITING, job({ state: 'reading' }), done]);
  expect(end).toEqual({ kind: 'done', result: { name: 'Tea' } });
  expect(told).toMatchObject([{ state: 'queued', queuePosition: 3 }, { state: 'reading' }]);
});

test.each<[string, readonly (JsonRecord | null)[], JobEnd, number]>([
  [
    'a refusal',
    [{ code: -1, message: 'No', data: { reason: 'tooManyPages', maxPages: 5 } }],
    { kind: 'refused', refusal: { reason: 'tooManyPages', message: 'No', maxPages: 5, limit: null } },
    1,
  ],
  ['a job that failed', [job({ state: 'failed' })], refusedFor('lost'), 1],
  ['another code', [{ code: 100, message: 'Oh' }], refusedFor(null, 'Oh'), 1],
  ['ten lost answers in a row', [...Array(9).fill(LOST), WAITING, LOST], refusedFor('noAnswer'), 20],
  ['two minutes', [...Array(59).fill(WAITING), job({ state: 'done' })], refusedFor('gaveUp'), 60],
])('the wait for a job ends with %s', async (_, answers, expected, times) => {
  const { end, asked } = await follow(answers);
  expect([end, asked]).toEqual([expected, times]);
});

test('a wait that the user cancels sends no more requests', async () => {
  expect(await follow([WAITING], { stopAfter: 2 })).toMatchObject({ end: { kind: 'cancelled' }, asked: 2 });
});
