// One computer at the counter, used like the main process uses its data worker: all calls of the worker, over real encrypted
// files in a folder of its own, with the sandbox as the server. Nothing runs in the background by itself, so the test decides
// when something is uploaded. Everything that the worker reports is recorded, so that tests can search it.
//
//   const computer = await openComputer(cloud);
//   await computer.signIn('asha@banyan.example');
//   await computer.ask('POST', '/v3/Customer/Create', { … });
//   await computer.restart();                                   // the same files, a new worker
//   await computer.close();

import { randomBytes } from 'node:crypto';
import fs from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { PEOPLE } from '../../sandbox/demo/people.ts';
import type { Sandbox } from '../../sandbox/startSandbox.ts';
import type { Profile } from '../../src/contracts/profile.ts';
import type { RouterReply } from '../../src/contracts/requests.ts';
import { createDataCore, type DataCore } from '../../src/core/app/dataCore.ts';
import { createDatabaseOpener } from '../../src/core/app/openDatabase.ts';
import { type HttpClient, request } from '../../src/core/net/httpClient.ts';
import type { RpcHandlers } from '../../src/core/rpc.ts';
import { createSessionRuntime, type SessionRuntime } from '../../src/core/session/sessionRuntime.ts';
import { exportFileName } from '../../src/core/syncProblems/problemExport.ts';
import { createSyncProblemsService } from '../../src/core/syncProblems/service.ts';
import { type JsonRecord, parseRecord } from '../../src/rules/values.ts';
import { fastMaintenance } from '../worker/fast/fastMaintenance.ts';
import { fastTime, runTime } from './fastTime.ts';

export interface Computer {
  readonly dataDir: string;
  readonly deviceKey: Uint8Array;
  readonly runtime: SessionRuntime<DataCore>;
  /** All answers, events and log entries of the worker, in order. */
  readonly said: readonly (readonly [kind: string, ...what: unknown[]])[];
  /** A call of the main process; an error is recorded like an answer and then thrown. */
  call(name: string, payload?: unknown): Promise<unknown>;
  /** A request of a page. */
  ask(method: string, url: string, data?: unknown): Promise<RouterReply>;
  signIn(email: string, more?: JsonRecord): Promise<RouterReply>;
  events(type: string): unknown[];
  restart(): Promise<void>;
  close(): Promise<void>;
}

export interface ComputerOptions {
  /** Called before an account's file is opened; when it returns an error, that is thrown instead. */
  readonly failToOpen?: (file: string) => Error | undefined;
  /** Changes the body of a server's answer; undefined leaves it unchanged. */
  readonly misread?: (path: string, body: JsonRecord) => JsonRecord | undefined;
  /** Replaces functions in the core of each account that is opened. */
  readonly core?: Partial<DataCore>;
  /** The folder in which the computer's own folder is created. */
  readonly disk?: string;
}

export const DEVICE = 'till-1';
const VERSION = '1.2.3';

export async function openComputer(cloud: Sandbox, options: ComputerOptions = {}): Promise<Computer> {
  const time = fastTime();
  const { clock, timers } = runTime(time);
  const startMaintenance = fastMaintenance(time);
  const dataDir = fs.mkdtempSync(join(options.disk ?? tmpdir(), 'computer-'));
  const deviceKey = randomBytes(32);
  const profile: Profile = {
    name: 'dev',
    apiOrigin: cloud.origin,
    apiBasePath: '',
    pushEnabled: true,
    allowedOrigins: [cloud.origin],
    userDataDir: dataDir,
  };
  const httpRequest: HttpClient = async (call) => {
    const result = await request(call);
    if (result.networkError !== undefined || result.bodyText === undefined) return result;
    const body = parseRecord(result.bodyText);
    return { ...result, bodyText: JSON.stringify(options.misread?.(new URL(call.url).pathname, body) ?? body) };
  };
  const said: [string, ...unknown[]][] = [];
  const log = (event: string, data?: unknown) => void said.push(['log', event, data]);
  const openDatabase = createDatabaseOpener({ fs, clock, log });
  let runtime = startRuntime();
  let handlers: RpcHandlers = runtime.handlers();

  function startRuntime() {
    return createSessionRuntime({
      profile,
      dataDir,
      deviceKey,
      fs,
      randomBytes,
      clock,
      async openDriver(file, key) {
        const failure = options.failToOpen?.(file);
        if (failure) throw failure;
        return openDatabase(file, key);
      },
      createCore({ driver, onDamage }) {
        const getBasicAuth = () => cloud.pair;
        const onEvent = (type: string, payload: unknown) => void said.push(['event', type, payload]);
        const migrate = false; // `openDatabase` has already migrated the file
        const given = { driver, onDamage, profile, clock, timers, httpRequest, getBasicAuth, onEvent, migrate, fs };
        const core = createDataCore({ ...given, startMaintenance });
        return { ...core, ...options.core };
      },
      autoStart: false,
      problems: {
        docOf: ({ driver, repos: { outbox }, moneyDecimals }, businessId) =>
          createSyncProblemsService(driver, { outbox, clock, moneyDecimals }).exportDoc({ businessId }, null, {
            appVersion: VERSION,
          }),
        fileNameOf: exportFileName,
      },
      getBasicAuth: () => cloud.pair,
      httpRequest,
      version: VERSION,
      emit: (type, payload) => void said.push(['event', type, payload]),
      log,
    });
  }

  async function call(name: string, payload?: unknown): Promise<unknown> {
    try {
      const answer = await handlers[name]?.(payload);
      said.push(['answer', name, answer]);
      return answer;
    } catch (error) {
      said.push(['failure', name, String(error)]);
      throw error;
    }
  }

  async function ask(method: string, url: string, data?: unknown): Promise<RouterReply> {
    return (await call('request', { req: { method, url, ...(data !== undefined && { data }) } })) as RouterReply;
  }

  return {
    dataDir,
    deviceKey,
    said,
    get runtime() {
      return runtime;
    },
    call,
    ask,
    signIn(email, more = {}) {
      const password = PEOPLE.find((person) => person.email === email)?.password;
      return ask('POST', '/v1/account/logonE', { email, password, channelDeviceId: DEVICE, fcmToken: '', ...more });
    },
    events: (type) => said.filter(([kind, name]) => kind === 'event' && name === type).map(([, , payload]) => payload),
    async restart() {
      await call('shutdown');
      runtime = startRuntime();
      handlers = runtime.handlers();
      await runtime.start();
    },
    async close() {
      await runtime.shutdown();
      fs.rmSync(dataDir, { recursive: true, force: true });
    },
  };
}
