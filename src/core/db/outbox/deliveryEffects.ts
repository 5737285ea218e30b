// Writes what the server answered to an upload into the local records: its id, receipt and invoice numbers, settled payments. All
// of it is written in the transaction that marks the outbox row Done, so that a bill goes from "pending upload" to its invoice
// number in one step and no screen sees a half state.

import { Entity, entityTable, type IdMap } from '../../../contracts/entities.ts';
import { type Delivery, EntityType, Op, type OutboxRow } from '../../../contracts/outbox.ts';
import type { Fields, Settlement } from '../../../contracts/records.ts';
import type { StorageDriver } from '../../../contracts/storageDriver.ts';
import { PaymentStatus } from '../../../rules/shop/billing/billBody.ts';
import { isRecord, parse, text } from '../../../rules/values.ts';
import { noteLoss } from '../../quietly.ts';
import type { EntityRepository } from '../records/entityRepo.ts';
import { customerMovedBy } from './customerMoved.ts';

export interface DeliveryEffectsDeps {
  readonly driver: StorageDriver;
  readonly entities: EntityRepository;
  readonly idMap: IdMap;
}

export interface DeliveryEffects {
  /** `row`: as it was before the delivery; `serverId`: already checked by the outbox store. Runs in the caller's transaction. */
  apply(row: OutboxRow, delivery: Delivery, serverId: number | null): void;
}

/** The local table of each type of upload; `OnlineOrderUsed` has none. */
export const ENTITY_OF_TYPE: Readonly<Record<EntityType, Entity | null>> = Object.freeze({
  [EntityType.Customer]: Entity.Customer,
  [EntityType.Shift]: Entity.Shift,
  [EntityType.Order]: Entity.SalesOrder,
  [EntityType.Refund]: Entity.SalesOrder,
  [EntityType.Cash]: Entity.CashTxn,
  [EntityType.Ledger]: Entity.LedgerEntry,
  [EntityType.OnlineOrderUsed]: null,
});

/**
 * Payload field with the balance that the customer had here at the delivery. It serves for customers pulled by an older version,
 * which didn't store when it read the balance: while the balance is still the same, no pull has included the upload yet.
 */
export const BALANCE_AT_DELIVERY = 'desktopCustomerBalanceAtDelivery';

/** For these types the server answers the record's own id, whatever the operation. */
const ANSWERS_OWN_ID: ReadonlySet<EntityType> = new Set([EntityType.Order, EntityType.Refund, EntityType.Cash]);

export interface SettledBill {
  readonly billUuid: string;
  readonly invoiceNo: string | null;
}

export interface SettledInvoiceNos {
  readonly pairs: readonly SettledBill[];
  /** Invoice numbers that came without a bill. */
  readonly loose: readonly string[];
}

/** The first field that is present decides, even when it is blank. */
function billUuidOf(entry: Settlement & Fields<'orderUUID' | 'orderUuid' | 'uuid'>): string | null {
  return text(entry.orderUUId ?? entry.orderUUID ?? entry.orderUuid ?? entry.uuid);
}

/** Servers answer a map from bill to number, a list of bills, or a bare list of numbers. */
export function normaliseSettledInvoiceNos(value: unknown): SettledInvoiceNos {
  if (Array.isArray(value)) {
    return {
      pairs: value.filter(isRecord).flatMap((entry) => {
        const billUuid = billUuidOf(entry);
        return billUuid === null ? [] : [{ billUuid, invoiceNo: text(entry.invoiceNo) }];
      }),
      loose: value.map(text).filter((invoiceNo) => invoiceNo !== null),
    };
  }
  const entries = value instanceof Map ? [...value] : isRecord(value) ? Object.entries(value) : [];
  return {
    pairs: entries.flatMap(([key, invoiceNo]) => {
      const billUuid = text(key);
      return billUuid === null ? [] : [{ billUuid, invoiceNo: text(invoiceNo) }];
    }),
    loose: [],
  };
}

