// The closed list of local entity tables and what every repository of an account database offers. Table names come from
// this list alone; no SQL is ever built from other text.

import type {
  BillRecord,
  CashRecord,
  CategoryRecord,
  ChargeRecord,
  CustomerRecord,
  DiscountRecord,
  JsonOf,
  LedgerRecord,
  ModifierRecord,
  PaymentTypeRecord,
  ProductRecord,
  SettingRecord,
  ShiftRecord,
  TaxRecord,
} from './records.ts';

export const Entity = Object.freeze({
  Customer: 'customer',
  Product: 'product',
  Category: 'category',
  Tax: 'tax',
  Discount: 'discount',
  Modifier: 'modifier',
  OtherCharge: 'other_charge',
  Shift: 'shift',
  SalesOrder: 'sales_order',
  CashTxn: 'cash_txn',
  LedgerEntry: 'ledger_entry',
  PaymentType: 'payment_type',
  Setting: 'setting',
});
export type Entity = (typeof Entity)[keyof typeof Entity];

/** The type of the records in each entity's table. */
export interface RecordOf {
  readonly [Entity.Customer]: CustomerRecord;
  readonly [Entity.Product]: ProductRecord;
  readonly [Entity.Category]: CategoryRecord;
  readonly [Entity.Tax]: TaxRecord;
  readonly [Entity.Discount]: DiscountRecord;
  readonly [Entity.Modifier]: ModifierRecord;
  readonly [Entity.OtherCharge]: ChargeRecord;
  readonly [Entity.Shift]: ShiftRecord;
  readonly [Entity.SalesOrder]: BillRecord;
  readonly [Entity.CashTxn]: CashRecord;
  readonly [Entity.LedgerEntry]: LedgerRecord;
  readonly [Entity.PaymentType]: PaymentTypeRecord;
  readonly [Entity.Setting]: SettingRecord;
}

const ENTITY_NAMES: ReadonlySet<string> = new Set(Object.values(Entity));

export function entityTable(entity: Entity): string {
  if (!ENTITY_NAMES.has(entity)) throw new TypeError(`Unknown entity: ${String(entity)}`);
  return `entity_${entity}`;
}

/** A bill never shows a guessed invoice number: the number comes only from the server. */
export const InvoiceState = Object.freeze({
  PendingUpload: 'pending_upload',
  AwaitingPayment: 'awaiting_payment',
  Issued: 'issued',
});
export type InvoiceState = (typeof InvoiceState)[keyof typeof InvoiceState];

export interface EntityRow {
  readonly uuid: string;
  readonly serverId: number | null;
  readonly businessId: number | null;
  /** The server's updated date of the row, as its UTC text. */
  readonly updatedUtc: string | null;
  readonly deleted: 0 | 1;
  /** 1 = written on this computer and not yet confirmed by the server. */
  readonly localOnly: 0 | 1;
  /** The record in the server's own JSON shape. */
  readonly json: string;
}

/** A row of one entity's table: its json is known to hold that entity's record. */
export type RowOf<E extends Entity> = EntityRow & { readonly json: JsonOf<RecordOf[E]> };

export interface ServerEntityRow {
  readonly uuid: string;
  readonly serverId: number | null;
  readonly businessId: number | null;
  readonly updatedUtc?: string | null;
  readonly deleted?: boolean | 0 | 1;
  readonly json: object | string;
}

export interface EntityRepo {
  /** False when the uuid is protected (it has an open outbox row): nothing is then written. */
  upsertFromServer(entity: Entity, row: ServerEntityRow, options?: { readonly protectedUuids?: ReadonlySet<string> }): boolean;
  putLocal<E extends Entity>(
    entity: E,
    uuid: string,
    json: RecordOf[E] | string,
    options?: { readonly businessId?: number | null },
  ): void;
  getByUuid<E extends Entity>(entity: E, uuid: string): RowOf<E> | undefined;
  getByServerId<E extends Entity>(entity: E, serverId: number): RowOf<E> | undefined;
  /** A negative id is an alias of the id map, a positive one a server id. */
  getByAnyId<E extends Entity>(entity: E, id: number): RowOf<E> | undefined;
  list<E extends Entity>(
    entity: E,
    filter?: { readonly businessId?: number | null; readonly includeDeleted?: boolean },
  ): RowOf<E>[];
  markDeleted(entity: Entity, uuid: string): void;
}

export interface IdMap {
  put(entity: Entity, uuid: string, serverId: number): void;
  serverIdOf(entity: Entity, uuid: string): number | null;
  uuidOfServerId(entity: Entity, serverId: number): string | null;
  /** The uuid's negative alias, made on first use and kept for ever. */
  aliasOf(entity: Entity, uuid: string): number;
  uuidOfAlias(entity: Entity, alias: number): string | null;
}

export interface KvEntry {
  readonly key: string;
  readonly value: string;
}

/** The page's keys stand under "ls:"; keys without that prefix belong to the data worker and never reach a page. */
export interface KvStore {
  get(key: string): string | undefined;
  set(key: string, value: string): void;
  del(key: string): void;
  entries(prefix?: string): KvEntry[];
}

export interface CachedReply {
  readonly reply: unknown;
  readonly at: number;
}

export interface CacheStore {
  put(key: string, reply: unknown, at: number): void;
  get(key: string): CachedReply | null;
}

export interface SyncStateStore {
  get(key: string): string | undefined;
  set(key: string, value: string): void;
}

/** The single-row lease that decides which data core may drain and pull. */
export interface DbLease {
  acquire(owner: string, now: number): boolean;
  heartbeat(owner: string, now: number): boolean;
  release(owner: string): void;
}

/** A lease whose last heartbeat is older than this may be taken over. */
export const LEASE_STALE_MS = 60_000;
