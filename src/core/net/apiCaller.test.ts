import { expect, it } from 'vitest';
import type { ApiAnswer } from '../../contracts/transport.ts';
import { failedAnswer, toAnswer } from './apiAnswer.ts';
import { createApiCaller } from './apiCaller.ts';

const answerOf = (httpStatus: number, bodyText = '') => toAnswer({ httpStatus, headers: {}, bodyText }, 0);

it.each<[string, ApiAnswer, () => boolean, string[]]>([
  ['signed in elsewhere', answerOf(401, '{"code":1012}'), () => true, ['terminated']],
  ['a token no longer accepted', answerOf(200, '{"code":"401"}'), () => true, ['unauthorized']],
  ['a 401 without a word', answerOf(401), () => true, ['unauthorized']],
  ['another refusal with that status', answerOf(401, '{"code":58}'), () => true, []],
  ['no answer', failedAnswer('timeout'), () => true, []],
  ['a call without a token', answerOf(401), () => false, []],
  [
    'no word on the token',
    answerOf(401),
    () => {
      throw new Error('closed');
    },
    [],
  ],
])('%s raises %s', async (_name, answer, hasToken, expected) => {
  const raised: string[] = [];
  const caller = createApiCaller({
    transport: { send: async () => answer },
    hasToken,
    events: {
      onUnauthorized: () => void raised.push('unauthorized'),
      onSessionTerminated: () => {
        raised.push('terminated');
        throw new Error('a listener that fails');
      },
    },
  });
  expect(await caller.call({ method: 'GET', path: '/v1/x', purpose: 'online' })).toBe(answer);
  expect(raised).toEqual(expected);
});
