// A till without its window: the real data worker in a thread of its own, with its encrypted files and its maintenance thread, called as
// the main process calls it, and replaced by the real supervisor when it dies. Its clock runs twenty times as fast, the sandbox cloud's
// too.
//
//   const till = await openWorkerTill();
//   await till.signIn();
//   await till.ask('POST', '/v3/Sales/Order/Create', till.bill([['milk', 2]]));
//   await till.uploaded();
//   await till.kill();               // the next call waits for the new worker
//   const again = await openWorkerTill(till); // a second copy of the program: the same files, cloud and time
//   await till.close();              // ends the thread and the cloud, and removes the files

import { randomBytes, randomInt } from 'node:crypto';
import { once } from 'node:events';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as sleepFor } from 'node:timers/promises';
import { MessageChannel, type MessagePort, Worker } from 'node:worker_threads';
import { PEOPLE } from '../../sandbox/demo/people.ts';
import { type Sandbox, type SandboxOptions, startSandbox } from '../../sandbox/startSandbox.ts';
import { type BillMaker, createBillMaker } from '../../sandbox/testTill.ts';
import type { Clock } from '../../src/contracts/clock.ts';
import type { Profile } from '../../src/contracts/profile.ts';
import type { DesktopRequest, RouterReply } from '../../src/contracts/requests.ts';
import type { SyncStatusEvent } from '../../src/contracts/syncStatus.ts';
import type { WorkerAnswer, WorkerInitMessage } from '../../src/core/app/serveWorker.ts';
import { createRpcClient, type RpcClient, RpcEvent, RpcType } from '../../src/core/rpc.ts';
import { type JsonRecord, utcStamp } from '../../src/rules/values.ts';
import { createWorkerSupervisor, type WorkerHandle, type WorkerSupervisor } from '../../src/shell/worker/supervisor.ts';
import { type FastTime, fastTime, type RunningTime, runTime } from '../support/fastTime.ts';

export interface WorkerTillOptions {
  /** A cloud that several tills share; closing this till leaves it running. By default the till starts one of its own. */
  readonly cloud?: Sandbox;
  readonly sandbox?: SandboxOptions;
  readonly time?: FastTime;
  /** The files of another till, which removes them when it is closed; pass that till's `time` too. */
  readonly home?: TillHome;
  readonly profile?: Partial<Profile>;
  readonly device?: string;
  /** The program's version, "1.2.3" by default. */
  readonly version?: string;
}

export interface TillHome {
  readonly dir: string;
  readonly deviceKeyHex: string;
}

export interface TillEvent {
  readonly type: string;
  readonly payload: unknown;
}

export interface WorkerMemory {
  readonly heapUsed: number;
  readonly external: number;
}

interface TillWorker extends WorkerHandle {
  readonly worker: Worker;
  readonly rpc: RpcClient;
  readonly memoryPort: MessagePort;
}

export interface WorkerTill {
  readonly cloud: Sandbox;
  readonly home: TillHome;
  /** To be passed to a second till, so that both have the same time. */
  readonly time: FastTime;
  readonly clock: Clock;
  readonly supervisor: WorkerSupervisor<TillWorker>;
  /** All events of the worker and all log lines of the supervisor, in order. */
  readonly events: readonly TillEvent[];
  payloadsOf(type: string): unknown[];
  /** The last sync status; the worker sends one when uploads start and when they end. */
  status(): SyncStatusEvent | undefined;

  /** Calls the worker as the main process does: during a restart, the call waits for the new worker. */
  call(type: string, payload?: unknown, limits?: { readonly timeoutMs?: number }): Promise<unknown>;
  /** A request as a page makes it. */
  request(req: DesktopRequest, confirmed?: boolean): Promise<RouterReply>;
  ask(method: string, url: string, data?: unknown, confirmed?: boolean): Promise<RouterReply>;
  signIn(email?: string, more?: JsonRecord): Promise<RouterReply>;
  /** A bill of the demo grocery, made now: products by their key, paid in cash unless told otherwise. */
  readonly bill: BillMaker;

  /** Repeats `test` until it holds; the limit is in real time. */
  until(test: () => unknown, limitMs?: number): Promise<void>;
  /** Waits until nothing is left to upload; a sync problem counts as left. */
  uploaded(limitMs?: number): Promise<void>;
  /** The record as the cloud has it; null when it has none. */
  onCloud(kind: string, uuid: string): Promise<JsonRecord | null>;
  /** What the worker holds after a garbage collection. */
  memory(): Promise<WorkerMemory>;

  /** Ends the thread in the middle of whatever it does; settles once it is dead. */
  kill(): Promise<void>;
  /** Ends the till as the main process does; its files stay. */
  quit(): Promise<void>;
  close(): Promise<void>;
}

const DEVICE = 'till-1';
const RESTART_WAIT_MS = 30_000;
const SHUTDOWN_LIMIT_MS = 2_000; // an upload may hang for half a minute
const LOOK_EVERY_MS = 10;

