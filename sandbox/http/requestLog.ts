// The last calls, for tests and for people who want to see what the till has sent. Secrets are shortened, because logs get copied
// to places where no password may appear.

import { isRecord, type JsonRecord } from '../../src/rules/values.ts';

export interface LoggedCall {
  readonly time: string;
  readonly method: string;
  readonly path: string;
  readonly body: unknown;
  /** Null while there is no answer: on its way, lost or never given. */
  answer: { readonly http: number; readonly body: unknown } | null;
}

export interface RequestLog {
  note(call: Pick<LoggedCall, 'time' | 'method' | 'path'> & { readonly body: JsonRecord | null }): LoggedCall;
  answered(call: LoggedCall, http: number, body: unknown): void;
  list(): readonly LoggedCall[];
  clear(): void;
}

const MAX_CALLS = 1000;
const MAX_ANSWER_ENTRIES = 50; // a full pull of a big shop, kept for a thousand calls, would fill the memory
const SECRET = /password|token|otp/i;

function shortened(value: unknown, name = ''): unknown {
  if (typeof value === 'string' && SECRET.test(name) && value !== '') return `${value.slice(0, 2)}…`;
  if (Array.isArray(value)) return value.slice(0, MAX_ANSWER_ENTRIES).map((entry) => shortened(entry));
  if (!isRecord(value)) return value;
  return Object.fromEntries(Object.entries(value).map(([key, member]) => [key, shortened(member, key)]));
}

export function createRequestLog(): RequestLog {
  let calls: LoggedCall[] = [];
  return Object.freeze({
    note(call) {
      const logged: LoggedCall = { ...call, body: shortened(call.body), answer: null };
      calls = [...calls.slice(1 - MAX_CALLS), logged];
      return logged;
    },
    answered(call, http, body) {
      call.answer = { http, body: shortened(body) };
    },
    list: () => calls,
    clear() {
      calls = [];
    },
  } satisfies RequestLog);
}
