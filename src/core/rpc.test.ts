import { MessageChannel } from 'node:worker_threads';
import { afterEach, describe, expect, it } from 'vitest';
import { createManualTime } from '../../test/support/manualTime.ts';
import {
  createRpcClient,
  DEFAULT_CALL_TIMEOUT_MS,
  type RpcClientOptions,
  type RpcHandlers,
  serveRpc,
  type WebPort,
} from './rpc.ts';

const ends: (() => void)[] = [];
afterEach(() => {
  for (const end of ends.splice(0)) end();
});

function connect(handlers: RpcHandlers, options: RpcClientOptions = {}) {
  const { port1, port2 } = new MessageChannel();
  const logged: unknown[] = [];
  const server = serveRpc(port2, handlers, { log: (event, data) => logged.push([event, data]) });
  const client = createRpcClient(port1, options);
  ends.push(() => port1.close());
  return { client, server, logged, mainPort: port1, workerPort: port2 };
}

const later = <T>(value: T, ms: number) => new Promise<T>((resolve) => setTimeout(() => resolve(value), ms));
const failing = (fault: unknown) => () => {
  throw fault;
};

it('each call gets its own answer, whichever finishes first', async () => {
  const { client } = connect({ bill: () => later({ saved: 1 }, 30), info: (about) => ({ about }) });
  const answers = [client.call('bill'), client.call('info', 'till')];
  expect(client.pending).toBe(2);
  expect(await Promise.all(answers)).toEqual([{ saved: 1 }, { about: 'till' }]);
  expect(client.pending).toBe(0);
});

describe('a call that fails', () => {
  const coded = Object.assign(new Error('disk full'), { code: 'ENOSPC', stack: '/home/shop/file.ts' });
  it.each<[string, RpcHandlers, object]>([
    ['without a handler', {}, { message: 'Unknown call: ask', code: 'UNKNOWN_CALL' }],
    ['with a code', { ask: failing(coded) }, { message: 'disk full', code: 'ENOSPC' }],
    ['without a code', { ask: failing(new Error('odd')) }, { message: 'odd', code: 'WORKER_ERROR' }],
    ['without words', { ask: failing(null) }, { message: 'Worker error', code: 'WORKER_ERROR' }],
    ['with an answer that can not travel', { ask: () => () => {} }, { code: '25' }],
  ])('is reported to its caller: %s', async (_case, handlers, expected) => {
    const { client } = connect(handlers);
    const error = await client.call('ask', { secret: 'of the bill' }).catch((thrown: unknown) => thrown);
    expect(error).toMatchObject(expected);
    expect(String((error as Error).stack)).not.toContain('/home/shop');
  });

  it('is logged by its type and code alone, and an inherited name such as toString is an unknown call', async () => {
    const { client, logged } = connect({ ask: failing(coded) });
    await expect(client.call('ask', 'secret')).rejects.toThrow('disk full');
    for (const name of ['toString', 'constructor']) {
      await expect(client.call(name)).rejects.toMatchObject({ code: 'UNKNOWN_CALL' });
    }
    expect(logged).toEqual([['rpc-error', { type: 'ask', code: 'ENOSPC' }]]);
  });
});

it('a call fails after its time limit, and its late answer is ignored', async () => {
  const time = createManualTime();
  const answers: ((value: string) => void)[] = [];
  const handlers = { slow: () => new Promise((resolve) => answers.push(resolve)), quick: () => 'here' };
  const { client } = connect(handlers, { timers: time.timers });
  const usual = client.call('slow');
  const short = client.call('slow', null, { timeoutMs: 2_000 });
  const shortEnd = expect(short).rejects.toMatchObject({ code: 'WORKER_TIMEOUT', message: 'Worker call timed out: slow' });
  await time.advance(2_000);
  await shortEnd;
  expect(client.pending).toBe(1);
  await time.advance(DEFAULT_CALL_TIMEOUT_MS - 2_001);
  for (const answer of answers) answer('late');
  expect(await usual).toBe('late');
  expect(await client.call('quick')).toBe('here');
  expect(time.waiting).toBe(0);
});

it('closing the client fails the waiting calls, and later calls are not sent', async () => {
  const received: unknown[] = [];
  const { client, workerPort } = connect({ bill: () => new Promise(() => {}) });
  workerPort.on('message', (message) => received.push(message));
  const waiting = expect(client.call('bill')).rejects.toMatchObject({ code: 'WORKER_CLOSED', message: 'Worker port closed' });
  client.close();
  await waiting;
  await expect(client.call('bill')).rejects.toMatchObject({ code: 'WORKER_CLOSED' });
  await later(null, 10);
  expect(received).toHaveLength(1);
  expect(client.pending).toBe(0);
});

it('events arrive in order, also after a listener has failed, and foreign messages are ignored', async () => {
  const events: unknown[] = [];
  const onEvent = (type: string, payload: unknown) => {
    events.push([type, payload]);
    if (type === 'log') throw new Error('disk');
  };
  const { client, server, workerPort, mainPort } = connect({ info: () => 1 }, { onEvent });
  server.emit('log', { event: 'x' });
  for (const odd of [null, 'text', [], { kind: 'reply', id: 99, ok: true }, { kind: 'other' }]) {
    workerPort.postMessage(odd);
    mainPort.postMessage(odd);
  }
  server.emit('sync', { unsent: 2 });
  expect(await client.call('info')).toBe(1);
  expect(events).toEqual([
    ['log', { event: 'x' }],
    ['sync', { unsent: 2 }],
  ]);
});

it('a port that wraps its messages in events works too', async () => {
  const { port1, port2 } = new MessageChannel();
  ends.push(() => port1.close());
  const webPort = (port: typeof port1): WebPort => ({
    postMessage: (message) => port.postMessage(message),
    addEventListener: (event, listener) => port.addEventListener(event, (message) => listener(message as MessageEvent)),
    removeEventListener: () => port.close(),
    start: () => port.start(),
  });
  serveRpc(webPort(port2), { ask: (value) => value });
  expect(await createRpcClient(webPort(port1)).call('ask', 7)).toBe(7);
});
