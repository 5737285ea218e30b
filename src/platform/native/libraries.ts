// How the Windows calls are made: Windows tells a failure by a number that must be asked for right after the call, on the
// same thread, and a call that takes long must not stand in the way of the till.

import type { KoffiFunc } from 'koffi';
import type { SystemError } from './calls.ts';

export type Koffi = typeof import('koffi').default;

/** Every value that goes in or out is a number, a text, a buffer or a pointer; each caller knows its own. */
export type NativeFunction = KoffiFunc<(...args: unknown[]) => unknown>;

export interface Caller {
  /** Runs on the main thread; fails when `failed` says so of the answer. */
  now(name: string, fn: NativeFunction, args: unknown[], failed?: (answer: unknown) => boolean): unknown;
  /** The same on a thread of its own. */
  later(name: string, fn: NativeFunction, args: unknown[], failed?: (answer: unknown) => boolean): Promise<unknown>;
}

const isZero = (answer: unknown) => answer === 0 || answer === null || answer === false;

export function createCaller(koffi: Koffi): Caller {
  const lastError: () => number = koffi.load('kernel32.dll').func('GetLastError', 'uint32_t', []);
  const running = new Set<unknown[]>(); // keeps the buffers of running calls from being collected

  return Object.freeze<Caller>({
    now: (name, fn, args, failed = isZero) => {
      const answer = fn(...args);
      if (failed(answer)) throw systemError(name, lastError());
      return answer;
    },
    later: (name, fn, args, failed = isZero) =>
      new Promise((resolve, reject) => {
        running.add(args);
        fn.async(...args, (fault: unknown, answer: unknown) => {
          const code = lastError();
          running.delete(args);
          if (fault) reject(fault);
          else if (failed(answer)) reject(systemError(name, code));
          else resolve(answer);
        });
      }),
  });
}

export const systemError = (name: string, code: number): SystemError =>
  Object.assign(new Error(`${name} failed with Windows error ${code}.`), { code });

/** What Windows wrote into a buffer: up to the first zero. */
export function textOfUtf16(utf16: Buffer): string {
  const text = utf16.toString('utf16le');
  return text.slice(0, text.indexOf('\0'));
}
