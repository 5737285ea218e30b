// Measures a thread's memory after a garbage collection, which only works inside that thread.

import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import type { MessagePort } from 'node:worker_threads';

export function answerMemory(port: MessagePort): void {
  port.on('message', () => {
    setFlagsFromString('--expose-gc');
    runInNewContext('gc')();
    const { heapUsed, external } = process.memoryUsage();
    port.postMessage({ heapUsed, external });
  });
  port.unref();
}
