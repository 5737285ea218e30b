// The Save box of Windows. It answers 0 when the user closed it and when it could not open, and only the thread that asked can
// learn which. So it is asked for in a thread of its own, which may wait there for as long as the user thinks.

import { Worker } from 'node:worker_threads';
import type { SaveOptions } from '../types.ts';
import { systemError } from './libraries.ts';

/** The chosen path, null when the box was closed, or the number of its failure. */
export type SaveBoxAnswer = string | null | number;

export function savePath(o: SaveOptions): Promise<string | null> {
  return new Promise((resolve, reject) => {
    const thread = new Worker(new URL('./saveBoxEntry.ts', import.meta.url), { workerData: o });
    thread.on('error', reject).on('exit', () => reject(new Error('The Save box ended without an answer.')));
    thread.once('message', (answer: SaveBoxAnswer) => {
      if (typeof answer === 'number') reject(systemError('GetSaveFileNameW', answer));
      else resolve(answer);
    });
  });
}
