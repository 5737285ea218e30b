// The panel in which stock is corrected. A correction never waits for the internet to come back: a count that arrives hours later would wipe
// out what was sold meanwhile.

import type { Log } from '../../../../contracts/log.ts';
import { isThereAlready, isUnanswered } from '../../../base/api/refusal.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import { type Said, saidBy } from '../../../base/said.ts';
import type { Shop } from '../../../base/shop.ts';
import type { TextKey } from '../../../locales/english/dictionary.ts';
import type { ItemDesk } from './itemDesk.ts';
import {
  COUNT_FIX_REASON,
  defaultReasonOf,
  planStockAdjust,
  reasonUnder,
  StockAdjustType,
  stockChangeOf,
} from './stockAdjust.ts';

export interface AdjustView {
  readonly isOpen: boolean;
  readonly type: StockAdjustType;
  /** As typed. */
  readonly quantity: string;
  /** The date key of the day on which it happened; empty for today. */
  readonly day: string;
  readonly reason: string;
  readonly problem: Said | null;
  readonly isSaving: boolean;
  /** Asks whether to discard what was entered. */
  readonly asksDiscard: boolean;
  readonly saved: { readonly key: TextKey } | null;
}

export interface AdjustDeps {
  readonly calls: Pick<Shop['calls'], 'catalog'>;
  readonly dates: Pick<Shop['dates'], 'utcStampForDay' | 'nowUtcStamp'>;
  readonly newUuid: () => string;
  readonly log: Log;
  readonly item: Pick<ItemDesk, 'view' | 'refresh' | 'loadAgain' | 'moved' | 'today'>;
}

export interface AdjustDesk extends Desk<AdjustView> {
  start(type: StockAdjustType): void;
  pickType(type: StockAdjustType): void;
  write(entered: Partial<Pick<AdjustView, 'quantity' | 'day' | 'reason'>>): void;
  save(): Promise<void>;
  /** Asks first when something was entered. */
  close(): void;
  discard(): void;
  keepEditing(): void;
  forgetSaved(): void;
}

const SAVED: Readonly<Record<StockAdjustType, TextKey>> = Object.freeze({
  [StockAdjustType.ADD]: 'catalog.stockAddedSuccess',
  [StockAdjustType.REDUCE]: 'catalog.stockReducedSuccess',
  [StockAdjustType.SET_COUNT]: 'catalog.stockCountSaved',
});

export function createAdjustDesk({ calls: { catalog }, dates, newUuid, log, item }: AdjustDeps): AdjustDesk {
  const { change, view, subscribe } = createView<AdjustView>({
    isOpen: false,
    type: StockAdjustType.ADD,
    quantity: '',
    day: item.today,
    reason: '',
    problem: null,
    isSaving: false,
    asksDiscard: false,
    saved: null,
  });
  const shut = () => change({ isOpen: false, asksDiscard: false, problem: null });
  /** The uuid of each movement that was tried since the panel opened. It may be booked already, so a second try keeps its uuid. */
  const uuids = new Map<string, string>();

  /** Resolves to the reason why nothing was sent, or to null. */
  async function send(): Promise<Said | null> {
    const { type, quantity, day, reason: written } = view();
    const isCount = type === StockAdjustType.SET_COUNT;
    // A count is sent as its difference from the stock, so the stock is read anew first: an old one would leave it wrong for good. A typing
    // error is reported without that request.
    const unread = isCount && stockChangeOf(type, 0, quantity) ? await item.refresh() : null;
    if (unread !== null) return unread;
    const { product } = item.view();
    const typed = `${type} ${Number(quantity)}`;
    const sentBefore = uuids.get(typed);
    const gone = sentBefore !== undefined && type === StockAdjustType.REDUCE ? Number(quantity) : 0; // may be booked already
    const plan = planStockAdjust(type, (product?.stockInHand ?? 0) + gone, quantity);
    if ('problem' in plan) return `catalog.${plan.problem}`;
    const reason = isCount ? COUNT_FIX_REASON : written.trim();
    if (reason === '') return 'catalog.stockReasonRequired';
    const uuid = sentBefore ?? newUuid();
    uuids.set(typed, uuid);
    const movement = {
      uuid,
      productUUId: product?.uuid,
      type: plan.type,
      quantity: plan.quantity,
      movementDate: dates.utcStampForDay(day),
      reason,
      updatedDate: dates.nowUtcStamp(),
    };
    await catalog.addStockMovement(movement).catch((error: unknown) => {
      if (!isThereAlready(error)) throw error;
    });
    if (sentBefore === undefined) {
      item.moved(plan.after);
    } else {
      await item.refresh(); // the stock used for the plan may have included this movement already
      item.loadAgain();
    }
    return null;
  }

  return Object.freeze<AdjustDesk>({
    view,
    subscribe,
    start(type) {
      uuids.clear();
      change({
        isOpen: true,
        type,
        quantity: '',
        day: item.today,
        reason: defaultReasonOf(type),
        problem: null,
        asksDiscard: false,
      });
    },
    pickType: (type) => change({ type, reason: reasonUnder(type, view().reason), problem: null }),
    write: (entered) => change({ ...entered, problem: null }),
    async save() {
      if (view().isSaving) return;
      change({ isSaving: true, problem: null });
      try {
        const problem = await send();
        if (problem !== null) return change({ problem });
        shut();
        change({ saved: { key: SAVED[view().type] } });
      } catch (error) {
        log('item.stockNotMoved', { error: String(error) });
        change({ problem: saidBy(error, 'catalog.failedAdjustStock') });
        if (!isUnanswered(error)) return;
        void item.refresh(); // so that a user who is told to check whether it was saved sees the newest stock
        item.loadAgain();
      } finally {
        change({ isSaving: false });
      }
    },
    close() {
      const { isSaving, quantity, reason, type } = view();
      if (isSaving) return;
      const isEntered = quantity.trim() !== '' || (reason.trim() !== '' && reason !== defaultReasonOf(type));
      if (isEntered) change({ asksDiscard: true });
      else shut();
    },
    discard: shut,
    keepEditing: () => change({ asksDiscard: false }),
    forgetSaved: () => change({ saved: null }),
  });
}
