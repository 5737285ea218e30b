// State and actions of the refund screen. Money leaves the drawer once, however often the button is pressed: a refund keeps its uuid until it
// has succeeded, so that one whose answer was lost is not booked again, and after it has succeeded nothing more can be sent.

import { WEB_CHANNEL_TYPE } from '../../../rules/shop/billing/channelType.ts';
import { ApiError } from '../../base/api/apiError.ts';
import type { SaleWithRefunds } from '../../base/api/orders.ts';
import { refusalOf } from '../../base/api/refusal.ts';
import { createView, type Desk } from '../../base/desk.ts';
import type { Said } from '../../base/said.ts';
import type { Shop } from '../../base/shop.ts';
import type { TextKey } from '../../locales/english/dictionary.ts';
import { readSale } from './readSale.ts';
import { type RefundLines, refundItemsOf, refundLinesOf, withAllTicked, withMore, withTicked } from './refundLines.ts';

export interface RefundView {
  readonly isLoading: boolean;
  /** Null while it loads, and when the bill can't be refunded. */
  readonly sold: SaleWithRefunds | null;
  readonly lines: RefundLines;
  readonly reason: string;
  readonly problem: Said | null;
  /** True while the refund is being sent and after it has succeeded: nothing more can be sent. */
  readonly isProcessing: boolean;
}

export interface RefundDesk extends Desk<RefundView> {
  tick(at: number): void;
  tickAll(): void;
  /** One piece more or less. */
  count(at: number, more: 1 | -1): void;
  write(reason: string): void;
  /** True when the refund is booked and the money is to be handed over. */
  submitRefund(): Promise<boolean>;
  forgetProblem(): void;
}

export interface RefundDeskDeps extends Pick<Shop, 'timers' | 'newUuid' | 'log'> {
  readonly calls: Pick<Shop['calls'], 'orders' | 'settings' | 'catalog'>;
  readonly orderId: string | number | null;
  /** Called once the cashier has had time to read that it worked. */
  readonly onDone: () => void;
}

const READ_MS = 1500;
const RULES_WAIT_MS = 2000; // counted from the opening, while the cashier still picks lines and types a reason
const LAST_LOOK_MS = 2000; // the customer waits at the counter

export function createRefundDesk({ calls, orderId, onDone, timers, newUuid, log }: RefundDeskDeps): RefundDesk {
  const { orders, settings, catalog } = calls;
  const { change, view, subscribe } = createView<RefundView>({
    isLoading: true,
    sold: null,
    lines: [],
    reason: '',
    problem: null,
    isProcessing: false,
  });
  let isHere = false;
  let rules: Promise<unknown> | null = null;
  let leaving: unknown = null;
  let last = { asked: '', uuid: '' };
  let sentUuid = '';

  /** The same lines keep the same uuid: sent again, a refund that was already booked is answered with the booked one. */
  function uuidFor(asked: string): string {
    if (last.asked !== asked) last = { asked, uuid: newUuid() };
    return last.uuid;
  }

  /** Lines stay as they are while a refund is sent, or the amount on the screen would not be the one that is handed over. */
  function pick(choose: (lines: RefundLines) => RefundLines): void {
    if (!view().isProcessing) change({ lines: choose(view().lines) });
  }

  async function load(): Promise<Partial<RefundView>> {
    if (orderId === null) return { problem: { key: 'orders.noOrderId' } };
    try {
      const sold = await readSale({ orders, log }, orderId);
      return sold ? { sold, lines: refundLinesOf(sold.sale.items) } : { problem: { key: 'orders.onlyCompletedRefund' } };
    } catch (error) {
      log('refund.billNotRead', { orderId, error: String(error) });
      return { problem: problemOf(error, 'orders.failedLoadOrderDetails') };
    }
  }

  /**
   * Another till may have refunded the same goods since they were shown. Returns the new lines when fewer are left; null otherwise, and when
   * the server is too slow for a waiting customer.
   */
  async function lessLeft(): Promise<Partial<RefundView> | null> {
    let timer: unknown;
    const late = new Promise<null>((done) => {
      timer = timers.setTimeout(() => done(null), LAST_LOOK_MS);
    });
    const now = await Promise.race([load(), late]);
    timers.clearTimeout(timer);
    const shown = view().lines;
    return now?.lines?.some(({ availableQty }, at) => availableQty < (shown[at]?.availableQty ?? 0)) ? now : null;
  }

  return Object.freeze<RefundDesk>({
    view,
    subscribe,
    open() {
      isHere = true;
      // Another till may have changed how money is rounded: the screen must show the amount that will be booked.
      rules = settings.businessSettingsWithin(RULES_WAIT_MS);
      load().then((loaded) => isHere && change({ ...loaded, isLoading: false }));
      return () => {
        isHere = false;
        if (leaving !== null) timers.clearTimeout(leaving);
      };
    },
    tick: (at) => pick((lines) => withTicked(lines, at)),
    tickAll: () => pick(withAllTicked),
    count: (at, more) => pick((lines) => withMore(lines, at, more)),
    write: (reason) => change({ reason, problem: null }),
    async submitRefund() {
      const { sold, lines, reason, isProcessing } = view();
      if (isProcessing || !sold) return false;
      const items = refundItemsOf(sold.sale.items, lines);
      if (items.length === 0 || reason.trim() === '') return false;
      change({ problem: null, isProcessing: true });
      const uuid = uuidFor(JSON.stringify(items));
      // If this uuid was sent before, the refund may be booked: then the goods that are missing are its own.
      const [less] = await Promise.all([uuid === sentUuid ? null : lessLeft(), rules]);
      if (less) {
        change({ ...less, isProcessing: false, problem: { key: 'orders.previousRefundExists' } });
        return false;
      }
      sentUuid = uuid;
      try {
        const originalOrderUUID = sold.sale.uuid;
        const request = { originalOrderUUID, uuid, reason, items, channelType: WEB_CHANNEL_TYPE };
        await orders.refundSalesOrder(request);
        catalog.bumpCatalogVersion(); // the returned goods can be sold again at once
      } catch (error) {
        log('refund.notBooked', { uuid, error: error instanceof ApiError ? error.code : String(error) });
        change({ isProcessing: false, problem: problemOf(error, 'orders.failedProcessRefund') });
        return false;
      }
      if (isHere) leaving = timers.setTimeout(onDone, READ_MS);
      return true;
    },
    forgetProblem: () => change({ problem: null }),
  });
}

function problemOf(error: unknown, otherwise: TextKey): Said {
  const words = refusalOf(error).words.replaceAll('\n', '. ');
  return words === '' ? { key: otherwise } : { words };
}
