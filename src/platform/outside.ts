// Hands an address or a file to the program that the user has chosen for it. Only what the caller's rules have passed comes
// here, and it goes on as one argument, never as part of a command.
//
// Takes: the Windows calls where there are some.

import { spawn } from 'node:child_process';
import { resolve } from 'node:path';
import type { NativeCalls } from './native/calls.ts';
import type { Outside } from './types.ts';

export interface OutsideDeps {
  readonly native: Pick<NativeCalls, 'open'> | null;
}

const TAKEN_MS = 3000; // some openers stay until the opened program ends; one that fails does so sooner

const FAILURES: Readonly<Record<number, string>> = {
  2: 'It does not exist.',
  3: 'There is no program for it.',
  4: 'The program for it did not start.',
};

export function createOutside({ native }: OutsideDeps): Outside {
  const open = async (target: string) => (native ? native.open(target) : openOnLinux(target));
  return Object.freeze<Outside>({
    openAddress: async (url) => open(new URL(url).href),
    openFile: (path) =>
      open(resolve(path)).then(
        () => '',
        (error: Error) => error.message,
      ),
  });
}

function openOnLinux(target: string): Promise<void> {
  return new Promise((taken, fail) => {
    // In a group of its own, so that the opened program lives on when ours ends.
    const opener = spawn('xdg-open', [target], { stdio: 'ignore', detached: true });
    const timer = setTimeout(taken, TAKEN_MS);
    opener.on('error', () => fail(new Error('This computer has no xdg-open.')));
    opener.on('exit', (code) => {
      clearTimeout(timer);
      if (code === 0) taken();
      else fail(new Error(FAILURES[code ?? 0] ?? `It could not be opened (xdg-open ended with ${code}).`));
    });
    opener.unref();
  });
}
