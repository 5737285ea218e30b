// The state of the billing screen besides the bill: the open question, the menu, and the line that is being edited. The bill itself lies in the cart,
// and products get onto it in the same way as at the counter.

import { createView, type Desk } from '../../../base/desk.ts';
import type { Cart } from '../cart/cart.ts';
import { createPicking, type Picking, type PickingDeps, type ProductQuestion } from '../entry/picking.ts';

/** What is asked or told over the screen. */
export type Asked =
  | { readonly kind: 'customer' | 'discount' | 'charges' | 'shortcuts' | 'finishFirst' }
  | { readonly kind: 'line'; readonly id: number }
  | ProductQuestion;

export interface BillingView {
  /** One at a time. */
  readonly asked: Asked | null;
  readonly isMenuOpen: boolean;
  /** Whether the bill is shown in a narrow window, where it is hidden until a button opens it. */
  readonly isCartOpen: boolean;
  /** The payment was asked for. It opens once the lists are read and no question about the bill is open. */
  readonly isPayWanted: boolean;
}

export interface BillingDeskDeps extends Pick<PickingDeps, 'lists' | 'log' | 'onMissing'> {
  readonly cart: Cart;
}

export interface BillingDesk extends Desk<BillingView>, Picking {
  ask(asked: Asked): void;
  /** Closes only the question. */
  answered(): void;
  /** Closes the question, the menu and, in a narrow window, the bill. */
  closeAll(): void;
  toggleMenu(): void;
  toggleCart(): void;
  /** To the line above or below; from the last one to the first. */
  moveSelection(by: 1 | -1): void;
  editLine(id: number): void;
  /** False while a question about the bill is open or a product waits for it: the bill would be paid, or held, without that. */
  mayLeaveBill(): boolean;
  wantPay(wanted: boolean): void;
}

export function createBillingDesk({ cart, ...deps }: BillingDeskDeps): BillingDesk {
  const { view, subscribe, change } = createView<BillingView>({
    asked: null,
    isMenuOpen: false,
    isCartOpen: false,
    isPayWanted: false,
  });

  const picking = createPicking({ ...deps, cart, asked: () => view().asked, ask: (asked) => change({ asked }) });

  function isAskedOfBill(): boolean {
    const { asked } = view();
    if (asked?.kind === 'line') return cart.view().items.some(({ id }) => id === asked.id);
    return asked?.kind === 'discount' || asked?.kind === 'charges';
  }

  return Object.freeze<BillingDesk>({
    view,
    subscribe,
    ...picking,
    ask: (asked) => change({ asked }),
    answered: () => change({ asked: null }),
    closeAll: () => change({ asked: null, isMenuOpen: false, isCartOpen: false }),
    toggleMenu: () => change({ isMenuOpen: !view().isMenuOpen, isCartOpen: false }),
    toggleCart: () => change({ isCartOpen: !view().isCartOpen, isMenuOpen: false }),

    moveSelection(by) {
      const { items, selectedLineId } = cart.view();
      if (items.length === 0) return;
      const at = items.findIndex(({ id }) => id === selectedLineId);
      const next = at < 0 ? (by > 0 ? 0 : -1) : (at + by) % items.length;
      cart.selectLine(items.at(next)!.id);
      if (view().asked?.kind === 'line') change({ asked: null });
    },
    editLine(id) {
      cart.selectLine(id);
      change({ asked: { kind: 'line', id } });
    },
    mayLeaveBill: () => !isAskedOfBill() && !picking.isPicking(),
    wantPay: (isPayWanted) => change({ isPayWanted }),
  });
}
