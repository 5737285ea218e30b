// Measures how long the packaged program takes until its page is shown in a window, and how long a start from its sources takes,
// as with `npm start`. Both start in turns on this system, with the checkout's packages in place of those for Windows.

import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { cpSync, existsSync, mkdtempSync, readFileSync, rmSync, symlinkSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { LOG_FILE_NAME } from '../../../src/core/log/rotatingLog.ts';
import { openScreen } from '../../screen.ts';

const ROUNDS = 7; // the first ones fill caches; the medians count

/** Returns both medians in ms. `clone` must have been packaged. */
export async function startTimes(clone: string): Promise<{ readonly packaged: number; readonly fromSources: number }> {
  const folder = mkdtempSync(join(tmpdir(), 'start-'));
  const app = join(folder, 'app');
  cpSync(join(clone, 'build/package/program/app'), app, { recursive: true });
  rmSync(join(app, 'node_modules'), { recursive: true });
  symlinkSync(join(clone, 'node_modules'), join(app, 'node_modules'));
  const screen = await openScreen();
  const env = { ...process.env, DISPLAY: screen.display, ZELMAR_OWNER_BASIC_TEXT_OK: '1' };
  const times: { packaged: number[]; fromSources: number[] } = { packaged: [], fromSources: [] };
  try {
    for (let round = 0; round < ROUNDS; round += 1) {
      const data = join(folder, `data${round}`);
      times.packaged.push(await startOnce(join(app, 'src/shell/main.js'), { ...env, ZELMAR_USER_DATA_DIR: `${data}p` }));
      const compiled = { NODE_COMPILE_CACHE: join(clone, 'build/compiled'), ZELMAR_RENDERER_DIR: join(app, 'build/pages') };
      times.fromSources.push(
        await startOnce(join(clone, 'src/shell/main.ts'), { ...env, ...compiled, ZELMAR_USER_DATA_DIR: `${data}s` }),
      );
    }
  } finally {
    await screen.close();
    rmSync(folder, { recursive: true, force: true });
  }
  return { packaged: median(times.packaged), fromSources: median(times.fromSources) };
}

async function startOnce(main: string, env: NodeJS.ProcessEnv): Promise<number> {
  const log = join(env.ZELMAR_USER_DATA_DIR ?? '', 'logs', LOG_FILE_NAME);
  const till = spawn(process.execPath, [main], { env, stdio: 'ignore' });
  const ended = once(till, 'exit');
  let started: string | undefined;
  while (started === undefined && till.exitCode === null) {
    await sleep(100);
    started = existsSync(log) ? /"till-open","startedMs":(\d+)/.exec(readFileSync(log, 'utf8'))?.[1] : undefined;
  }
  till.kill();
  await ended;
  if (started === undefined) throw new Error(`${main} did not open its window.`);
  return Number(started);
}

const median = (values: readonly number[]) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)] ?? 0;
