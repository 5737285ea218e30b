import { afterEach, beforeEach, expect, it } from 'vitest';
import { errorCodeOf } from '../errorCode.ts';
import { lost, noteLoss, quietLog, quietly } from '../quietly.ts';
import { logLosses } from './lossLog.ts';

let now: number;
let lines: [event: string, data: unknown][];
let end: () => void;
beforeEach(() => {
  [now, lines] = [0, []];
  end = logLosses(
    (event, data) => lines.push([event, data]),
    () => now,
  );
});
afterEach(() => end());

const fail = (code?: string): never => {
  throw Object.assign(new Error('Asha Rao, 98765 43210'), code === undefined ? {} : { code });
};
const lineOf = (code: string) => [
  'error-passed-over',
  { code, origin: expect.stringMatching(/^core\/log\/lossLog\.test\.ts:\d+( < |$)/) },
];

it('leaves a line with code and origin, and never a word of the customer, wherever an error is passed over', async () => {
  expect(quietly(() => fail('SQLITE_FULL'))).toBeUndefined();
  expect(await Promise.reject(new TypeError('Asha')).catch(lost('instead'))).toBe('instead');
  noteLoss('Asha');
  expect(lines).toEqual([lineOf('SQLITE_FULL'), lineOf('TypeError'), ['error-passed-over', { code: 'string', origin: null }]]);
});

it('says nothing of what was expected', async () => {
  const missing = async () => fail('ENOENT');
  expect(await missing().catch(lost(null, 'ENOENT'))).toBeNull();
  expect(lines).toEqual([]);
  await missing().catch(lost(null, 'EACCES'));
  expect(lines).toEqual([lineOf('ENOENT')]);
});

it('gives a fault that comes with every bill a line a minute', () => {
  for (now = 0; now < 150_000; now += 10_000) quietly(() => fail('SQLITE_BUSY'));
  expect(lines.map(([, data]) => data)).toMatchObject([{ code: 'SQLITE_BUSY' }, { sinceLast: 5 }, { sinceLast: 5 }]);
  quietly(() => errorCodeOf(fail()));
  expect(lines).toHaveLength(4);
});

it('fails nobody when the log itself fails', () => {
  end();
  let calls = 0;
  const broken = () => {
    calls += 1;
    throw new Error('disk full');
  };
  end = logLosses(broken);
  expect(quietly(() => fail())).toBeUndefined();
  quietLog(broken)('event');
  expect(calls).toBe(2);
});
