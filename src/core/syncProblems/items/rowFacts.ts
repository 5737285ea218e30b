// Reads what the list shows of an upload row: the number of the bill, the name of the customer, the amount. The stored payloads
// have several shapes, with different names for the same field.

import { EntityType, Op, type OutboxRow } from '../../../contracts/outbox.ts';
import type { StorageDriver } from '../../../contracts/storageDriver.ts';
import { isRecord, type JsonRecord, parseRecord, text } from '../../../rules/values.ts';

export interface RowFacts {
  readonly label: string;
  readonly receiptNumber: string | null;
  readonly amount: number | null;
}

const TYPE_LABEL: Readonly<Record<EntityType, string>> = Object.freeze({
  [EntityType.Order]: 'Bill',
  [EntityType.Refund]: 'Refund',
  [EntityType.Customer]: 'Customer',
  [EntityType.Shift]: 'Shift',
  [EntityType.Cash]: 'Cash entry',
  [EntityType.Ledger]: 'Ledger entry',
  [EntityType.OnlineOrderUsed]: 'Online order',
});

const PARTS = ['salesOrder', 'order', 'customer', 'ledger', 'request'];
const AMOUNTS = ['netPrice', 'totalAmount', 'grandTotal', 'amount', 'localNetPrice'];
const NAMES = ['customerName', 'name', 'firstName', 'displayName'];
const CHANGE_MARK: Partial<Record<Op, string>> = { [Op.Update]: ' (change)', [Op.Delete]: ' (delete)' };

function amountOf(value: unknown): number | null {
  if (typeof value !== 'number' && text(value) === null) return null;
  const amount = Number(value);
  return Number.isFinite(amount) ? amount : null;
}

const wordsOf = (value: unknown) => text(typeof value === 'number' ? String(value) : value);

/** Returns the first value found, part by part. */
function firstOf<T>(parts: readonly JsonRecord[], fields: readonly string[], readField: (value: unknown) => T | null): T | null {
  const values = parts.flatMap((part) => fields.map((field) => readField(part[field])));
  return values.find((value) => value !== null) ?? null;
}

/** The customer's name, also from the fields of older records. */
export const customerNameOf = (customer: JsonRecord): string | null => firstOf([customer], NAMES, text);

function labelOf({ entityType, op }: OutboxRow, receiptNumber: string | null, name: string | null): string {
  if (entityType === EntityType.Shift && op === Op.Close) return 'Shift close';
  const word = TYPE_LABEL[entityType] ?? entityType;
  const which = receiptNumber ?? (entityType === EntityType.Customer ? name : null);
  return `${word}${which === null ? '' : ` ${which}`}${CHANGE_MARK[op] ?? ''}`;
}

export function createRowFacts(driver: Pick<StorageDriver, 'get'>): (row: OutboxRow) => RowFacts {
  const storedReceiptNumber = (uuid: string) =>
    driver.get<{ receiptNumber: string | null }>('SELECT receiptNumber FROM entity_sales_order WHERE uuid = ?', [uuid])
      ?.receiptNumber;
  const storedName = (uuid: string) =>
    customerNameOf(parseRecord(driver.get<{ json: string }>('SELECT json FROM entity_customer WHERE uuid = ?', [uuid])?.json));

  return (row) => {
    const payload = parseRecord(row.payloadJson);
    const parts = [payload, ...PARTS.map((name) => payload[name]).filter(isRecord)];
    const isBill = row.entityType === EntityType.Order || row.entityType === EntityType.Refund;
    const receiptNumber =
      (isBill ? text(storedReceiptNumber(row.entityUuid)) : null) ?? firstOf(parts, ['receiptNumber'], wordsOf);
    const name = row.entityType === EntityType.Customer ? (storedName(row.entityUuid) ?? firstOf(parts, NAMES, text)) : null;
    return { label: labelOf(row, receiptNumber, name), receiptNumber, amount: firstOf(parts, AMOUNTS, amountOf) };
  };
}