export async function openWorkerTill(options: WorkerTillOptions = {}): Promise<WorkerTill> {
  const { time = fastTime(), device = DEVICE, version = '1.2.3' } = options;
  const running: RunningTime = runTime(time);
  const cloud = options.cloud ?? (await startSandbox({ seed: 0, now: running.clock.now, ...options.sandbox }));
  const home = options.home ?? {
    dir: await mkdtemp(join(tmpdir(), 'worker-till-')),
    deviceKeyHex: randomBytes(32).toString('hex'),
  };
  const events: TillEvent[] = [];
  const profile: Profile & { readonly imageOrigins: readonly string[] } = {
    name: 'dev',
    apiOrigin: cloud.origin,
    apiBasePath: '',
    pushEnabled: true,
    allowedOrigins: [cloud.origin],
    userDataDir: home.dir,
    imageOrigins: [],
    updateUrl: `${cloud.origin}/updates`,
    appId: 'com.zelmar.pos.dev',
    ...options.profile,
  };
  const makeBill = createBillMaker(running.clock.now());
  const tillNumber = String(randomInt(1_000)).padStart(3, '0');
  let billsMade = 0;

  const bill: BillMaker = (lines, sale) => {
    const at = running.clock.now();
    billsMade += 1;
    const receiptNumber = utcStamp(at).replace(/\D/g, '') + tillNumber + String(billsMade).padStart(4, '0');
    return makeBill(lines, { at, receiptNumber, ...sale });
  };

  async function startWorker(): Promise<TillWorker> {
    const memory = new MessageChannel();
    const worker = new Worker(new URL('./fast/workerEntry.ts', import.meta.url), {
      name: 'zelmar-data',
      workerData: { time, memoryPort: memory.port2 },
      transferList: [memory.port2],
      env: {
        ...process.env,
        ZELMAR_API_BASIC_USER: cloud.pair?.username,
        ZELMAR_API_BASIC_PASS: cloud.pair?.password,
        ZELMAR_UPDATE_TEST_KEY: cloud.updateKey,
      },
    });
    const { port1, port2 } = new MessageChannel();
    const rpc = createRpcClient(port1, { onEvent: (type, payload) => events.push({ type, payload }) });
    const answered = Promise.race([
      once(worker, 'message').then(([answer]: WorkerAnswer[]) => answer),
      once(worker, 'exit').then(([code]) => ({ type: 'init-failed', message: `worker stopped (${code})` }) as const),
    ]);
    worker.postMessage(
      {
        type: 'init',
        port: port2,
        profile,
        dataDir: join(home.dir, 'data'),
        deviceKeyHex: home.deviceKeyHex,
        version,
      } satisfies WorkerInitMessage,
      [port2],
    );
    const answer = await answered;
    if (answer?.type === 'ready') return { worker, rpc, memoryPort: memory.port1 };
    rpc.close();
    await worker.terminate();
    throw new Error(answer?.message ?? 'no answer');
  }

  const supervisor = createWorkerSupervisor<TillWorker>({
    start: startWorker,
    timers: running.timers,
    elapsed: running.clock.elapsed,
    log: (event, data) => events.push({ type: event, payload: data }),
  });
  await supervisor.boot();

  async function until(test: () => unknown, limitMs = 45_000): Promise<void> {
    const end = Date.now() + limitMs;
    while (!(await test())) {
      if (Date.now() > end) throw new Error(`not within ${limitMs} ms: ${test}`);
      await sleepFor(LOOK_EVERY_MS);
    }
  }

  async function call(type: string, payload?: unknown, limits?: { readonly timeoutMs?: number }): Promise<unknown> {
    await until(() => supervisor.current ?? !supervisor.restarting, RESTART_WAIT_MS);
    if (!supervisor.current) throw Object.assign(new Error('Sync is restarting'), { code: 'WORKER_CLOSED' });
    return supervisor.current.rpc.call(type, payload, limits);
  }

  const request = async (req: DesktopRequest, confirmed = false) =>
    (await call(RpcType.Request, { req, confirmed })) as RouterReply;
  const ask = (method: string, url: string, data?: unknown, confirmed?: boolean) =>
    request({ method, url, ...(data !== undefined && { data }) }, confirmed);

  const payloadsOf = (type: string) => events.flatMap((event) => (event.type === type ? [event.payload] : []));

  return {
    cloud,
    home,
    time,
    clock: running.clock,
    supervisor,
    events,
    payloadsOf,
    status: () => payloadsOf(RpcEvent.Sync).at(-1) as SyncStatusEvent | undefined,
    call,
    request,
    ask,
    signIn(email = 'asha@banyan.example', more = {}) {
      const password = PEOPLE.find((person) => person.email === email)?.password;
      return ask('POST', '/v1/account/logonE', { email, password, channelDeviceId: device, fcmToken: '', ...more });
    },
    bill,
    until,
    uploaded: (limitMs) => until(async () => (await call(RpcType.UnsentCount)) === 0, limitMs),
    onCloud: (kind, uuid) =>
      cloud.steer('GET', `/state?kind=${kind}&uuid=${uuid}`).catch(() => null) as Promise<JsonRecord | null>,
    async memory() {
      const port = supervisor.current?.memoryPort;
      if (!port) throw new Error('no worker runs');
      const answer = once(port, 'message');
      port.postMessage('now');
      return (await answer)[0];
    },
    async kill() {
      await supervisor.current?.worker.terminate();
    },
    async quit() {
      supervisor.stop();
      const { current } = supervisor;
      await current?.rpc.call(RpcType.WhenIdle, null, { timeoutMs: 10_000 });
      await current?.rpc.call(RpcType.Shutdown, null, { timeoutMs: 10_000 });
      current?.memoryPort.close();
      await current?.worker.terminate();
    },
    async close() {
      supervisor.stop();
      const { current } = supervisor;
      // Ending the maintenance thread while it loads the database library would crash the whole process.
      await current?.rpc.call(RpcType.Shutdown, null, { timeoutMs: SHUTDOWN_LIMIT_MS }).catch(() => {});
      current?.memoryPort.close();
      await current?.worker.terminate();
      if (!options.cloud) await cloud.stop();
      if (!options.home) await rm(home.dir, { recursive: true, force: true });
    },
  };
}
