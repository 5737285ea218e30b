// Kills one part of the running program, the page, the browser or the data worker, as a crash would; the others go on.

import { once } from 'node:events';
import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { isRecord } from '../../src/rules/values.ts';
import { THREAD_NAME } from '../../src/shell/worker/startWorker.ts';
import type { Till } from './till.ts';

/** Runs right before the part is killed. */
type Deed = () => Promise<unknown>;

export async function crashPage(till: Till, after?: Deed): Promise<void> {
  const page = till.page();
  const browser = await page.context().newCDPSession(page);
  const crashed = page.waitForEvent('crash');
  await after?.();
  browser.send('Page.crash').catch(() => {}); // a crashed page never answers
  await crashed;
  await till.again();
}

const LOGGED_MS = 1_100; // the log is written up to a second late, and would still name the previous browser

export async function killBrowser(till: Till, after?: Deed): Promise<void> {
  await sleep(LOGGED_MS);
  const pids = [...(await till.log()).matchAll(/"ev":"browser.started".*"pid":(\d+)/g)].map(([, pid]) => Number(pid));
  await rm(join(till.dataDir, 'session/DevToolsActivePort'), { force: true });
  await after?.();
  process.kill(pids.at(-1)!, 'SIGKILL');
  await till.again();
}

/** The program must run with `--inspect`. */
export async function killWorker(till: Till): Promise<void> {
  const address = [...(await till.log()).matchAll(/ws:\/\/\S+/g)].at(-1)?.[0];
  const inspector = new WebSocket(address ?? '');
  await once(inspector, 'open');
  const died = new Promise<void>((resolve) => {
    inspector.addEventListener('message', ({ data }) => {
      const { method, params } = JSON.parse(String(data));
      if (!isRecord(params)) return;
      if (method === 'NodeWorker.detachedFromWorker') return resolve();
      if (method !== 'NodeWorker.attachedToWorker' || !JSON.stringify(params).includes(THREAD_NAME)) return;
      const message = JSON.stringify({ id: 1, method: 'Runtime.evaluate', params: { expression: 'process.exit(1)' } });
      send('NodeWorker.sendMessageToWorker', { sessionId: params.sessionId, message });
    });
  });
  let calls = 0;
  const send = (method: string, params: object) => {
    calls += 1;
    inspector.send(JSON.stringify({ id: calls, method, params }));
  };
  send('NodeWorker.enable', { waitForDebuggerOnStart: false });
  await died;
  inspector.close();
}
