// A virtual screen with a window manager, which focus, minimising and the close button need. It ends with the process that opened
// it, however that process ends.

import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { createInterface } from 'node:readline';
import { setTimeout as sleep } from 'node:timers/promises';
import { run } from './programs.ts';

export interface Screen {
  /** The value for the environment variable DISPLAY. */
  readonly display: string;
  close(): Promise<void>;
}

const SIZE = '1366x768x24'; // the smallest common till
const MANAGER_MS = 5_000;

// The shell waits on its standard input, which the system closes when this process is gone. It ignores Ctrl+C, because the screen
// must not end before the windows on it.
const KEEPER = `trap '' INT
Xvfb -displayfd 3 -screen 0 ${SIZE} -nolisten tcp 2>/dev/null & screen=$!
read -r display
DISPLAY="$display" openbox --sm-disable >/dev/null 2>&1 &
read -r end
kill $screen; wait $screen`;

export async function openScreen(): Promise<Screen> {
  const keeper = spawn('sh', ['-c', KEEPER], { stdio: ['pipe', 'ignore', 'ignore', 'pipe'] });
  const [number] = await once(createInterface({ input: keeper.stdio[3] as NodeJS.ReadableStream }), 'line');
  const display = `:${number}`;
  keeper.stdin!.write(`${display}\n`);
  const env = { ...process.env, DISPLAY: display };
  for (const until = performance.now() + MANAGER_MS; performance.now() < until; await sleep(20)) {
    if ((await run('wmctrl', ['-m'], { env })).code === 0) break;
  }
  return Object.freeze<Screen>({
    display,
    close: async () => {
      const ended = once(keeper, 'exit');
      keeper.stdin!.end();
      await ended;
    },
  });
}
