// Where each collection of the cloud's master data lives on this computer. Collections whose rows have an identity go row by
// row into the entity tables, json and all, since the screens read them as the server's lists would answer. Small lists without
// one are kept whole. Everything else in a reply is left alone.

import { Entity } from '../../../contracts/entities.ts';
import { isRecord, type JsonRecord, text } from '../../../rules/values.ts';

export interface EntitySpec {
  /** The collection's name in a full snapshot and among the changes. */
  readonly name: string;
  readonly entity: Entity;
  /** The uuid under which a row is stored here; null for a row that can't be told from others. */
  readonly keyOf: (row: JsonRecord) => string | null;
  readonly serverIdOf: (row: JsonRecord) => number | null;
}

export interface CollectionDelta {
  readonly upsert: readonly unknown[];
  /** Server ids, as they came. */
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

// A member that is present decides, even when it is unusable.
const byUuid = (row: JsonRecord) => text(row.uuid);
const serverIdOf = (row: JsonRecord) => posInt(row.serverId ?? row.id);
const paymentTypeId = (row: JsonRecord) => posInt(row.paymentTypeId ?? row.serverId ?? row.id);

/** Payment types have no uuid on the server; a key made of the id finds the same row at the next pull. */
function paymentTypeKey(row: JsonRecord): string | null {
  const id = paymentTypeId(row);
  return text(row.uuid) ?? (id === null ? null : `payment_type:${id}`);
}

function settingKey(row: JsonRecord): string | null {
  const name = text(row.name ?? row.settingKey);
  return name === null ? null : `setting:${name}`;
}

const specOf = (name: string, entity: Entity, keyOf = byUuid, idOf: EntitySpec['serverIdOf'] = serverIdOf): EntitySpec =>
  Object.freeze({ name, entity, keyOf, serverIdOf: idOf });

/** In the order in which they are written and reported. The server sends changes of all but the last two. */
export const ENTITY_SPECS: readonly EntitySpec[] = Object.freeze([
  specOf('category', Entity.Category),
  specOf('taxes', Entity.Tax),
  specOf('discount', Entity.Discount),
  specOf('modifier', Entity.Modifier),
  specOf('otherChargesOnBill', Entity.OtherCharge),
  specOf('paymentType', Entity.PaymentType, paymentTypeKey, paymentTypeId),
  specOf('product', Entity.Product),
  specOf('customer', Entity.Customer),
  specOf('customerLedger', Entity.LedgerEntry),
  specOf('expenses', Entity.CashTxn),
  specOf('setting', Entity.Setting, settingKey, () => null),
]);

/** Kept whole for each business, under `snapshotKey`; a full snapshot alone brings them. */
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

/** A bare list is all upserts. */
export function deltaOf(collection: unknown): CollectionDelta | null {
  if (Array.isArray(collection)) return { upsert: collection, delete: [] };
  return isRecord(collection) ? { upsert: listOf(collection.upsert), delete: listOf(collection.delete) } : null;
}
