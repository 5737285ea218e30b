// The counter of a test shop: its handlers behind the real router, and a cloud whose answers the test decides.
//
//   const counter = counterOf(shop, { customerGet: createCustomerGet(shop.deps) });
//   await counter.ask('GET', '/v3/Customer/Get/5');            // no cloud yet: answered on this computer
//   counter.cloud = () => ({ code: '0', customer: {} });       // null: the request gets no answer

import type { ApiErrorShape } from '../../src/contracts/requests.ts';
import { ADMIN_ROLE_ID, type Session, SessionState } from '../../src/contracts/session.ts';
import { NetworkError, type TransportRequest } from '../../src/contracts/transport.ts';
import type { Handlers } from '../../src/core/routes/handlerTypes.ts';
import { createRouter } from '../../src/core/routes/router.ts';
import { isRecord, type JsonRecord } from '../../src/rules/values.ts';
import { BUSINESS, type TestShop } from './openTestShop.ts';

export interface Counter {
  /** Undefined while the shop has no internet. */
  cloud?: (request: TransportRequest) => JsonRecord | null;
  /** Requests sent to the cloud, oldest first. */
  readonly sent: readonly TransportRequest[];
  /** The envelope of the answer; a refusal by the router itself is `{ error }`. */
  ask(method: string, url: string, data?: unknown): Promise<JsonRecord & { readonly error?: ApiErrorShape }>;
}

const OWNER: Session = {
  userId: 5,
  businessId: BUSINESS,
  orgKey: 'org',
  channelDeviceId: 'till',
  permissions: [],
  roleId: ADMIN_ROLE_ID,
  state: SessionState.Active,
};

export function counterOf(shop: TestShop, handlers: Handlers, user: Partial<Session> = {}): Counter {
  const sent: TransportRequest[] = [];
  const router = createRouter({
    handlers,
    clock: shop.time.clock,
    session: { ...OWNER, ...user },
    isOnline: () => counter.cloud !== undefined,
    transport: {
      async send(request) {
        sent.push(request);
        const raw = counter.cloud?.(request) ?? null;
        const isAnswered = raw !== null;
        return {
          ok: isAnswered && String(raw.code) === '0',
          httpStatus: isAnswered ? 200 : null,
          code: isAnswered ? Number(raw.code) : null,
          message: '',
          details: null,
          raw,
          retryAfterMs: null,
          serverDateMs: null,
          networkError: isAnswered ? null : NetworkError.Timeout,
        };
      },
    },
  });
  const counter: Counter = {
    sent,
    async ask(method, url, data) {
      const reply = await router.handle({ method, url, data });
      if (!reply.ok) return { error: reply.error };
      return isRecord(reply.data) ? reply.data : {};
    },
  };
  return counter;
}
