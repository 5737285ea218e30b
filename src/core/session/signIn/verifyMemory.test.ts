import { beforeEach, expect, it } from 'vitest';
import type { DesktopRequest, RouterReply } from '../../../contracts/requests.ts';
import { createVerifyMemory, VERIFY_REUSE_MS } from './verifyMemory.ts';

let now: number;
let asked: DesktopRequest[];
let answers: (RouterReply | Error)[];
let verifyOnce: ReturnType<typeof createVerifyMemory>;

const signedIn: RouterReply = { ok: true, data: {} };
const offline: RouterReply = { ok: false, error: { message: 'no', type: 'NEEDS_INTERNET', errorList: null, code: null } };

beforeEach(() => {
  now = 1_000;
  asked = [];
  answers = [];
  verifyOnce = createVerifyMemory({
    clock: { elapsed: () => now },
    log: () => {},
    async verify(request) {
      asked.push(request);
      const answer = answers.shift() ?? signedIn;
      if (answer instanceof Error) throw answer;
      return answer;
    },
  });
});

const press = (requestId: unknown, otp: unknown = '1234') =>
  verifyOnce({ method: 'POST', url: '/v1/account/Register/verify', data: { requestId, otp } });

it('asks the server about the same code only once a minute', async () => {
  await Promise.all([press('a'), press('a')]);
  now += VERIFY_REUSE_MS - 1;
  await press('a');
  expect(asked).toHaveLength(1);
  await press('a', '9999');
  now += 1;
  await press('a');
  expect(asked).toHaveLength(3);
});

it('asks again after a failed request, and always when there is no request id', async () => {
  answers = [offline, new Error('broken')];
  expect(await press('a')).toBe(offline);
  await expect(press('a')).rejects.toThrow('broken');
  expect(await press('a')).toBe(signedIn);
  await Promise.all([press(''), press(undefined)]);
  expect(asked).toHaveLength(5);
});

it('remembers the latest twenty codes', async () => {
  for (let id = 0; id <= 20; id += 1) await press(id);
  await press(1);
  expect(asked).toHaveLength(21);
  await press(0);
  expect(asked).toHaveLength(22);
});
