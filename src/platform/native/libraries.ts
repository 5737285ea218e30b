// How the Windows calls are made. Windows reports a failure by a number that must be read right after the call, on the same
// thread; and a slow call must not block the till.

import type { KoffiFunc } from 'koffi';
import type { SystemError } from './calls.ts';

export type Koffi = typeof import('koffi').default;

/** Every argument and result is a number, a text, a buffer or a pointer; each caller knows which. */
export type NativeFunction = KoffiFunc<(...args: unknown[]) => unknown>;

export interface Caller {
  /** Runs on the main thread; throws when `failed` returns true for the result. */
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

/** The text that Windows wrote into a buffer, up to the first zero. */
export function textOfUtf16(utf16: Buffer): string {
  const text = utf16.toString('utf16le');
  return text.slice(0, text.indexOf('\0'));
}
