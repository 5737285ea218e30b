// Bad luck on order. Each fault waits for the calls that it matches and then does its deed: the till must come
// through all of them with every bill on the server once.

import { isRecord, type JsonRecord, numberOf, recordOf } from '../../src/rules/values.ts';
import { textOf } from '../values.ts';

export type Deed =
  /** Port closed, open sockets cut. */
  | { readonly kind: 'offline'; readonly ms: number }
  /** Cut before anything is done. */
  | { readonly kind: 'reset' }
  | { readonly kind: 'slow'; readonly ms: number; readonly when: 'before' | 'after' }
  /** Taken and never answered. */
  | { readonly kind: 'hang' }
  /** Done, but the answer never arrives. */
  | { readonly kind: 'lostAnswer'; readonly how: 'reset' | 'hang' }
  /** An answer of the server, or of a proxy in front of it. */
  | { readonly kind: 'status'; readonly http: number; readonly body: 'envelope' | 'html' | 'empty'; readonly retryAfter: number }
  | { readonly kind: 'code'; readonly code: number; readonly http: number; readonly members: JsonRecord }
  /** Done, but the answer arrives in half. */
  | { readonly kind: 'cutBody'; readonly how: 'length' | 'json' }
  /** A refund comes out different from the till's. */
  | { readonly kind: 'refundDiff'; readonly amount: number }
  /** Collections of a pull come empty, or not at all. */
  | { readonly kind: 'emptyPull'; readonly collections: readonly string[]; readonly absent: boolean };

export interface Match {
  readonly method?: string;
  /** In any letter case; an asterisk at the end stands for the rest. */
  readonly path?: string;
  readonly entity?: string;
  readonly uuid?: string;
}

export interface Fault {
  readonly id: number;
  readonly match: Match;
  /** How many matching calls still pass first. */
  skip: number;
  /** How many calls it still meets; 0 = all, until it is removed. */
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
  /** The new fault, or null when its description makes no sense. */
  add(description: JsonRecord): Fault | null;
  remove(id: number): boolean;
  clear(): void;
  /** The deed that meets this call; the first match wins. */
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
        // A refused record stays refused until someone lifts it.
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
