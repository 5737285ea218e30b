// The main process and the data worker talk over one message port. A call to a worker that has just died must fail and not hang,
// so every call has a time limit, and closing the client rejects all waiting calls. An error is sent as a message and a code,
// never with a stack, a file path or the payload.

import type { Timers } from '../contracts/clock.ts';
import type { Log } from '../contracts/log.ts';
import { isRecord } from '../rules/values.ts';
import { backgroundTimers } from './clock/backgroundTimers.ts';
import { noteLoss } from './quietly.ts';

/** The main process's end. Its owner closes the port and ends the thread. */
export interface RpcClient {
  /**
   * Resolves to the answer, or rejects with an error that has a `code`. A time-out doesn't stop the worker: a bill that it is
   * storing will be stored.
   */
  call(type: string, payload?: unknown, options?: { readonly timeoutMs?: number }): Promise<unknown>;
  close(): void;
  /** Calls without an answer yet. */
  readonly pending: number;
}

export interface RpcClientOptions {
  readonly timeoutMs?: number;
  readonly onEvent?: (type: string, payload: unknown) => void;
  readonly timers?: Timers;
}

/** The worker's end. */
export interface RpcServer {
  emit(type: string, payload?: unknown): void;
  close(): void;
}

export type RpcHandler = (payload: unknown) => unknown;
export type RpcHandlers = Readonly<Record<string, RpcHandler>>;

/** A port of Node's worker threads. */
export interface ThreadPort {
  postMessage(message: unknown): void;
  on(event: 'message', listener: (message: unknown) => void): unknown;
  off(event: 'message', listener: (message: unknown) => void): unknown;
}

/** A port of the web platform: a message comes inside an event, and only after the port was started. */
export interface WebPort {
  postMessage(message: unknown): void;
  addEventListener(event: 'message', listener: (event: { readonly data: unknown }) => void): void;
  removeEventListener(event: 'message', listener: (event: { readonly data: unknown }) => void): void;
  start?(): void;
}

export type RpcPort = ThreadPort | WebPort;

export const RpcType = Object.freeze({
  Request: 'request',
  SyncNow: 'syncNow',
  Info: 'info',
  KvLoad: 'kvLoad',
  KvWrite: 'kvWrite',
  UnsentCount: 'unsentCount',
  WhenIdle: 'whenIdle',
  Shutdown: 'shutdown',
  Activity: 'activity',
  BackupBeforeExit: 'backupBeforeExit',
  ImageGet: 'imageGet',
  UpdateCheck: 'updateCheck',
  UpdateGet: 'updateGet',
  UpdateWhatsNew: 'updateWhatsNew',
  UpdateSeen: 'updateSeen',
});
export type RpcType = (typeof RpcType)[keyof typeof RpcType];

export const RpcEvent = Object.freeze({
  Sync: 'sync',
  SessionLost: 'sessionLost',
  Log: 'log',
  UpdateStatus: 'updateStatus',
  Disk: 'disk',
  Pull: 'pull',
  CatalogChanged: 'catalogChanged',
  Notice: 'notice',
  Connectivity: 'connectivity',
});
export type RpcEvent = (typeof RpcEvent)[keyof typeof RpcEvent];

export const RpcErrorCode = Object.freeze({
  Closed: 'WORKER_CLOSED',
  Timeout: 'WORKER_TIMEOUT',
  UnknownCall: 'UNKNOWN_CALL',
  Failed: 'WORKER_ERROR',
});

/** A first full pull may take 120 s, and a call must outlast it. */
export const DEFAULT_CALL_TIMEOUT_MS = 150_000;

const FAILED_TEXT = 'Worker error';

export class WorkerCallError extends Error {
  override readonly name = 'WorkerCallError';
  readonly code: string;
  constructor(message: string, code: string) {
    super(message);
    this.code = code;
  }
}

const portClosed = () => new WorkerCallError('Worker port closed', RpcErrorCode.Closed);

/** Returns a function that stops the listening. */
function listen(port: RpcPort, receive: (message: unknown) => void): () => void {
  if ('on' in port) {
    port.on('message', receive);
    return () => void port.off('message', receive);
  }
  const unwrap = (event: { readonly data: unknown }) => receive(event.data);
  port.addEventListener('message', unwrap);
  port.start?.();
  return () => port.removeEventListener('message', unwrap);
}

