// Opens an address or a file in the program that the user has chosen for it. The caller's rules have approved it before, and it
// is passed on as one argument, never as part of a command line.
//
// Takes: the Windows calls, where there are any, and the installed browser, which opens addresses that are too long for those
// calls.

import { spawn } from 'node:child_process';
import { resolve } from 'node:path';
import type { NativeCalls } from './native/calls.ts';
import type { Outside } from './types.ts';

export interface OutsideDeps {
  readonly native: Pick<NativeCalls, 'open'> | null;
  /** Path of the browser's program. */
  readonly browser: string;
}

const LONGEST_FOR_WINDOWS = 2000; // the Windows call accepts 2,081 characters; a chat link with a reminder in Tamil needs 2,500

const TAKEN_MS = 3000; // some openers only exit with the program that they opened; one that fails exits sooner

/** Error texts by the exit code of xdg-open. */
const FAILURES: Readonly<Record<number, string>> = {
  2: 'It does not exist.',
  3: 'There is no program for it.',
  4: 'The program for it did not start.',
};

export function createOutside({ native, browser }: OutsideDeps): Outside {
  const open = async (target: string) => (native ? native.open(target) : handTo('xdg-open', target, FAILURES));
  return Object.freeze<Outside>({
    async openAddress(url) {
      const { href } = new URL(url);
      return native && href.length > LONGEST_FOR_WINDOWS ? handTo(browser, href) : open(href);
    },
    openFile: (path) =>
      open(resolve(path)).then(
        () => '',
        (error: Error) => error.message,
      ),
  });
}

function handTo(program: string, target: string, failures: Readonly<Record<number, string>> = {}): Promise<void> {
  return new Promise((taken, fail) => {
    // In a group of its own, so that the opened program lives on when ours ends.
    const opener = spawn(program, [target], { stdio: 'ignore', detached: true });
    const timer = setTimeout(taken, TAKEN_MS);
    opener.on('error', () => {
      clearTimeout(timer);
      fail(new Error(`This computer has no ${program}.`));
    });
    opener.on('exit', (code) => {
      clearTimeout(timer);
      if (code === 0) taken();
      else fail(new Error(failures[code ?? 0] ?? `It could not be opened (${program} ended with ${code}).`));
    });
    opener.unref();
  });
}