export function createDeliveryEffects({ driver, entities, idMap }: DeliveryEffectsDeps): DeliveryEffects {
  function recordEntity(row: OutboxRow, { isGone }: Delivery, serverId: number | null): void {
    const entity = ENTITY_OF_TYPE[row.entityType];
    if (entity === null) return;
    const table = entityTable(entity);
    if (isGone || (row.entityType === EntityType.Ledger && row.op === Op.Delete)) {
      driver.run(`UPDATE ${table} SET deleted = 1, localOnly = 0 WHERE uuid = ?`, [row.entityUuid]);
    } else if (serverId !== null && (row.op === Op.Create || ANSWERS_OWN_ID.has(row.entityType))) {
      idMap.put(entity, row.entityUuid, serverId);
      driver.run(`UPDATE ${table} SET serverId = ?, localOnly = 0 WHERE uuid = ?`, [serverId, row.entityUuid]);
    } else {
      driver.run(`UPDATE ${table} SET localOnly = 0 WHERE uuid = ?`, [row.entityUuid]);
    }
  }

  function noteCustomerBalanceAtDelivery(row: OutboxRow): void {
    try {
      const payload = parse(row.payloadJson);
      if (!isRecord(payload) || BALANCE_AT_DELIVERY in payload) return;
      const customerUuid = customerMovedBy(entities, row, payload);
      const customer = customerUuid === null ? null : parse(entities.getByUuid(Entity.Customer, customerUuid)?.json);
      if (!isRecord(customer)) return;
      const balance = Number(customer.totalBalance);
      driver.run('UPDATE outbox SET payloadJson = ? WHERE id = ?', [
        JSON.stringify({ ...payload, [BALANCE_AT_DELIVERY]: Number.isFinite(balance) ? balance : 0 }),
        row.id,
      ]);
    } catch (error) {
      noteLoss(error); // without this field the row is judged by its time; a failure here must not send the record again
    }
  }

  function adoptReceiptNumber(billUuid: string, receiptNumber: string): boolean {
    const holder = driver.get(
      'SELECT 1 FROM entity_sales_order WHERE receiptNumber = ? AND uuid != ? ' +
        'AND businessId IS (SELECT businessId FROM entity_sales_order WHERE uuid = ?)',
      [receiptNumber, billUuid, billUuid],
    );
    if (holder) return false;
    return entities.updateJson(Entity.SalesOrder, billUuid, (bill) => ({ ...bill, receiptNumber }));
  }

  function adoptInvoice(billUuid: string, invoiceNo: string | null, paymentStatus: number | null): boolean {
    if (invoiceNo === null && paymentStatus === null) return false;
    return entities.updateJson(Entity.SalesOrder, billUuid, (bill) => ({
      ...bill,
      ...(invoiceNo === null ? {} : { invoiceNo }),
      ...(paymentStatus === null ? {} : { paymentStatus }),
    }));
  }

  function adoptLedger(entryUuid: string, delivery: Delivery): void {
    const { pairs: answered, loose } = normaliseSettledInvoiceNos(delivery.settledInvoiceNos);
    const chosen = (delivery.autoSettlements ?? []).filter(isRecord).flatMap((settlement) => {
      const billUuid = billUuidOf(settlement);
      return billUuid === null
        ? []
        : [{ billUuid, invoiceNo: text(settlement.invoiceNo), amount: Number(settlement.amount) || 0 }];
    });
    const pairs = [...answered];
    for (const { billUuid, invoiceNo } of chosen) {
      if (invoiceNo !== null && !pairs.some((pair) => pair.billUuid === billUuid)) pairs.push({ billUuid, invoiceNo });
    }
    const lowered = delivery.settlements?.map((bill) => [billUuidOf(bill), bill.amount] as const);
    if (!lowered && chosen.length === 0 && pairs.length === 0 && loose.length === 0) return;

    entities.updateJson(Entity.LedgerEntry, entryUuid, (entry) => {
      const amounts = lowered && new Map(lowered);
      const settlements: unknown[] = (Array.isArray(entry.settlements) ? entry.settlements : []).flatMap((bill) => {
        if (!amounts || !isRecord(bill)) return [bill];
        const uuid = billUuidOf(bill);
        return amounts.has(uuid) ? [{ ...bill, amount: amounts.get(uuid) }] : [];
      });
      const indexOf = (billUuid: string) => settlements.findIndex((known) => isRecord(known) && billUuidOf(known) === billUuid);
      for (const { billUuid, invoiceNo, amount } of chosen) {
        if (indexOf(billUuid) >= 0) continue;
        settlements.push({ orderUUId: billUuid, amount, ...(invoiceNo === null ? {} : { invoiceNo }) });
      }
      for (const { billUuid, invoiceNo } of pairs) {
        const index = invoiceNo === null ? -1 : indexOf(billUuid);
        const settlement = settlements[index];
        if (isRecord(settlement)) settlements[index] = { ...settlement, invoiceNo };
      }
      const known: unknown[] = Array.isArray(entry.settledInvoiceNos) ? entry.settledInvoiceNos : [];
      return {
        ...entry,
        settlements: settlements.length > 0 || lowered ? settlements : (entry.settlements ?? null),
        ...(loose.length === 0 ? {} : { settledInvoiceNos: [...new Set([...known, ...loose])] }),
      };
    });
    // The server gives a number to each bill that the payment settles in full.
    for (const { billUuid, invoiceNo } of pairs) adoptInvoice(billUuid, invoiceNo, PaymentStatus.Paid);
  }

  return Object.freeze({
    apply(row, delivery, serverId) {
      recordEntity(row, delivery, serverId);
      noteCustomerBalanceAtDelivery(row);
      const receiptNumber = text(delivery.serverReceiptNumber);
      const isBill = row.entityType === EntityType.Order || row.entityType === EntityType.Refund;
      if (isBill && receiptNumber !== null) adoptReceiptNumber(row.entityUuid, receiptNumber);
      if (row.entityType === EntityType.Order) {
        const status = delivery.serverPaymentStatus;
        adoptInvoice(row.entityUuid, text(delivery.serverInvoiceNo), Number.isInteger(status) ? Number(status) : null);
      }
      if (row.entityType === EntityType.Ledger) adoptLedger(row.entityUuid, delivery);
    },
  } satisfies DeliveryEffects);
}
