// The state of the counter's screen: the question that is open, and the line whose quantity has just grown. The bill itself lies in the cart, and
// products get onto it in the same way as on the grid.

import type { Timers } from '../../../../contracts/clock.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import type { Cart } from '../cart/cart.ts';
import { createPicking, type Picking, type PickingDeps, type ProductQuestion } from '../entry/picking.ts';
import type { LinePart } from './lines/typedLine.ts';

export type Asked =
  | { readonly kind: 'discount' | 'charges' }
  /** `forCredit`: the part of the payment for which credit was chosen while the bill had no customer. */
  | { readonly kind: 'customer'; readonly forCredit?: number | undefined }
  | { readonly kind: LinePart; readonly id: number }
  | ProductQuestion;

export interface CounterView {
  /** One at a time. */
  readonly asked: Asked | null;
  /** The line whose quantity has just grown; null after a moment. */
  readonly flashingLine: number | null;
}

export interface CounterDesk extends Desk<CounterView>, Picking {
  /** Nothing is asked while a save runs. */
  ask(asked: Asked): void;
  answered(): void;
  /**
   * False while a question about the bill is open or a product waits for it: the bill would be paid without that. The choice of a customer may be
   * left open, unless he is to owe a part of the payment.
   */
  mayLeaveBill(): boolean;
}

export interface CounterDeskDeps extends Pick<PickingDeps, 'lists' | 'log' | 'onMissing'> {
  readonly cart: Cart;
  readonly timers: Timers;
  /** Called when a product was added to the bill. */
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
