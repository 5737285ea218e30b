// What every local handler is given and what it may answer. The data core builds one record of collaborators for each
// open account; a handler never calls the network itself but asks the router to.

import type { Clock } from '../../contracts/clock.ts';
import type { EntityRepo, IdMap, KvStore } from '../../contracts/entities.ts';
import type { OutboxFilter, OutboxRow, OutboxStore, WriteTx } from '../../contracts/outbox.ts';
import type { ProductRecord } from '../../contracts/records.ts';
import type { DesktopRequest, RouteEntry, RouterReply } from '../../contracts/requests.ts';
import type { Session } from '../../contracts/session.ts';
import type { OpenHeads } from '../db/outbox/openHeads.ts';
import type { CustomerQuery } from '../db/records/customerQuery.ts';
import type { LedgerQuery } from '../db/records/ledgerQuery.ts';
import type { ProductQuery } from '../db/records/productQuery.ts';
import type { SalesOrderQuery } from '../db/records/salesOrderQuery.ts';
import type { ShiftQuery } from '../db/records/shiftQuery.ts';

export type { WriteTx } from '../../contracts/outbox.ts';

export interface HandlerDeps {
  readonly repo: EntityRepo;
  readonly idMap: IdMap;
  readonly outbox: OutboxStore;
  readonly writeTx: WriteTx;
  /** The shown stock of a product. */
  readonly stockOf: (product: ProductRecord, uuid: string) => number;
  /** Product uuid to stock delta, made once for a list. */
  readonly stockDeltasNow: () => ReadonlyMap<string, number>;
  /** What the bills that wait for upload do to a product's stock. */
  readonly unsentStockOf: (productUuid: string) => number;
  /** Products of the bills that the server may or may not have counted between two times of the computer's own clock. */
  readonly stockInDoubt: (fromMs: number, toMs: number) => ReadonlySet<string>;
  /** An indexed read of the open rows. */
  readonly openOutbox: { listOpen(filter?: OutboxFilter): OutboxRow[] };
  /** The same rows without their bodies: reading those of a day's bills takes longer than saving one. */
  readonly openHeads: OpenHeads;
  readonly kv: KvStore;
  readonly moneyDecimals: () => number;
  /** Epoch ms to the business day "YYYY-MM-DD"; absent while the zone is unknown. */
  readonly toBusinessDate?: (ms: number) => string;
  readonly timeZone?: string | null;
  readonly salesOrders: SalesOrderQuery;
  readonly products: ProductQuery;
  readonly customers: CustomerQuery;
  /** Indexed reads of the register. */
  readonly shifts: ShiftQuery;
  readonly ledger: LedgerQuery;
  readonly lastFullPullStartedAt: () => number | null;
  /** Ms by which the handlers' clock is ahead of the computer's own, which stamps the uploads. */
  readonly clockLeadMs: () => number;
  /** Holds the uploads while the online shift read runs; gives the release, or null. */
  readonly holdUploads: (limits: { readonly waitMs: number; readonly maxHoldMs: number }) => Promise<(() => void) | null>;
}

export interface HandlerContext {
  readonly req: DesktopRequest;
  /** The path of the request, letter case as sent. */
  readonly path: string;
  readonly params: Readonly<Record<string, string>>;
  readonly query: Readonly<Record<string, unknown>>;
  /** For the three bill routes already with this desktop's channel type. */
  readonly body: unknown;
  readonly session: Session;
  readonly clock: Clock;
  readonly entry: RouteEntry;
  readonly online: boolean;
}

/** "Call the server after all." */
export interface PassThroughAnswer {
  readonly ok: true;
  readonly passThrough: true;
  readonly data: null;
  /** "online": never from the reply cache; anything else is a cache call. */
  readonly kind?: 'cache' | 'online';
  /** Another relative API path to call instead of the request's own. */
  readonly path?: string;
  readonly merge?: (reply: RouterReply) => RouterReply | null | undefined;
  readonly fallback?: RouterReply | (() => RouterReply | null | undefined);
  /** The fallback has no answer of its own: a slow server is waited for. */
  readonly isPatient?: boolean;
  readonly offlineMessage?: string;
  readonly timeoutMs?: number;
}

export type HandlerAnswer = RouterReply | PassThroughAnswer;
export type Handler = (context: HandlerContext) => HandlerAnswer | Promise<HandlerAnswer>;
export type Handlers = Readonly<Record<string, Handler>>;

export function isPassThrough(answer: unknown): answer is PassThroughAnswer {
  return typeof answer === 'object' && answer !== null && (answer as { passThrough?: unknown }).passThrough === true;
}
