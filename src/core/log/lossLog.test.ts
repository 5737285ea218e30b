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

it('an error that is passed over is logged by its code and source line, without its message', async () => {
  expect(quietly(() => fail('SQLITE_FULL'))).toBeUndefined();
  expect(await Promise.reject(new TypeError('Asha')).catch(lost('instead'))).toBe('instead');
  noteLoss('Asha');
  expect(lines).toEqual([lineOf('SQLITE_FULL'), lineOf('TypeError'), ['error-passed-over', { code: 'string', origin: null }]]);
});

it('the logged source lines name no folder of the computer and no package', () => {
  const error = new Error('Asha');
  error.stack = [
    'Error: Asha at /home/asha/src/x.ts:1',
    '    at read (/home/asha/src/till/node_modules/pkg/src/read.js:3:1)',
    '    at get (file:///C:/Users/Asha/src/till/src/core/db/kvStore.ts:12:5)',
    '    at C:\\Users\\Asha\\src\\till\\src\\core\\app\\dataCore.ts:7:9',
  ].join('\n');
  noteLoss(error);
  expect(lines[0]?.[1]).toEqual({ code: 'Error', origin: 'core/db/kvStore.ts:12 < core/app/dataCore.ts:7' });
});

it('an expected error code is not logged', async () => {
  const missing = async () => fail('ENOENT');
  expect(await missing().catch(lost(null, 'ENOENT'))).toBeNull();
  expect(lines).toEqual([]);
  await missing().catch(lost(null, 'EACCES'));
  expect(lines).toEqual([lineOf('ENOENT')]);
});

it('a repeated error is logged once a minute, with the number of repeats', () => {
  for (now = 0; now < 150_000; now += 10_000) quietly(() => fail('SQLITE_BUSY'));
  expect(lines.map(([, data]) => data)).toMatchObject([{ code: 'SQLITE_BUSY' }, { sinceLast: 5 }, { sinceLast: 5 }]);
  quietly(() => errorCodeOf(fail()));
  expect(lines).toHaveLength(4);
});

it('a log that fails does not fail its callers', () => {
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
