// Uploads shifts, cash movements and the redeemed codes of online orders.

import { Op } from '../../../contracts/outbox.ts';
import type { CashRecord } from '../../../contracts/records.ts';
import { normalizeOrderCode } from '../../../rules/shop/online/onlineOrder.ts';
import { isRecord } from '../../../rules/values.ts';
import type { Outcome } from './answers.ts';
import { payloadOf, type RowCall, type RowUpload, UnreadablePayload, unsupported, upload } from './upload.ts';

/** Stored when no category was chosen; the upload replaces it with the shop's own category for this type of movement. */
const DEFAULT_CASH_CATEGORY = 0;

export const shiftUpload: RowUpload = Object.freeze({
  async send(call: RowCall): Promise<Outcome> {
    const body = payloadOf(call.row);
    if (call.row.op === Op.Create) return upload(call, 'POST', '/v3/Shift/Create', body);
    if (call.row.op === Op.Close) return upload(call, 'PUT', '/v3/Shift/Close', body);
    return unsupported(call.row);
  },
});

/** The first category of the wanted type, else the first of all; null when there is none. */
function cashCategoryIdFor(categories: unknown, type: unknown): number | null {
  const known = (Array.isArray(categories) ? categories : [])
    .map((entry: unknown) => {
      const [id, ofType] = Array.isArray(entry) ? entry : isRecord(entry) ? [entry.id, entry.type] : [];
      return { id: Number(id), type: Number(ofType) };
    })
    .filter(({ id }) => Number.isFinite(id) && id >= 1)
    .sort((a, b) => a.id - b.id);
  return (known.find((category) => category.type === Number(type)) ?? known[0])?.id ?? null;
}

function withCategory({ resolver }: RowCall, body: CashRecord): CashRecord {
  if (body.categoryId !== DEFAULT_CASH_CATEGORY) return body;
  return { ...body, categoryId: cashCategoryIdFor(resolver.cashCategories(), body.type) ?? DEFAULT_CASH_CATEGORY };
}

export const cashUpload: RowUpload = Object.freeze({
  async send(call: RowCall): Promise<Outcome> {
    if (call.row.op !== Op.Create) return unsupported(call.row);
    return upload(call, 'POST', '/v3/Expense/Create', withCategory(call, payloadOf(call.row)));
  },
});

const textOrEmpty = (value: unknown) => String(value ?? '');

export const orderCodeUpload: RowUpload = Object.freeze({
  async send(call: RowCall): Promise<Outcome> {
    const { code: stored, orderUuid, receiptNumber } = payloadOf(call.row);
    const code = normalizeOrderCode(stored);
    if (code === '') throw new UnreadablePayload('online order code missing');
    const body = { orderUuid: textOrEmpty(orderUuid), receiptNumber: textOrEmpty(receiptNumber) };
    return upload(call, 'POST', `/v1/OnlineOrder/Code/${encodeURIComponent(code)}/used`, body, () => ({ serverId: null }));
  },
});
