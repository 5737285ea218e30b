// Shared by all kinds of uploads: the row being sent with what can be asked about it, one exchange with the server, and the
// readers of bodies and replies.

import {
  ConflictKind,
  type Delivery,
  type EntityType,
  type Op,
  type OutboxRow,
  type SendTimeResolver,
  SyncClass,
} from '../../../contracts/outbox.ts';
import type { Fields } from '../../../contracts/records.ts';
import type { HttpMethod } from '../../../contracts/requests.ts';
import { NetworkError } from '../../../contracts/transport.ts';
import { NO_DATA_FOUND } from '../../../rules/routes/replies.ts';
import { isRecord, type JsonRecord, recordOf, text } from '../../../rules/values.ts';
import { errorTextOf } from '../../errorCode.ts';
import { Text } from '../rowRules.ts';
import type { Outcome } from './answers.ts';

export interface Exchange {
  readonly outcome: Outcome;
  readonly details: unknown;
  /** The whole reply. */
  readonly raw: unknown;
}

export interface RowCall {
  readonly row: OutboxRow;
  readonly resolver: SendTimeResolver;
  /** Whether a row that will bring this record's server id still waits. */
  isOpen(entityType: EntityType, uuid: string, op: Op): boolean;
  /** One request to the server and what its answer means. */
  exchange(method: HttpMethod, path: string, body?: JsonRecord): Promise<Exchange>;
  moneyDecimals(): number;
}

/** How the rows of one entity type go up. */
export interface RowUpload {
  send(call: RowCall): Promise<Outcome>;
  /** False while a server id that the row needs is still to come; without it the row is always ready. */
  isReady?(call: RowCall): boolean;
}

/** The stored body can't be sent by anybody, so trying again is of no use. */
export class UnreadablePayload extends Error {
  override readonly name = 'UnreadablePayload';
}

export function payloadOf({ payloadJson }: OutboxRow): JsonRecord {
  let payload: unknown;
  try {
    payload = JSON.parse(payloadJson);
  } catch (error) {
    throw new UnreadablePayload(errorTextOf(error));
  }
  if (!isRecord(payload)) throw new UnreadablePayload('payload is not a JSON object');
  return payload;
}

/** A server id, or null for anything that is none: 0, an alias of this computer, a text. */
export function realId(value: unknown): number | null {
  return typeof value === 'number' && Number.isFinite(value) && value > 0 ? value : null;
}

export function numberOrNull(value: unknown): number | null {
  return typeof value === 'number' && Number.isFinite(value) ? value : null;
}

export function refused(message: string): Outcome {
  return { cls: SyncClass.Permanent, kind: ConflictKind.Validation, message };
}

export function unsupported({ entityType, op }: OutboxRow): Outcome {
  return refused(`Unsupported outbox row: ${entityType}/${op}`);
}

export function unreadable(detail: string): Outcome {
  return refused(`${Text.UnreadablePayload}: ${detail}`);
}

const idOnly = (reply: JsonRecord): Delivery => ({ serverId: realId(reply.id) });

/** Sends a body. When it was delivered, `deliveryOf` reads ids and numbers from the reply's details, or from the whole reply. */
export async function upload(
  call: RowCall,
  method: HttpMethod,
  path: string,
  body: JsonRecord,
  deliveryOf: (details: JsonRecord, reply: JsonRecord) => Delivery = idOnly,
): Promise<Outcome> {
  const { outcome, details, raw } = await call.exchange(method, path, body);
  if (outcome.cls !== SyncClass.Delivered) return outcome;
  return { ...outcome, delivery: deliveryOf(recordOf(details), recordOf(raw)) };
}

/**
 * A read that an upload needs besides its own request. If it fails while the network is up, that service alone may be out of
 * order, or its answer too long for the line: then only this row waits, and not all that come after it.
 */
export async function askBeside(call: RowCall, path: string): Promise<Exchange> {
  const asked = await call.exchange('GET', path);
  const { cls, networkError } = asked.outcome;
  const isAlone = cls === SyncClass.Offline && networkError !== NetworkError.Offline;
  return isAlone ? { ...asked, outcome: { cls: SyncClass.Transient } } : asked;
}

const findsNothing = ({ cls, kind, message }: Outcome) =>
  cls === SyncClass.Permanent && (kind === ConflictKind.NotFound || message === NO_DATA_FOUND);

/**
 * Counts a refused change as delivered when another till has deleted its record meanwhile. The refusal alone doesn't prove that,
 * so the server is asked for the record too. When the server still has it or refuses to tell, the first refusal stands, for a
 * person to see; without an answer the row is tried again.
 */
export async function unlessGone(
  outcome: Outcome,
  look: () => Promise<Exchange>,
  isIn: (details: unknown) => boolean,
): Promise<Outcome> {
  if (!findsNothing(outcome)) return outcome;
  const there = await look();
  const isGone = there.outcome.cls === SyncClass.Delivered ? !isIn(there.details) : findsNothing(there.outcome);
  if (isGone) return { cls: SyncClass.Delivered, delivery: { serverId: null, isGone } };
  const isAnswered = there.outcome.cls === SyncClass.Delivered || there.outcome.cls === SyncClass.Permanent;
  return isAnswered ? outcome : there.outcome;
}

/** The body with its shift's server id, once that is known; until then the server goes by the shift's uuid. */
export function withShiftId<Body extends Fields<'shiftUUID' | 'shiftID'>>(call: RowCall, body: Body): Body {
  const shiftID = shiftIdOf(call, text(body.shiftUUID));
  return shiftID === null ? body : { ...body, shiftID };
}

export function shiftIdOf({ resolver }: RowCall, shiftUuid: string | null): number | null {
  return shiftUuid === null ? null : realId(resolver.shiftIdOf(shiftUuid));
}
