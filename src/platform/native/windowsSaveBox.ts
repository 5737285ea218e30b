// The Windows Save box. Its call returns 0 both when the user closed the box and when it could not open, and only the calling
// thread can ask Windows which it was. So the box runs in a thread of its own, which may block as long as the user thinks.

import { Worker } from 'node:worker_threads';
import type { SaveOptions } from '../types.ts';
import { systemError } from './libraries.ts';

/** The chosen path, null when the user closed the box, or a Windows error number. */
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
