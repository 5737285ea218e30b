// The question that is open over the counter, and the line that has just got one more. The bill is the cart's, what comes onto it the same as on
// tiles, and the other customers' bills wait in their tabs.

import type { Timers } from '../../../../contracts/clock.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import type { Cart } from '../cart/cart.ts';
import { createPicking, type Picking, type PickingDeps, type ProductQuestion } from '../entry/picking.ts';
import type { LinePart } from './lines/typedLine.ts';

export type Asked =
  | { readonly kind: 'discount' | 'charges' }
  /** `forCredit`: the part of the payment for which credit was chosen, and nobody yet to owe it. */
  | { readonly kind: 'customer'; readonly forCredit?: number | undefined }
  | { readonly kind: LinePart; readonly id: number }
  | ProductQuestion;

export interface CounterView {
  /** One at a time. */
  readonly asked: Asked | null;
  /** The line that has just got one more, for a moment. */
  readonly flashingLine: number | null;
}

export interface CounterDesk extends Desk<CounterView>, Picking {
  /** Nothing is asked while a save runs. */
  ask(asked: Asked): void;
  answered(): void;
  /**
   * False while something is asked about the bill, or waits to come onto it: it would be paid without that. Another customer may well be left unchosen,
   * but not the one who is to owe it.
   */
  mayLeaveBill(): boolean;
}

export interface CounterDeskDeps extends Pick<PickingDeps, 'lists' | 'log' | 'onMissing'> {
  readonly cart: Cart;
  readonly timers: Timers;
  /** A product is on the bill. */
  readonly onAdded: () => void;
}

const FLASH_MS = 600;

export function createCounterDesk({ cart, timers, onAdded, ...deps }: CounterDeskDeps): CounterDesk {
  const { view, subscribe, change } = createView<CounterView>({ asked: null, flashingLine: null });
  let flash: unknown;

  function flashLine(id: number): void {
    timers.clearTimeout(flash);
    change({ flashingLine: id });
    flash = timers.setTimeout(() => change({ flashingLine: null }), FLASH_MS);
  }

  const picking = createPicking({
    ...deps,
    cart,
    asked: () => view().asked,
    ask: (asked) => change({ asked }),
    onAdded(grown) {
      onAdded();
      if (grown) flashLine(grown.id);
    },
  });

  return Object.freeze<CounterDesk>({
    view,
    subscribe,
    open: () => () => timers.clearTimeout(flash),
    ...picking,
    ask(asked) {
      if (!cart.view().isSaving) change({ asked });
    },
    answered: () => change({ asked: null }),
    mayLeaveBill() {
      const { asked } = view();
      const isOver = asked !== null && 'id' in asked && !cart.view().items.some(({ id }) => id === asked.id); // its line is gone
      const isLeftOpen = asked?.kind === 'customer' && asked.forCredit === undefined;
      if (asked && !isLeftOpen && !isOver) return false;
      change({ asked: null });
      return !picking.isWaiting();
    },
  });
}
