// A till for the sandbox's own tests: plain HTTP calls with the headers that a real one sends, and bills as its cart
// would write them.

import { randomUUID } from 'node:crypto';
import type { JsonRecord } from '../src/rules/values.ts';
import { recordOf } from '../src/rules/values.ts';
import { billBodyOf, type Sale } from './demo/billBody.ts';
import { demoShop } from './demo/demoShop.ts';
import { GROCERY_ID, PEOPLE } from './demo/people.ts';
import { fixedUuid } from './demo/shelf.ts';
import type { Sandbox } from './startSandbox.ts';
import { createCloud, fillCloud } from './state/cloud.ts';
import { textOf } from './values.ts';

export interface Answer {
  readonly http: number;
  readonly headers: Headers;
  readonly body: JsonRecord;
}

export interface TestTill {
  send(method: string, path: string, body?: unknown, limitMs?: number): Promise<Answer>;
  signIn(email?: string): Promise<JsonRecord>;
  /** Uses a token from elsewhere for all further calls. */
  use(newToken: string): void;
  /** Repeats an upload like a till, until the answer shows that the record is on the server. */
  deliver(method: string, path: string, body: JsonRecord): Promise<Answer>;
}

const TRIES = 20;

export function createTestTill(sandbox: Sandbox, device: string): TestTill {
  const { username, password } = sandbox.pair ?? { username: 'any', password: 'any' };
  let token = '';
  const send: TestTill['send'] = async (method, path, body, limitMs = 10_000) => {
    const response = await fetch(sandbox.origin + path, {
      method,
      signal: AbortSignal.timeout(limitMs),
      headers: {
        'Content-Type': 'application/json',
        Authorization: `Basic ${Buffer.from(`${username}:${password}`).toString('base64')}`,
        Connection: 'close',
        ...(token === '' ? {} : { 'zelm-pos-vq-authorization': token }),
      },
      ...(method === 'GET' ? {} : { body: JSON.stringify(body ?? {}) }),
    });
    return { http: response.status, headers: response.headers, body: recordOf(JSON.parse(await response.text())) };
  };
  return {
    send,
    async signIn(email = 'asha@banyan.example') {
      const person = PEOPLE.find((known) => known.email === email);
      const { body } = await send('POST', '/v1/account/logonE', {
        email,
        password: person?.password ?? '',
        channelDeviceId: device,
        fcmToken: '',
      });
      const detail = recordOf(body.detail);
      token = textOf(detail.token);
      return body;
    },
    use(newToken) {
      token = newToken;
    },
    async deliver(method, path, body) {
      for (let attempt = 0; attempt < TRIES; attempt += 1) {
        const answer = await send(method, path, body, 120).catch(() => null);
        const isThere =
          answer?.body.code === '0' || /uuid already exist|refund was already processed/i.test(textOf(answer?.body.message));
        if (answer && isThere) return answer;
        await new Promise((resolve) => setTimeout(resolve, 20));
      }
      throw new Error(`${method} ${path} was never answered`);
    },
  };
}

/** The uuids of the demo shop's records. */
export const demoUuid = (kind: string, key: string, businessId = GROCERY_ID) => fixedUuid(`${kind}/${businessId}/${key}`);

export type BillMaker = (lines: readonly (readonly [product: string, quantity: number])[], sale?: Partial<Sale>) => JsonRecord;

/**
 * Makes bills of a demo shop, by default the grocery. Products are given by their key; bills are paid in cash unless `sale` says
 * otherwise.
 */
export function createBillMaker(now = Date.now(), businessId = GROCERY_ID): BillMaker {
  const cloud = createCloud(() => now);
  fillCloud(cloud, demoShop(0, now));
  const business = cloud.businesses.get(businessId)!;
  let made = 0;
  return (lines, sale = {}) => {
    made += 1;
    const number = made;
    return billBodyOf(cloud, business, {
      uuid: randomUUID(),
      receiptNumber: `20261230113000${String(number).padStart(7, '0')}`,
      at: now,
      lines: lines.map(([key, quantity]) => ({
        product: cloud.tables.product.byUuid(businessId, demoUuid('product', key, businessId))!,
        quantity,
      })),
      paid: [{ paymentTypeId: 2 }],
      lineUuid: () => randomUUID(),
      ...sale,
    });
  };
}
