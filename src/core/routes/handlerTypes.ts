// What every local handler is given and what it may answer. The data core builds one `HandlerDeps` for each open account. A
// handler never calls the network itself: it asks the router to.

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
  /** The stock of a product as screens show it: the server's figure with the bills that it doesn't hold yet. */
  readonly stockOf: (product: ProductRecord, uuid: string) => number;
  /** By product uuid, what has to be added to the server's stock; read once for a whole list. */
  readonly stockDeltasNow: () => ReadonlyMap<string, number>;
  /** The change of a product's stock by the bills that wait for upload. */
  readonly unsentStockOf: (productUuid: string) => number;
  /**
   * Products whose stock, read from the server between these two times, may or may not include a bill of this till. Both times
   * are the computer's own.
   */
  readonly stockInDoubt: (fromMs: number, toMs: number) => ReadonlySet<string>;
  /** Reads the open outbox rows through an index. */
  readonly openOutbox: { listOpen(filter?: OutboxFilter): OutboxRow[] };
  /** The same rows without their payloads: reading those of a day's bills takes longer than saving a bill. */
  readonly openHeads: OpenHeads;
  readonly kv: KvStore;
  readonly moneyDecimals: () => number;
  /** Epoch ms to the business day "YYYY-MM-DD"; absent while the zone is unknown. */
  readonly toBusinessDate?: (ms: number) => string;
  readonly timeZone?: string | null;
  readonly salesOrders: SalesOrderQuery;
  readonly products: ProductQuery;
  readonly customers: CustomerQuery;
  /** Reads the shifts through an index. */
  readonly shifts: ShiftQuery;
  readonly ledger: LedgerQuery;
  readonly lastFullPullStartedAt: () => number | null;
  /** Ms by which the handlers' clock is ahead of the computer's own, which stamps the uploads. */
  readonly clockLeadMs: () => number;
  /** Pauses the uploads for a read from the server. Returns the function that ends the pause, or null when it came too late. */
  readonly holdUploads: (limits: { readonly waitMs: number; readonly maxHoldMs: number }) => Promise<(() => void) | null>;
}

export interface HandlerContext {
  readonly req: DesktopRequest;
  /** The path of the request, letter case as sent. */
  readonly path: string;
  readonly params: Readonly<Record<string, string>>;
  readonly query: Readonly<Record<string, unknown>>;
  /** On the three bill routes, this desktop's channel type is already set. */
  readonly body: unknown;
  readonly session: Session;
  readonly clock: Clock;
  readonly entry: RouteEntry;
  readonly online: boolean;
}

/** A handler returns this to let the server answer after all. */
export interface PassThroughAnswer {
  readonly ok: true;
  readonly passThrough: true;
  readonly data: null;
  /** "online": never answered from the reply cache; otherwise a stored reply may stand in. */
  readonly kind?: 'cache' | 'online';
  /** Another relative API path to call instead of the request's own. */
  readonly path?: string;
  readonly merge?: (reply: RouterReply) => RouterReply | null | undefined;
  readonly fallback?: RouterReply | (() => RouterReply | null | undefined);
  /** The fallback is no real answer, so a slow server is waited for. */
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
