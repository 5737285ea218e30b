// The connection to the browser: requests out, answers and events in, each a JSON message that ends with a zero byte. A socket on
// a port would work too, but any program on the computer could connect to it; only our two processes can use a pipe.

import type { Readable, Writable } from 'node:stream';
import type { ProtocolMapping } from 'devtools-protocol/types/protocol-mapping.js';
import type { Off } from './types.ts';

type Commands = ProtocolMapping.Commands;
type Events = ProtocolMapping.Events;
export type Command = keyof Commands;
export type Answer<C extends Command> = Commands[C]['returnType'];
export type Sent<C extends Command> = Commands[C]['paramsType'];
export type EventName = keyof Events;
export type EventData<E extends EventName> = Events[E] extends [infer Data, ...unknown[]] ? Data : undefined;

/** One conversation: with the browser itself, or with one page of it. */
export interface Session {
  /** undefined: the browser itself. */
  readonly id: string | undefined;
  /** Rejects with the browser's error text, or when the page or the browser ends before the answer. */
  send<C extends Command>(command: C, ...params: Sent<C>): Promise<Answer<C>>;
  on<E extends EventName>(event: E, fn: (data: EventData<E>) => void): Off;
}

export interface Client extends Session {
  session(id: string): Session;
  /** Resolves when the browser has closed the pipe. */
  readonly closed: Promise<void>;
}

interface Waiting {
  readonly command: string;
  readonly sessionId: string | undefined;
  readonly resolve: (result: unknown) => void;
  readonly reject: (error: Error) => void;
}

interface Message {
  readonly id?: number;
  readonly method?: string;
  readonly params?: unknown;
  readonly result?: unknown;
  readonly error?: { readonly message: string };
  readonly sessionId?: string;
}

export function createPipeClient(output: Writable, input: Readable, fault: (error: unknown) => void): Client {
  const waiting = new Map<number, Waiting>();
  const listeners = new Map<string, Set<(data: never) => void>>();
  let lastId = 0;
  let open = true;
  let chunks: Buffer[] = []; // the beginning of a message whose end has not come yet

  const listenerKey = (event: string, sessionId: string | undefined) => `${sessionId ?? ''} ${event}`;

  function rejectWhere(gone: (w: Waiting) => boolean, why: string): void {
    for (const [id, w] of waiting) {
      if (!gone(w)) continue;
      waiting.delete(id);
      w.reject(new Error(`${w.command}: ${why}`));
    }
  }

  function receive(text: string): void {
    const message: Message = JSON.parse(text);
    if (message.id !== undefined) {
      const w = waiting.get(message.id);
      waiting.delete(message.id);
      if (message.error) w?.reject(new Error(`${w.command}: ${message.error.message}`));
      else w?.resolve(message.result);
      return;
    }
    if (message.method === undefined) return;
    for (const fn of [...(listeners.get(listenerKey(message.method, message.sessionId)) ?? [])]) {
      // One listener's fault must not keep the message from the others, nor end the program.
      try {
        fn(message.params as never);
      } catch (error) {
        fault(error);
      }
    }
    if (message.method === 'Target.detachedFromTarget') {
      const { sessionId } = message.params as EventData<'Target.detachedFromTarget'>;
      rejectWhere((w) => w.sessionId === sessionId, 'the page is gone');
      for (const key of listeners.keys()) if (key.startsWith(`${sessionId} `)) listeners.delete(key);
    }
  }

  // The bytes are put together before they are decoded: a chunk may end in the middle of a character.
  input.on('data', (chunk: Buffer) => {
    let start = 0;
    for (let end = chunk.indexOf(0); end !== -1; end = chunk.indexOf(0, start)) {
      chunks.push(chunk.subarray(start, end));
      const text = (chunks.length === 1 ? chunks[0]! : Buffer.concat(chunks)).toString('utf8');
      chunks = [];
      start = end + 1;
      receive(text);
    }
    if (start < chunk.length) chunks.push(chunk.subarray(start));
  });

  const closed = new Promise<void>((resolve) => {
    const end = () => {
      if (!open) return;
      open = false;
      rejectWhere(() => true, 'the browser is gone');
      resolve();
    };
    input.on('close', end).on('end', end).on('error', end);
    output.on('close', end).on('error', end);
  });

  function session(sessionId: string | undefined): Session {
    return Object.freeze<Session>({
      id: sessionId,
      send: <C extends Command>(command: C, ...params: Sent<C>) =>
        new Promise<Answer<C>>((resolve, reject) => {
          if (!open) {
            reject(new Error(`${command}: the browser is gone`));
            return;
          }
          lastId += 1;
          waiting.set(lastId, { command, sessionId, resolve: resolve as (result: unknown) => void, reject });
          output.write(`${JSON.stringify({ id: lastId, method: command, params: params[0] ?? {}, sessionId })}\0`);
        }),
      on: (event, fn) => {
        const key = listenerKey(event, sessionId);
        const set = listeners.get(key) ?? new Set();
        listeners.set(key, set.add(fn));
        return () => {
          set.delete(fn);
        };
      },
    });
  }

  return Object.freeze({ ...session(undefined), session, closed });
}
