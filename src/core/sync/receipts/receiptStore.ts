// Stores copies of the shop's recent bills, so that a bill of another counter can be opened, printed and refunded like the till's
// own, also without the internet. A bill made here is never replaced by its copy, and one that waits for upload is skipped.

import { Entity, type EntityRow, type KvStore } from '../../../contracts/entities.ts';
import type { Log } from '../../../contracts/log.ts';
import { decodeDeps, type OutboxRow, OutboxStatus, type OutboxStore } from '../../../contracts/outbox.ts';
import type { BillRecord, CloudBill } from '../../../contracts/records.ts';
import type { StorageDriver } from '../../../contracts/storageDriver.ts';
import { matchPattern } from '../../../rules/routes/matchRoute.ts';
import { STATUS_REFUND, STATUS_SALE } from '../../../rules/shop/billing/billBody.ts';
import { shiftUuidOf } from '../../../rules/shop/shifts/shiftFigures.ts';
import { isRecord, parseRecord, text, utcMsOf, utcStamp } from '../../../rules/values.ts';
import { IN_OPEN_STATUSES } from '../../db/openStatuses.ts';
import type { EntityRepository } from '../../db/records/entityRepo.ts';
import { createSalesOrderQuery } from '../../db/records/salesOrderQuery.ts';
import { errorTextOf } from '../../errorCode.ts';
import { noteLoss } from '../../quietly.ts';
import { registerSentIn, sentStraightKey } from '../../shop/billing/storedSale.ts';
import { posInt, readNumber } from '../pull/pullMap.ts';
import { COPY_MARKER, copyJsonOf, isCopy } from './copyJson.ts';

export interface ServerReceiptStoreDeps {
  readonly driver: StorageDriver;
  readonly repos: {
    readonly entities: Pick<EntityRepository, 'getByUuid' | 'getByServerId' | 'upsertFromServer' | 'updateJson'>;
    readonly outbox: Pick<OutboxStore, 'rowsOfEntity'>;
    readonly kv: Pick<KvStore, 'get'>;
  };
  readonly log?: Log;
}

export interface SavedBills {
  readonly added: number;
  readonly updated: number;
  /** Bills made here that got the server's invoice number or payment status. */
  readonly adopted: number;
  readonly skipped: number;
}

export interface ServerReceiptStore {
  save(orders: unknown, businessId: number | null): SavedBills;
  /** `still` is asked after each pause; false ends the work. */
  saveChunked(
    orders: readonly unknown[],
    businessId: number | null,
    options?: { readonly pause?: () => Promise<unknown>; readonly still?: () => boolean },
  ): Promise<SavedBills & { readonly stopped: boolean }>;
  /** The bills of a reply to the receipts screens; null for any other reply. */
  saveReply(path: string, raw: unknown, businessId: number | null): SavedBills | null;
  /** Removes old copies; gives how many. */
  trim(nowMs: number): number;
}

const SAVE_CHUNK = 25; // rows of one transaction: 10 to 15 ms
/** Offline a bill of another counter can be refunded for 30 days. */
const COPY_KEEP_DAYS = 35;
const DAY_MS = 86_400_000;
const TRIM_ROWS = 500;
const ERROR_TEXT_MAX = 120;

const BILLS_PATH = '/v3/sales/order/listpl';
const BILL_PATTERN = '/v3/Sales/Order/Get/:id';

/** Copies from other counters have no shift: by that, the query skips this till's own old bills without reading their JSON. */
const OLD_COPIES =
  'SELECT uuid, json FROM entity_sales_order ' +
  `WHERE localOnly = 0 AND shiftUuid IS NULL AND orderedUtc < ? AND json_extract(json, '$.${COPY_MARKER}') = 1 ` +
  `ORDER BY orderedUtc LIMIT ${TRIM_ROWS}`;

type Outcome = keyof SavedBills;

const nothingSaved = (): { [Name in Outcome]: number } => ({ added: 0, updated: 0, adopted: 0, skipped: 0 });

