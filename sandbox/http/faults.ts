// Faults that tests order. Each one waits for matching calls and then breaks them in its own way: whatever happens, every bill of
// the till must end up on the server exactly once.

import { isRecord, type JsonRecord, numberOf, recordOf } from '../../src/rules/values.ts';
import { textOf } from '../values.ts';

export type Deed =
  /** The port is closed and open connections are cut. */
  | { readonly kind: 'offline'; readonly ms: number }
  /** The connection is cut before anything is done. */
  | { readonly kind: 'reset' }
  | { readonly kind: 'slow'; readonly ms: number; readonly when: 'before' | 'after' }
  /** The call is read, never carried out and never answered. */
  | { readonly kind: 'hang' }
  /** The call is carried out, but its answer never arrives. */
  | { readonly kind: 'lostAnswer'; readonly how: 'reset' | 'hang' }
  /** An answer of the server, or of a proxy in front of it. */
  | { readonly kind: 'status'; readonly http: number; readonly body: 'envelope' | 'html' | 'empty'; readonly retryAfter: number }
  | { readonly kind: 'code'; readonly code: number; readonly http: number; readonly members: JsonRecord }
  /** The call is carried out, but only half of the answer arrives. */
  | { readonly kind: 'cutBody'; readonly how: 'length' | 'json' }
  /** The server calculates another amount for a refund than the till. */
  | { readonly kind: 'refundDiff'; readonly amount: number }
  /** Collections of a pull are empty or missing. */
  | { readonly kind: 'emptyPull'; readonly collections: readonly string[]; readonly absent: boolean };

export interface Match {
  readonly method?: string;
  /** Upper and lower case are the same; an asterisk at the end matches any rest. */
  readonly path?: string;
  readonly entity?: string;
  readonly uuid?: string;
}

export interface Fault {
  readonly id: number;
  readonly match: Match;
  /** Number of matching calls that pass first. */
  skip: number;
  /** Number of calls that the fault still affects; 0 = all, until it is removed. */
  times: number;
  readonly deed: Deed;
}

export interface Target {
  readonly method: string;
  readonly path: string;
  readonly entity: string;
  readonly uuid: string;
}

export interface Faults {
  list(): readonly Fault[];
  /** Returns the new fault, or null when its description is not valid. */
  add(description: JsonRecord): Fault | null;
  remove(id: number): boolean;
  clear(): void;
  /** What must happen to this call; the first matching fault counts. */
  meet(target: Target): Deed | null;
}

const oneOf = <T extends string>(value: unknown, choices: readonly [T, ...T[]]): T =>
  choices.find((choice) => choice === value) ?? choices[0];

function deedOf(wish: JsonRecord): Deed | null {
  switch (wish.kind) {
    case 'offline':
      return { kind: 'offline', ms: numberOf(wish.ms) };
    case 'reset':
    case 'hang':
      return { kind: wish.kind };
    case 'slow':
      return { kind: 'slow', ms: numberOf(wish.ms), when: oneOf(wish.when, ['before', 'after']) };
    case 'lostAnswer':
      return { kind: 'lostAnswer', how: oneOf(wish.how, ['reset', 'hang']) };
    case 'status': {
      const http = numberOf(wish.http) || 503;
      return {
        kind: 'status',
        http,
        body: oneOf(wish.body, ['envelope', 'html', 'empty']),
        retryAfter: numberOf(wish.retryAfter),
      };
    }
    case 'code':
    case 'refuse': {
      const { kind, code, http, ...members } = wish;
      const told = code === 0 ? 0 : numberOf(code) || -1; // 0: an answer that the tester has made up
      return { kind: 'code', code: told, http: numberOf(http), members: { message: '', ...members } };
    }
    case 'cutBody':
      return { kind: 'cutBody', how: oneOf(wish.how, ['length', 'json']) };
    case 'refundDiff':
      return { kind: 'refundDiff', amount: numberOf(wish.amount) };
    case 'emptyPull': {
      const collections = Array.isArray(wish.collections) ? wish.collections.map(textOf) : [];
      return { kind: 'emptyPull', collections, absent: wish.absent === true };
    }
    default:
      return null;
  }
}

function fits(match: Match, target: Target): boolean {
  const same = (wanted: string | undefined, given: string) =>
    wanted === undefined || wanted.toLowerCase() === given.toLowerCase();
  const path = match.path ?? '*';
  const fitsPath = path.endsWith('*')
    ? target.path.toLowerCase().startsWith(path.slice(0, -1).toLowerCase())
    : same(path, target.path);
  return fitsPath && same(match.method, target.method) && same(match.entity, target.entity) && same(match.uuid, target.uuid);
}

export function createFaults(): Faults {
  let faults: Fault[] = [];
  let lastId = 0;
  const optional = (value: unknown) => textOf(value) || undefined;

  return Object.freeze({
    list: () => faults,
    add(description: JsonRecord) {
      if (!isRecord(description.do)) return null;
      const deed = deedOf(description.do);
      if (!deed) return null;
      const match = recordOf(description.match);
      lastId += 1;
      const fault: Fault = {
        id: lastId,
        match: {
          method: optional(match.method),
          path: optional(match.path),
          entity: optional(match.entity),
          uuid: optional(match.uuid),
        },
        skip: numberOf(description.skip),
        // A record stays refused until the fault is removed.
        times: numberOf(description.times ?? (description.do.kind === 'refuse' ? 0 : 1)),
        deed,
      };
      faults = [...faults, fault];
      return fault;
    },
    remove(id: number) {
      const before = faults.length;
      faults = faults.filter((fault) => fault.id !== id);
      return faults.length < before;
    },
    clear() {
      faults = [];
    },
    meet(target: Target) {
      const fault = faults.find(({ match, deed }) => deed.kind !== 'offline' && fits(match, target));
      if (!fault) return null;
      if (fault.skip > 0) {
        fault.skip -= 1;
        return null;
      }
      if (fault.times === 1) faults = faults.filter((other) => other !== fault);
      else if (fault.times > 1) fault.times -= 1;
      return fault.deed;
    },
  });
}