/** A field of a thrown value as text; empty when it is missing. */
function textFieldOf(value: unknown, field: 'message' | 'code'): string {
  const found = typeof value === 'object' && value !== null ? Reflect.get(value, field) : undefined;
  return found == null ? '' : String(found);
}

interface Waiting {
  settle(reply: Readonly<Record<string, unknown>>): void;
  fail(error: Error): void;
}

export function createRpcClient(port: RpcPort, options: RpcClientOptions = {}): RpcClient {
  const { timeoutMs: usualTimeoutMs = DEFAULT_CALL_TIMEOUT_MS, onEvent, timers = backgroundTimers } = options;
  const waiting = new Map<number, Waiting>();
  let lastId = 0;
  let closed = false;

  function receive(message: unknown): void {
    if (!isRecord(message)) return;
    if (message.kind === 'event') {
      try {
        onEvent?.(String(message.type), message.payload);
      } catch (error) {
        noteLoss(error); // a failing listener must not keep later replies from their callers
      }
    } else if (message.kind === 'reply') {
      waiting.get(Number(message.id))?.settle(message); // unknown when the call was already answered or timed out
    }
  }

  const stopListening = listen(port, receive);

  function call(type: string, payload?: unknown, { timeoutMs = usualTimeoutMs }: { readonly timeoutMs?: number } = {}) {
    if (closed) return Promise.reject(portClosed());
    lastId += 1;
    const id = lastId;
    return new Promise<unknown>((resolve, reject) => {
      const forget = () => {
        waiting.delete(id);
        timers.clearTimeout(timer);
      };
      const fail = (error: Error) => {
        forget();
        reject(error);
      };
      const timer = timers.setTimeout(
        () => fail(new WorkerCallError(`Worker call timed out: ${type}`, RpcErrorCode.Timeout)),
        timeoutMs,
      );
      waiting.set(id, {
        fail,
        settle({ ok, result, error }) {
          if (ok !== true) {
            return fail(
              new WorkerCallError(
                textFieldOf(error, 'message') || FAILED_TEXT,
                textFieldOf(error, 'code') || RpcErrorCode.Failed,
              ),
            );
          }
          forget();
          resolve(result);
        },
      });
      try {
        port.postMessage({ kind: 'call', id, type, payload });
      } catch (error) {
        fail(new WorkerCallError(textFieldOf(error, 'message') || FAILED_TEXT, RpcErrorCode.Failed));
      }
    });
  }

  return Object.freeze({
    call,
    close() {
      if (closed) return;
      closed = true;
      stopListening();
      for (const { fail } of [...waiting.values()]) fail(portClosed());
    },
    get pending() {
      return waiting.size;
    },
  } satisfies RpcClient);
}

export function serveRpc(port: RpcPort, handlers: RpcHandlers, { log }: { readonly log?: Log } = {}): RpcServer {
  async function answer(id: unknown, type: string, payload: unknown): Promise<void> {
    const refuse = (message: string, code: string) =>
      port.postMessage({ kind: 'reply', id, ok: false, error: { message, code } });
    // An inherited name such as "toString" is no call.
    const handler = Object.hasOwn(handlers, type) ? handlers[type] : undefined;
    if (typeof handler !== 'function') return refuse(`Unknown call: ${type}`, RpcErrorCode.UnknownCall);
    try {
      port.postMessage({ kind: 'reply', id, ok: true, result: await handler(payload) });
    } catch (error) {
      const code = textFieldOf(error, 'code');
      note(type, code || null);
      refuse(textFieldOf(error, 'message') || FAILED_TEXT, code || RpcErrorCode.Failed);
    }
  }

  function note(type: string, code: string | null): void {
    try {
      log?.('rpc-error', { type, code });
    } catch {
      // the caller gets its answer all the same
    }
  }

  const stopListening = listen(port, (message) => {
    if (isRecord(message) && message.kind === 'call') answer(message.id, String(message.type), message.payload);
  });

  return Object.freeze({
    emit: (type: string, payload?: unknown) => port.postMessage({ kind: 'event', type, payload }),
    close: stopListening,
  } satisfies RpcServer);
}
