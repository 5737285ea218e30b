// A one-time code works only once: a second press on "Verify" would be refused and throw the signed-in user out again. So for a
// minute, the same code for the same request gets the answer of the first press.

import type { Clock } from '../../../contracts/clock.ts';
import type { Log } from '../../../contracts/log.ts';
import type { DesktopRequest, RouterReply } from '../../../contracts/requests.ts';
import { recordOf } from '../../../rules/values.ts';

export interface VerifyMemoryDeps<Request extends DesktopRequest> {
  readonly clock: Pick<Clock, 'elapsed'>;
  readonly log: Log;
  /** Asks the server. */
  readonly verify: (request: Request) => Promise<RouterReply>;
}

export const VERIFY_REUSE_MS = 60_000;
/** Limits on what is remembered, whatever a page sends. */
const REMEMBERED = 20;
const REQUEST_ID_LENGTH = 200;
const CODE_LENGTH = 20;

interface Verified {
  readonly reply: Promise<RouterReply>;
  /** Time of the request; once it is answered, time of the answer. */
  at: number;
  done: boolean;
}

export function createVerifyMemory<Request extends DesktopRequest>(
  deps: VerifyMemoryDeps<Request>,
): (request: Request) => Promise<RouterReply> {
  const { clock, log, verify } = deps;
  const calls = new Map<string, Verified>();

  return (request) => {
    const body = recordOf(request.data);
    const requestId = String(body.requestId ?? '').slice(0, REQUEST_ID_LENGTH);
    if (requestId === '') return verify(request);
    const key = `${requestId}\n${String(body.otp ?? '').slice(0, CODE_LENGTH)}`;
    const known = calls.get(key);
    if (known && (!known.done || clock.elapsed() - known.at < VERIFY_REUSE_MS)) {
      log('auth-verify-deduped', { inFlight: !known.done });
      return known.reply;
    }

    const call: Verified = { reply: verify(request), at: clock.elapsed(), done: false };
    const forget = () => {
      if (calls.get(key) === call) calls.delete(key);
    };
    calls.set(key, call);
    const [oldest] = calls.keys();
    if (calls.size > REMEMBERED && oldest !== undefined) calls.delete(oldest);
    call.reply.then((reply) => {
      call.done = true;
      call.at = clock.elapsed();
      // A failed request is forgotten, so that the next press tries again.
      if (!reply.ok) forget();
    }, forget);
    return call.reply;
  };
}