export function createServerReceiptStore({ driver, repos, log = () => {} }: ServerReceiptStoreDeps): ServerReceiptStore {
  if (!driver || !repos?.entities || !repos.outbox) throw new TypeError('createServerReceiptStore: missing dependency');
  const { entities, outbox, kv } = repos;
  const { receiptExists } = createSalesOrderQuery(driver);

  const customerUuidOf = (serverId: number) => entities.getByServerId(Entity.Customer, serverId)?.uuid ?? null;
  const isOpen = (uuid: string) => outbox.rowsOfEntity(uuid).some(({ status }) => status !== OutboxStatus.Done);

  /**
   * Stores the server id of a bill made here. It is missing when the server had the bill already at its upload, or when the
   * upload was thrown away although it had got through.
   */
  function learnServerId(local: EntityRow, serverId: number | null): void {
    if (local.serverId !== null || serverId === null) return;
    try {
      entities.upsertFromServer(Entity.SalesOrder, { ...local, serverId });
    } catch (error) {
      noteLoss(error, 'ID_MAP_CLASH'); // the id belongs to another bill here
    }
  }

  /** For a bill made here: its own lines stay, and only the invoice number and the payment status are taken from the server. */
  function adopt(uuid: string, stored: BillRecord, row: BillRecord): Outcome {
    const invoiceNo = text(row.invoiceNo);
    const paymentStatus = readNumber(row.paymentStatus);
    const isKnown =
      (invoiceNo === null || invoiceNo === text(stored.invoiceNo)) &&
      (paymentStatus === null || paymentStatus === readNumber(stored.paymentStatus));
    if (isKnown) return 'skipped';
    entities.updateJson(Entity.SalesOrder, uuid, (bill) => ({
      ...bill,
      ...(invoiceNo !== null && { invoiceNo }),
      ...(paymentStatus !== null && { paymentStatus }),
    }));
    return 'adopted';
  }

  /**
   * The shift of a bill that was sent directly from here and got no answer: its money is in this drawer, unless the bill is still
   * paid another way. A bill that is sent again in a later shift stays in the one in which the server had it already.
   */
  const registerOf = (uuid: string, bill: CloudBill, local: EntityRow | undefined) =>
    kv.get(sentStraightKey(uuid)) === undefined
      ? {}
      : { shiftUUID: shiftUuidOf(bill) ?? shiftUuidOf(parseRecord(local?.json)) ?? registerSentIn(kv, uuid) };

  function saveOne(sent: unknown, businessId: number): Outcome {
    if (!isRecord(sent)) return 'skipped';
    const row: CloudBill = sent;
    const uuid = text(row.uuid);
    const receiptNumber = text(row.receiptNumber);
    const status = posInt(row.status);
    const isListed = status === STATUS_SALE || status === STATUS_REFUND;
    if (uuid === null || receiptNumber === null || !isListed || utcMsOf(row.orderedDate) === 0) return 'skipped';

    const local = entities.getByUuid(Entity.SalesOrder, uuid);
    if (local && local.businessId !== null && local.businessId !== businessId) return 'skipped';
    if (isOpen(uuid)) return 'skipped';
    const serverId = posInt(row.salesOrderId);
    const isLive = local?.deleted === 0;
    if (isLive) {
      const stored = parseRecord(local.json);
      if (!isCopy(stored)) {
        learnServerId(local, serverId);
        return adopt(uuid, stored, row);
      }
    }
    // Only sales are compared by receipt number: each till numbers the refunds of a sale by those that it knows, so two refunds
    // may have the same.
    if (!local && status === STATUS_SALE && receiptExists(businessId, receiptNumber)) return 'skipped';

    const json = { ...copyJsonOf(row, customerUuidOf), ...registerOf(uuid, row, local) };
    if (isLive && local.json === JSON.stringify(json)) return 'skipped';
    entities.upsertFromServer(Entity.SalesOrder, { uuid, serverId, businessId, updatedUtc: text(row.updatedDate), json });
    return isLive ? 'updated' : 'added';
  }

  function save(orders: unknown, businessId: number | null): SavedBills {
    const saved = nothingSaved();
    if (!Array.isArray(orders) || orders.length === 0 || businessId === null || !Number.isSafeInteger(businessId)) return saved;
    driver.transaction(() => {
      for (const row of orders) {
        let outcome: Outcome = 'skipped';
        try {
          outcome = saveOne(row, businessId);
        } catch (error) {
          log('server-receipt-skip', { message: errorTextOf(error).slice(0, ERROR_TEXT_MAX) });
        }
        saved[outcome] += 1;
      }
    });
    return saved;
  }

  function uuidsWaitedFor(): ReadonlySet<string> {
    const rows = driver.all<Pick<OutboxRow, 'dependsOnUuids'>>(
      `SELECT dependsOnUuids FROM outbox INDEXED BY ix_outbox_status WHERE ${IN_OPEN_STATUSES}`,
    );
    const deps = rows.map(({ dependsOnUuids }) => decodeDeps(dependsOnUuids));
    return new Set(deps.flatMap(({ plain, after }) => [...plain, ...after]).map((uuid) => uuid.toLowerCase()));
  }

  return Object.freeze({
    save,

    async saveChunked(orders, businessId, { pause = async () => {}, still = () => true } = {}) {
      const saved = nothingSaved();
      for (let from = 0; from < orders.length; from += SAVE_CHUNK) {
        await pause();
        if (!still()) return { ...saved, stopped: true };
        const part = save(orders.slice(from, from + SAVE_CHUNK), businessId);
        saved.added += part.added;
        saved.updated += part.updated;
        saved.adopted += part.adopted;
        saved.skipped += part.skipped;
      }
      return { ...saved, stopped: false };
    },

    saveReply(path, raw, businessId) {
      if (!isRecord(raw) || String(raw.code ?? raw.responseCode) !== '0') return null;
      if (path.toLowerCase() === BILLS_PATH) return save(raw.data, businessId);
      if (!/^\d+$/.test(matchPattern(BILL_PATTERN, path)?.id ?? '')) return null;
      return save(isRecord(raw.salesOrder) ? [raw.salesOrder] : [], businessId);
    },

    trim(nowMs) {
      const old = driver.all<{ uuid: string; json: string }>(OLD_COPIES, [utcStamp(nowMs - COPY_KEEP_DAYS * DAY_MS)]);
      if (old.length === 0) return 0;
      const waitedFor = uuidsWaitedFor();
      const gone = old.filter(
        ({ uuid, json }) => isCopy(parseRecord(json)) && !waitedFor.has(uuid.toLowerCase()) && !isOpen(uuid),
      );
      return driver.transaction(() =>
        gone.reduce((count, { uuid }) => count + driver.run('DELETE FROM entity_sales_order WHERE uuid = ?', [uuid]).changes, 0),
      );
    },
  } satisfies ServerReceiptStore);
}
