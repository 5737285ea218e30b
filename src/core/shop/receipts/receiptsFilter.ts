// The filter of the receipts lists in two forms: a test for bills in memory, and the part of it that SQL can apply. SQL doesn't
// know the shop's business day, so its date range is wider than asked for, by more than any time zone can shift a bill.

import { Entity } from '../../../contracts/entities.ts';
import { sourceFilterOf } from '../../../rules/shop/billing/orderSource.ts';
import { idParam, type JsonRecord, text, utcMsOf, utcStamp } from '../../../rules/values.ts';
import type { SalesOrderFilter } from '../../db/records/salesOrderQuery.ts';
import type { HandlerDeps } from '../../routes/handlerTypes.ts';

const DAY_MS = 86_400_000;

/** The fields of a bill that the filter reads, named as in the rows of the list. */
export interface ListedBill {
  readonly status?: unknown;
  readonly paymentStatus?: unknown;
  readonly receiptNumber?: unknown;
  readonly invoiceNo?: unknown;
  readonly orderedDate?: unknown;
  readonly customerId?: unknown;
  readonly employeeId?: unknown;
  readonly orderSource?: unknown;
}

const isGiven = (value: unknown) => value != null && value !== '';
const dayText = (value: unknown) => text(value)?.slice(0, 10) ?? null;

/** Returns a test that is made once for a list and called for each bill. */
export function receiptsFilterOf(deps: Pick<HandlerDeps, 'toBusinessDate'>, body: JsonRecord): (bill: ListedBill) => boolean {
  const tests: ((bill: ListedBill) => boolean)[] = [];
  for (const field of ['status', 'paymentStatus', 'customerId', 'employeeId'] as const) {
    if (isGiven(body[field])) tests.push((bill) => isGiven(bill[field]) && Number(bill[field]) === Number(body[field]));
  }
  const source = sourceFilterOf(body);
  if (source !== null) tests.push((bill) => bill.orderSource === source);

  const part = text(body.referenceNumber)?.toLowerCase();
  if (part !== undefined) {
    const holds = (value: unknown) =>
      String(value ?? '')
        .toLowerCase()
        .includes(part);
    tests.push((bill) => holds(bill.receiptNumber) || holds(bill.invoiceNo));
  }

  const from = dayText(body.fromDate);
  const to = dayText(body.toDate);
  if (from !== null || to !== null) {
    const dayOf = (at: number) => deps.toBusinessDate?.(at) ?? utcStamp(at).slice(0, 10);
    const first = from === null ? 1 : beginOf(from, dayOf);
    const dayAfter = to === null ? undefined : midnightUtc(to, 1)?.slice(0, 10);
    const end = dayAfter === undefined ? Number.POSITIVE_INFINITY : beginOf(dayAfter, dayOf);
    tests.push((bill) => {
      const at = utcMsOf(bill.orderedDate);
      return at >= first && at < end;
    });
  }
  return (bill) => tests.every((test) => test(bill));
}

export function matchesFilter(deps: Pick<HandlerDeps, 'toBusinessDate'>, bill: ListedBill, body: JsonRecord): boolean {
  return receiptsFilterOf(deps, body)(bill);
}

/**
 * Epoch ms at which a business day begins. Each bill's time is compared with it, since finding the day of thousands of bills
 * would take longer than reading them.
 */
function beginOf(day: string, dayOf: (at: number) => string): number {
  let before = Date.parse(`${day}T00:00:00Z`) - DAY_MS;
  let begun = before + 2 * DAY_MS;
  while (begun - before > 1) {
    const between = Math.floor((before + begun) / 2);
    if (dayOf(between) >= day) begun = between;
    else before = between;
  }
  return begun;
}

/** Midnight UTC of a day moved by whole days; undefined for a text that is no date. */
function midnightUtc(day: string, moveDays: number): string | undefined {
  const at = Date.parse(`${day}T00:00:00Z`);
  return Number.isFinite(at) ? utcStamp(at + moveDays * DAY_MS) : undefined;
}

/** Null when no bill can match. */
export function sqlFilterOf(deps: Pick<HandlerDeps, 'repo'>, body: JsonRecord): SalesOrderFilter | null {
  const numbers: { status?: number; paymentStatus?: number } = {};
  for (const field of ['status', 'paymentStatus'] as const) {
    if (!isGiven(body[field])) continue;
    const number = Number(body[field]);
    if (!Number.isFinite(number)) return null;
    numbers[field] = number;
  }
  let customerUuid: string | undefined;
  if (isGiven(body.customerId)) {
    const id = idParam(body.customerId);
    customerUuid = id === null ? undefined : deps.repo.getByAnyId(Entity.Customer, id)?.uuid;
    if (customerUuid === undefined) return null;
  }
  const ref = text(body.referenceNumber) ?? undefined;
  const from = dayText(body.fromDate);
  const to = dayText(body.toDate);
  const fromUtc = from === null ? undefined : midnightUtc(from, -1);
  const toUtc = to === null ? undefined : midnightUtc(to, 2);
  return {
    exact: from === null && to === null && !isGiven(body.employeeId) && sourceFilterOf(body) === null,
    ...numbers,
    ...(customerUuid !== undefined && { customerUuid }),
    ...(ref !== undefined && { ref }),
    ...(fromUtc !== undefined && { fromUtc }),
    ...(toUtc !== undefined && { toUtc }),
  };
}
