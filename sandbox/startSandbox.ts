// Starts the sandbox: in tests on any free port, for the demo shop on a fixed one, because the port is part of the name under
// which a till stores the account.

import { type KeyObject, randomBytes } from 'node:crypto';
import { allCalls } from './calls/allCalls.ts';
import { withAuditTrail } from './calls/auditTrail.ts';
import { createControl } from './control/control.ts';
import { demoShop } from './demo/demoShop.ts';
import { NO_PAST, type Past, pastUntil } from './demo/past.ts';
import type { Pair } from './http/answer.ts';
import { createApiListener } from './http/apiListener.ts';
import { openDoor } from './http/door.ts';
import { createFaults } from './http/faults.ts';
import { createReleases } from './http/releases.ts';
import { createRequestLog } from './http/requestLog.ts';
import { createCloud, fillCloud } from './state/cloud.ts';
import { createSaveFile } from './state/saveFile.ts';

export interface SandboxOptions {
  /** 0 = any free port, and another free one for the control endpoint; otherwise that one uses the next port. */
  readonly port?: number;
  /** 0 = a shop without history. */
  readonly seed?: number;
  readonly now?: () => number;
  /** The one file that keeps the state over a restart; without it nothing is kept. */
  readonly save?: string;
  /** The access pair that every call must send. Null accepts any; when missing, a random pair is made. */
  readonly pair?: Pair | null;
  /** An Ed25519 key that signs the releases of the update folder; when missing, one is made. */
  readonly signingKey?: KeyObject;
  /** Put before every path, such as "/prefix". */
  readonly basePath?: string;
  readonly log?: (line: string) => void;
  /** Answers while the demo shop's past bills are still being written; calls that read them wait. */
  readonly answersEarly?: boolean;
}

export interface Sandbox {
  /** The server address for the till, without the base path. */
  readonly origin: string;
  readonly control: string;
  readonly pair: Pair | null;
  /** The raw public key in base64, which a till in development accepts as its test key for updates. */
  readonly updateKey: string;
  /** One call of the control endpoint. */
  steer(method: string, path: string, body?: unknown): Promise<unknown>;
  stop(): Promise<void>;
}

export async function startSandbox(options: SandboxOptions = {}): Promise<Sandbox> {
  const { port = 0, seed = 1, now = Date.now, save, basePath = '', log = () => {} } = options;
  const pair =
    options.pair === undefined
      ? { username: randomBytes(9).toString('base64url'), password: randomBytes(18).toString('base64url') }
      : options.pair;

  const cloud = createCloud(now);
  let past: Past = NO_PAST;
  const whole = () => past.finish();
  const openDemo = (wanted: number) => {
    fillCloud(cloud, demoShop(wanted, cloud.clock.now()));
    past = pastUntil(cloud, cloud.clock.now());
    if (!options.answersEarly) past.finish();
  };
  const saveFile = createSaveFile(save, cloud, whole, log);
  const saved = saveFile.load();
  if (saved) fillCloud(cloud, saved);
  else openDemo(seed);

  const faults = createFaults();
  const requests = createRequestLog();
  const onWrite = () => saveFile.changed();
  const releases = createReleases(options.signingKey);
  const endpoints = withAuditTrail(cloud, allCalls(cloud, releases, log));
  const api = await openDoor(
    port,
    createApiListener({ cloud, endpoints, releases, pair, log, faults, requests, basePath, onWrite, whole }),
  );
  const controlListener = createControl({
    cloud,
    endpoints,
    releases,
    faults,
    requests,
    api,
    pair,
    reset: openDemo,
    onWrite,
    whole,
  });
  const control = await openDoor(port === 0 ? 0 : port + 1, controlListener).catch(async (error: unknown) => {
    await api.end();
    throw error;
  });
  // Writes a few days at a time, so that calls are answered in between.
  let writing = setImmediate(function writeOn() {
    if (past.writeOn()) writing = setImmediate(writeOn);
  });
  const controlOrigin = `http://localhost:${control.port}`;

  return Object.freeze({
    origin: `http://localhost:${api.port}`,
    control: controlOrigin,
    pair,
    updateKey: releases.publicKey,
    async steer(method: string, path: string, body?: unknown) {
      const response = await fetch(controlOrigin + path, {
        method,
        headers: { 'Content-Type': 'application/json' },
        ...(method === 'GET' ? {} : { body: JSON.stringify(body ?? {}) }),
      });
      const answer: unknown = await response.json();
      if (!response.ok) throw new Error(`${method} ${path}: ${JSON.stringify(answer)}`);
      return answer;
    },
    async stop() {
      clearImmediate(writing);
      await Promise.all([api.end(), control.end()]);
      saveFile.close();
    },
  });
}
