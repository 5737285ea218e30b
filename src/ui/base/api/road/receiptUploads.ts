// Which receipts are not uploaded yet, as the last lists told. A receipt that was uploaded since is removed with the next list.

import type { OkReply } from '../../../../contracts/requests.ts';
import type { HandlerName } from '../../../../rules/routes/routeTable.ts';
import { listedAs } from '../../../../rules/shop/billing/uploadStatus.ts';
import { isRecord, type JsonRecord, recordsOf } from '../../../../rules/values.ts';

export interface ReceiptUploadState {
  readonly uploadState: string;
  readonly uploadText: string;
  readonly cloud: string;
}

export interface ReceiptUploads {
  /** Takes what `listedAs` gives: the number of a sale, the uuid of a refund. */
  uploadStateOf(bill: string): ReceiptUploadState | null;
  note(handler: HandlerName | undefined, reply: OkReply): void;
  clear(): void;
}

const LISTS: ReadonlySet<HandlerName | undefined> = new Set(['orderListPL', 'orderListPM', 'orderGet']);
const FIELDS = ['data', 'list', 'salesOrders', 'items', 'orders'];
const INNER_FIELDS = FIELDS.slice(0, -1);
const UPLOADED = 'uploaded';

const listIn = (record: JsonRecord, fields: readonly string[]) => fields.map((field) => record[field]).find(Array.isArray);

function salesOrdersOf(body: unknown): readonly JsonRecord[] {
  if (!isRecord(body)) return [];
  if (isRecord(body.salesOrder)) return [body.salesOrder];
  const found = FIELDS.map((field) => body[field]).find((value) => Array.isArray(value) || isRecord(value));
  return recordsOf(isRecord(found) ? listIn(found, INNER_FIELDS) : found);
}

const sameState = (one: ReceiptUploadState | undefined, other: ReceiptUploadState) =>
  one?.uploadState === other.uploadState && one.uploadText === other.uploadText && one.cloud === other.cloud;

export function createReceiptUploads(changed: (count: number) => void): ReceiptUploads {
  const states = new Map<string, ReceiptUploadState>();

  /** Returns true when this has changed what is known. */
  function noteOrder(order: JsonRecord): boolean {
    const { uploadState, uploadText, cloud } = order;
    const bill = listedAs(order);
    if (bill === '' || !uploadState) return false;
    if (uploadState === UPLOADED) return states.delete(bill);
    const state = { uploadState: String(uploadState), uploadText: String(uploadText ?? ''), cloud: String(cloud ?? '') };
    if (sameState(states.get(bill), state)) return false;
    states.set(bill, Object.freeze(state));
    return true;
  }

  return Object.freeze<ReceiptUploads>({
    uploadStateOf: (bill) => states.get(bill) ?? null,
    note(handler, { data }) {
      if (!LISTS.has(handler)) return;
      const news = salesOrdersOf(data).filter(noteOrder);
      if (news.length > 0) changed(states.size);
    },
    clear: () => states.clear(),
  });
}
