// Tells where each collection of the cloud's master data is stored on this computer. Rows that have an identity go one by one
// into the entity tables, with their whole JSON, since screens read them as the server's lists would return them. Small lists
// without an identity are stored whole. Everything else in a reply is ignored.

import { Entity } from '../../../contracts/entities.ts';
import { isRecord, type JsonRecord, text } from '../../../rules/values.ts';
import { oldSettingKeyOf, settingKeyOf } from '../../db/records/settings.ts';

export interface EntitySpec {
  /** The collection's name in a full snapshot and among the changes. */
  readonly name: string;
  readonly entity: Entity;
  /** The uuid under which a row is stored here; null for a row that can't be told from others. */
  readonly keyOf: (row: JsonRecord, businessId: number | null) => string | null;
  /** The key under which older versions stored such a row, when it was another one. */
  readonly oldKeyOf?: (row: JsonRecord) => string | null;
  readonly serverIdOf: (row: JsonRecord) => number | null;
}

export interface CollectionDelta {
  readonly upsert: readonly unknown[];
  /** Server ids, not checked yet. */
  readonly delete: readonly unknown[];
}

/** A finite number, also from numeric text. */
export function readNumber(value: unknown): number | null {
  const number = typeof value === 'string' && value.trim() !== '' ? Number(value) : value;
  return typeof number === 'number' && Number.isFinite(number) ? number : null;
}

/** A whole number above 0, also from numeric text. */
export function posInt(value: unknown): number | null {
  const number = readNumber(value);
  return number !== null && Number.isSafeInteger(number) && number > 0 ? number : null;
}

// The first member that is present decides, even when its value is unusable.
const byUuid = (row: JsonRecord) => text(row.uuid);
const serverIdOf = (row: JsonRecord) => posInt(row.serverId ?? row.id);
const paymentTypeId = (row: JsonRecord) => posInt(row.paymentTypeId ?? row.serverId ?? row.id);

// Payment types and settings have no uuid on the server, so their key is made of the id or name: the next pull then finds the
// same row. The business is part of the key, since Cash has the same id in every business, and a setting the same name.
const ifKnown = <T>(value: T | null, keyOf: (value: T) => string) => (value === null ? null : keyOf(value));
const settingName = (row: JsonRecord) => text(row.name ?? row.settingKey);

const PAYMENT_TYPE = Object.freeze<EntitySpec>({
  name: 'paymentType',
  entity: Entity.PaymentType,
  keyOf: (row, businessId) => text(row.uuid) ?? ifKnown(paymentTypeId(row), (id) => `payment_type:${businessId ?? 0}:${id}`),
  oldKeyOf: (row) => ifKnown(paymentTypeId(row), (id) => `payment_type:${id}`),
  serverIdOf: paymentTypeId,
});

const SETTING = Object.freeze<EntitySpec>({
  name: 'setting',
  entity: Entity.Setting,
  keyOf: (row, businessId) => ifKnown(settingName(row), (name) => settingKeyOf(businessId, name)),
  oldKeyOf: (row) => ifKnown(settingName(row), oldSettingKeyOf),
  serverIdOf: () => null,
});

const specOf = (name: string, entity: Entity): EntitySpec => Object.freeze({ name, entity, keyOf: byUuid, serverIdOf });

/** In the order in which they are written and reported. The server sends changes of all but the last two. */
export const ENTITY_SPECS: readonly EntitySpec[] = Object.freeze([
  specOf('category', Entity.Category),
  specOf('taxes', Entity.Tax),
  specOf('discount', Entity.Discount),
  specOf('modifier', Entity.Modifier),
  specOf('otherChargesOnBill', Entity.OtherCharge),
  PAYMENT_TYPE,
  specOf('product', Entity.Product),
  specOf('customer', Entity.Customer),
  specOf('customerLedger', Entity.LedgerEntry),
  specOf('expenses', Entity.CashTxn),
  SETTING,
]);

/** Stored whole for each business, under `snapshotKey`; only a full snapshot contains them. */
export const SNAPSHOT_COLLECTIONS: readonly string[] = Object.freeze([
  'diningOption',
  'employee',
  'employeeNamesOnly',
  'unit',
  'expensesCategory',
  'expensesPaymentType',
  'customerLedgerPaymentType',
  'business',
  'businessDetail',
  'businessList',
  'user',
]);

const listOf = (value: unknown): readonly unknown[] => (Array.isArray(value) ? value : []);

/** A plain list counts as upserts only. */
export function deltaOf(collection: unknown): CollectionDelta | null {
  if (Array.isArray(collection)) return { upsert: collection, delete: [] };
  return isRecord(collection) ? { upsert: listOf(collection.upsert), delete: listOf(collection.delete) } : null;
}
