// What a thread still holds after its garbage is collected can only be asked inside it.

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
