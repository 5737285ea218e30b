// Starts one data worker and waits for its first answer. The worker answers only when the last account is open again, so that the
// shop's data can be read from then on.

import { once } from 'node:events';
import { MessageChannel, type Worker } from 'node:worker_threads';
import type { WorkerInitMessage } from '../../core/app/serveWorker.ts';
import { createRpcClient, type RpcClient } from '../../core/rpc.ts';
import { isRecord } from '../../rules/values.ts';
import type { KeyProvider } from './keyProvider.ts';
import type { WorkerHandle } from './supervisor.ts';

export interface DataWorker extends WorkerHandle {
  readonly worker: Worker;
  readonly rpc: RpcClient;
}

export interface WorkerStartDeps {
  readonly makeThread: () => Worker;
  readonly keys: Pick<KeyProvider, 'load'>;
  readonly init: Pick<WorkerInitMessage, 'profile' | 'dataDir' | 'version'>;
  readonly onEvent: (type: string, payload: unknown) => void;
}

export const THREAD_NAME = 'zelmar-data';

/** Makes the first thread in advance, so that it reads its modules while the browser starts; later ones are made when needed. */
export function warmThreads(makeThread: () => Worker): () => Worker {
  let warm: Worker | null = makeThread();
  const forget = () => {
    warm = null; // the next thread will tell why it can't run
  };
  warm.once('error', forget).once('exit', forget);
  return () => {
    const thread = warm ?? makeThread();
    warm = null;
    return thread;
  };
}

export function createWorkerStart({ makeThread, keys, init, onEvent }: WorkerStartDeps): () => Promise<DataWorker> {
  /** The key as text for the worker's first message; the provider keeps the key itself. */
  async function deviceKeyText(): Promise<string> {
    const found = await keys.load();
    if (found.state !== 'ready') throw new Error('Local data key could not be read');
    const text = Buffer.from(found.key).toString('hex');
    found.key.fill(0);
    return text;
  }

  return async () => {
    const deviceKeyHex = await deviceKeyText();
    const worker = makeThread();
    const { port1, port2 } = new MessageChannel();
    const ready = firstAnswer(worker);
    worker.postMessage({ ...init, type: 'init', port: port2, deviceKeyHex } satisfies WorkerInitMessage, [port2]);
    const rpc = createRpcClient(port1, { onEvent });
    try {
      await ready;
      return { worker, rpc };
    } catch (error) {
      rpc.close();
      port1.close();
      await worker.terminate().catch(() => {}); // it may have ended by itself
      throw error;
    }
  };
}

async function firstAnswer(worker: Worker): Promise<void> {
  const settled = new AbortController();
  const { signal } = settled;
  const stopped = once(worker, 'exit', { signal }).then(([code]) => {
    throw new Error(`worker stopped (${code})`);
  });
  try {
    const [answer]: unknown[] = await Promise.race([once(worker, 'message', { signal }), stopped]);
    if (isRecord(answer) && answer.type === 'ready') return;
    const message = isRecord(answer) ? answer.message : null;
    throw new Error(typeof message === 'string' && message !== '' ? message : 'worker failed');
  } finally {
    settled.abort();
  }
}
