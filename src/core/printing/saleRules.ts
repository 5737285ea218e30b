// Decides what the printer and the cash drawer do after a sale. A receipt is printed automatically only when nothing is left to
// pay; a cashier may print any. The page opens receipt windows without saying why. So after a sale, the next windows within 20 s,
// one for each copy, are taken as the automatic print.

import { EntityType } from '../../contracts/outbox.ts';
import type { BillBody, BillRecord } from '../../contracts/records.ts';
import type { DesktopRequest, RouterReply } from '../../contracts/requests.ts';
import { routeOf } from '../../rules/routes/routeTable.ts';
import { PAYMENT_TYPE_ID_CASH, PaymentStatus, paymentStatusOf, STATUS_SALE } from '../../rules/shop/billing/billBody.ts';
import { paymentsOf } from '../../rules/shop/billing/billParts.ts';
import { isRecord, recordOf } from '../../rules/values.ts';
import type { EffectiveSettings } from './printerSettings.ts';

export interface SaleContext {
  readonly uuid: string | null;
  readonly fullyPaid: boolean;
  readonly held: boolean;
  readonly paidInCash: boolean;
  /** Monotonic ms at which the sale's reply was seen. */
  readonly at: number;
}

export const SaleStep = Object.freeze({
  PrintWithDrawer: 'print+drawer',
  Print: 'print',
  DrawerOnly: 'drawer',
  Skip: 'skip',
});
export type SaleStep = (typeof SaleStep)[keyof typeof SaleStep];

export interface AutoPrintDecision {
  /** The window belongs to the automatic print of `sale`. */
  readonly auto: boolean;
  readonly print: boolean;
  readonly sale: SaleContext | null;
}

export interface AutoPrintTracker {
  sale(sale: SaleContext, settings: Pick<EffectiveSettings, 'autoPrint' | 'copies'>): void;
  /** To be called for each receipt window that the page opens. */
  window(now: number): AutoPrintDecision;
  /** How many windows of the last sale are still expected. */
  pending(): number;
}

export const AUTO_WINDOW_MS = 20_000;

const isOf =
  (entityType: EntityType) =>
  ({ method, url }: DesktopRequest): boolean =>
    routeOf(method, url)?.entityType === entityType;

export const isSaleRequest = isOf(EntityType.Order);
export const isCashMoveRequest = isOf(EntityType.Cash);
export const isShiftCloseRequest = ({ method, url }: DesktopRequest) => routeOf(method, url)?.handler === 'shiftClose';

/** True when the worker has answered, and the cloud's envelope in the answer is no refusal. */
export function replyOk(reply: RouterReply | null | undefined): boolean {
  if (reply?.ok !== true) return false;
  const code = isRecord(reply.data) ? reply.data.code : undefined;
  return code === undefined || String(code) === '0';
}

/** Null when the request is no sale or the reply no success. */
export function saleContextOf(request: DesktopRequest, reply: RouterReply | null | undefined, now: number): SaleContext | null {
  if (!isSaleRequest(request) || !replyOk(reply)) return null;
  const body: BillBody = recordOf(request.data);
  const envelope = recordOf(reply?.ok && reply.data);
  // The reply has no bill when a held one is completed online.
  const order: BillRecord = isRecord(envelope.salesOrder) ? envelope.salesOrder : envelope;
  const held = Number(order.status ?? body.status) !== STATUS_SALE;
  const paymentStatus = Number(order.paymentStatus) || paymentStatusOf(body);
  const stored = paymentsOf(order);
  const payments = stored.length > 0 ? stored : paymentsOf(body);
  const uuid = order.uuid ?? body.uuid;
  return Object.freeze<SaleContext>({
    uuid: typeof uuid === 'string' ? uuid : null,
    fullyPaid: !held && paymentStatus === PaymentStatus.Paid,
    held,
    paidInCash:
      !held &&
      payments.some((payment) => Number(payment.paymentTypeId) === PAYMENT_TYPE_ID_CASH && Number(payment.paymentTotal) > 0),
    at: now,
  });
}

export function saleStep(
  { fullyPaid, paidInCash }: SaleContext,
  { autoPrint, kicksDrawerOnCashSale }: Pick<EffectiveSettings, 'autoPrint' | 'kicksDrawerOnCashSale'>,
): SaleStep {
  const prints = autoPrint && fullyPaid;
  const kicks = kicksDrawerOnCashSale && paidInCash;
  if (prints) return kicks ? SaleStep.PrintWithDrawer : SaleStep.Print;
  return kicks ? SaleStep.DrawerOnly : SaleStep.Skip;
}

const MANUAL: AutoPrintDecision = Object.freeze({ auto: false, print: true, sale: null });

export function createAutoPrintTracker(windowMs = AUTO_WINDOW_MS): AutoPrintTracker {
  let burst: { readonly sale: SaleContext; left: number } | null = null; // null: the next window is a manual print

  return Object.freeze<AutoPrintTracker>({
    sale: (sale, { autoPrint, copies }) => {
      burst = autoPrint ? { sale, left: Math.max(1, copies) } : null; // also for unpaid bills, whose windows must not be printed
    },
    window: (now) => {
      const since = burst ? now - burst.sale.at : -1;
      if (!burst || since < 0 || since > windowMs) {
        burst = null;
        return MANUAL;
      }
      const { sale } = burst;
      burst.left -= 1;
      if (burst.left === 0) burst = null;
      return { auto: true, print: sale.fullyPaid, sale };
    },
    pending: () => burst?.left ?? 0,
  });
}
