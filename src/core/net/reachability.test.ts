import { expect, it } from 'vitest';
import { failedAnswer, type TransportAnswer, toAnswer } from './apiAnswer.ts';
import {
  createReachability,
  isGatewayError,
  isServerError,
  isUnavailable,
  probeOnce,
  type Reachability,
} from './reachability.ts';

const answer = (httpStatus: number, body = '', headers = {}) => toAnswer({ httpStatus, headers, bodyText: body }, 0);
const TIMEOUT = failedAnswer('timeout', 'TOTAL_TIMEOUT');
const NO_LINE = failedAnswer('timeout', 'CONNECT_TIMEOUT');

type Step = (reachability: Reachability) => void;
const got =
  (one: TransportAnswer): Step =>
  (reachability) =>
    reachability.onAnswer(one);
const probed =
  (one: TransportAnswer): Step =>
  (reachability) =>
    reachability.onAnswer(one, true);
const network =
  (up: boolean): Step =>
  (reachability) =>
    reachability.onNetwork(up);

it('remembers why the server was not trusted until the next request that is sent', () => {
  const reachability = createReachability();
  const steps = [failedAnswer('untrusted', 'CERT_HAS_EXPIRED'), failedAnswer('blocked'), TIMEOUT];
  const known = steps.map((step) => {
    reachability.onAnswer(step);
    return reachability.mistrust;
  });
  expect(known).toEqual(['CERT_HAS_EXPIRED', 'CERT_HAS_EXPIRED', null]);
});

it.each<[string, Step[], string, boolean, string[]]>([
  ['at the start', [], 'Online', true, []],
  ['the first answer', [got(answer(200))], 'Online', true, []],
  ['one failure', [got(TIMEOUT)], 'Online', true, ['doubted']],
  ['two tries without a line', [got(NO_LINE), got(NO_LINE)], 'ServerUnreachable', false, ['doubted', 'ServerUnreachable']],
  [
    'one service out of order, asked twice',
    [got(answer(502)), got(TIMEOUT), probed(answer(200)), got(answer(500))],
    'Online',
    true,
    ['doubted', 'doubted'],
  ],
  ['failures with an answer between', [got(TIMEOUT), got(answer(404)), got(TIMEOUT)], 'Online', true, ['doubted', 'doubted']],
  [
    'a gateway that answers for the server',
    [got(answer(502)), probed(answer(502))],
    'ServerUnreachable',
    false,
    ['doubted', 'ServerUnreachable'],
  ],
  [
    'a busy server, whatever its status',
    [probed(answer(200, '{"code":1013}'))],
    'ServerUnreachable',
    false,
    ['ServerUnreachable'],
  ],
  [
    'an answer after an outage, fed twice',
    [probed(answer(503)), got(answer(401)), got(answer(401))],
    'Online',
    true,
    ['ServerUnreachable', 'Online', 'back'],
  ],
  [
    'what was never sent',
    [got(failedAnswer('blocked')), got(failedAnswer('pushDisabled')), got(failedAnswer('blocked'))],
    'Online',
    true,
    [],
  ],
  ['the network gone', [network(false)], 'Offline', false, ['Offline']],
  ['the network back', [network(false), network(true)], 'ServerUnreachable', true, ['Offline', 'ServerUnreachable']],
  [
    'the network back without the server',
    [network(false), network(true), got(TIMEOUT)],
    'ServerUnreachable',
    false,
    ['Offline', 'ServerUnreachable'],
  ],
  [
    'the network back with the server',
    [network(false), network(true), got(answer(200))],
    'Online',
    true,
    ['Offline', 'ServerUnreachable', 'Online', 'back'],
  ],
])('knows whether the server can be reached: %s', (_name, steps, state, canTry, expected) => {
  const reachability = createReachability();
  const events: string[] = [];
  reachability.on('state', () => {
    throw new Error('a listener that fails stops nobody');
  });
  reachability.on('state', (next) => events.push(next));
  reachability.on('serverBack', () => events.push('back'));
  reachability.on('serverDoubted', () => events.push('doubted'));
  for (const step of steps) step(reachability);
  expect({ state: reachability.state, canTry: reachability.canTry, events }).toEqual({ state, canTry, events: expected });
});

it('remembers the wait that the server asked for until it answers again', () => {
  const reachability = createReachability();
  expect([reachability.isUnverified, reachability.isDoubtful]).toEqual([true, false]);
  reachability.onAnswer(answer(503, '', { 'retry-after': '30' }), true);
  reachability.onAnswer(TIMEOUT);
  expect(reachability.retryAfterHintMs()).toBe(30_000);
  reachability.onAnswer(answer(200));
  expect(reachability.retryAfterHintMs()).toBeNull();
  reachability.onAnswer(TIMEOUT);
  expect(reachability.isDoubtful).toBe(true);
});

it('forgets a listener that was removed and refuses an unknown event', () => {
  const reachability = createReachability();
  const states: string[] = [];
  reachability.on('state', (state) => states.push(state))();
  reachability.onAnswer(answer(503), true);
  expect(states).toEqual([]);
  // Untyped callers can pass any name.
  expect(() => reachability.on('closed' as 'state', () => {})).toThrow('Unknown reachability event: closed');
});

it.each<[TransportAnswer, boolean]>([
  [answer(404), true],
  [answer(408), false],
  [answer(500), false],
  [answer(200, '{"code":1013}'), false],
  [TIMEOUT, false],
])('a probe tells whether the server answered: %#', async (one, expected) => {
  const sent: unknown[] = [];
  const heard: unknown[] = [];
  const transport = {
    send: async (request: unknown) => {
      sent.push(request);
      return one;
    },
  };
  expect(await probeOnce(transport, { onAnswer: (seen) => heard.push(seen) })).toBe(expected);
  expect(sent).toEqual([{ method: 'GET', path: '/v1/AppUpdate/0', purpose: 'probe', timeoutMs: 10_000 }]);
  expect(heard).toEqual([one]);
});

it('classifies HTTP statuses correctly at the limits of each group', () => {
  const statuses = [408, 499, 500, 501, 502, 504, 505, 519, 520, 530, 531, 1013];
  expect(statuses.filter(isGatewayError)).toEqual([502, 504, 520, 530]);
  expect(statuses.filter((status) => !isServerError(status))).toEqual([499]);
  expect(statuses.filter(isUnavailable)).toEqual([502, 504, 520, 530, 1013]);
});
