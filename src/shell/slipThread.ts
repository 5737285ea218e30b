// The main process's end of the thread that owns the database: questions go over, answers find their asker again.

import { Worker } from 'node:worker_threads';
import type { SlipReply, SlipRequest, SlipStoreData } from '../core/first/slipStore.ts';

export interface SlipThread {
  ask(addNote: boolean): Promise<SlipReply['slip']>;
  end(): Promise<unknown>;
}

export function startSlipThread(data: SlipStoreData, died: (error: unknown) => void): SlipThread {
  const worker = new Worker(new URL('../core/first/slipStore.ts', import.meta.url), { workerData: data });
  const waiting = new Map<number, (slip: SlipReply['slip']) => void>();
  let lastId = 0;
  worker.on('error', died);
  worker.on('message', ({ id, slip }: SlipReply) => {
    waiting.get(id)?.(slip);
    waiting.delete(id);
  });
  return Object.freeze<SlipThread>({
    ask: (addNote) => {
      lastId += 1;
      worker.postMessage({ id: lastId, addNote } satisfies SlipRequest);
      return new Promise((answer) => waiting.set(lastId, answer));
    },
    end: () => worker.terminate(),
  });
}
