// The list of held bills. Each change writes the whole list at once. When the storage refuses it, the cashier is told, and neither the stored list
// nor the one on the screen changes.

import { orderTotals } from '../../../../../rules/shop/billing/billTotals.ts';
import { NoBusinessError } from '../../../../base/bills/heldBills.ts';
import type { HeldBill, Table } from '../../../../base/bills/storedBills.ts';
import { createView, type Desk } from '../../../../base/desk.ts';
import type { Notice, Said } from '../../../../base/said.ts';
import type { Shop } from '../../../../base/shop.ts';
import type { Cart } from '../../cart/cart.ts';
import { dropHeldBill } from '../heldBill.ts';
import type { BillParts } from './joinBills.ts';
import { mergeHeldBills, moveHeldBillToTable, renameHeldBill } from './tableMoves.ts';

export interface HeldOrdersView {
  readonly bills: readonly HeldBill[];
  /** Epoch ms; the ages of the bills are worked out for this moment. */
  readonly now: number;
  /** The bill whose title is being typed. */
  readonly renamed: { readonly holdId: number | null; readonly title: string } | null;
  /** Key of the group whose bills are listed in a dialog. */
  readonly openGroup: string | null;
  /** The bill for which a table is being chosen (`move`), or another bill (`merge`). */
  readonly choice: { readonly mode: 'move' | 'merge'; readonly bill: HeldBill } | null;
  /** The bill that will be deleted when the cashier confirms it. */
  readonly discarded: HeldBill | null;
  readonly problem: 'billing.saveNoBusiness' | 'billing.cartSaveFailed' | null;
  readonly said: Notice | null;
}

export interface HeldOrdersDeps extends Pick<Shop, 'heldBills' | 'settings' | 'money' | 'clock' | 'timers' | 'log'> {
  readonly cart: Pick<Cart, 'joinHeld'>;
}

export interface HeldOrdersDesk extends Desk<HeldOrdersView> {
  /** Takes the bill out of the list, because it goes to the selling screen. False when it is still in the list. */
  takeOut(bill: HeldBill): boolean;
  startTitle(bill: HeldBill): void;
  typeTitle(title: string): void;
  keepTitle(): void;
  leaveTitle(): void;
  openGroup(key: string | null): void;
  choose(choice: HeldOrdersView['choice']): void;
  moveTo(table: Table): void;
  mergeWith(bill: HeldBill): void;
  askDiscard(bill: HeldBill | null): void;
  discard(): void;
  closeProblem(): void;
}

const AGE_STEP_MS = 30_000;

export function createHeldOrdersDesk({ heldBills, settings, money, clock, timers, log, cart }: HeldOrdersDeps): HeldOrdersDesk {
  const { change, view, subscribe } = createView<HeldOrdersView>({
    bills: heldBills.loadHeldBills(),
    now: clock.now(),
    renamed: null,
    openGroup: null,
    choice: null,
    discarded: null,
    problem: null,
    said: null,
  });

  /** `after`: what shows once the list is written. */
  function save(bills: readonly HeldBill[], after: Partial<HeldOrdersView> = {}): boolean {
    try {
      heldBills.saveHeldBills(bills);
    } catch (error) {
      log('held.notSaved', { error: String(error) });
      change({ problem: error instanceof NoBusinessError ? 'billing.saveNoBusiness' : 'billing.cartSaveFailed' });
      return false;
    }
    change({ bills, ...after });
    return true;
  }

  /** The same list twice means that the choice was no longer possible, since the stored bills had changed: the dialog then shows those. */
  function saveChoice(stored: readonly HeldBill[], edited: readonly HeldBill[], text: Said): boolean {
    if (edited !== stored) return save(edited, { choice: null, openGroup: null, said: { type: 'success', text } });
    change({ bills: stored });
    return false;
  }

  const totalsOf = ({ items, orderDiscount, extraCharges }: BillParts) =>
    orderTotals(items, orderDiscount, extraCharges, settings.roundOffSetting(), money.getMoneyDecimals());

  return Object.freeze<HeldOrdersDesk>({
    view,
    subscribe,
    open() {
      const tick = () => {
        change({ now: clock.now() });
        timer = timers.setTimeout(tick, AGE_STEP_MS);
      };
      let timer = timers.setTimeout(tick, AGE_STEP_MS);
      return () => timers.clearTimeout(timer);
    },
    takeOut: ({ holdId }) => save(dropHeldBill(heldBills.loadHeldBills(), holdId), { openGroup: null }),

    startTitle: ({ holdId, title }) => change({ renamed: { holdId, title } }),
    typeTitle(title) {
      const { renamed } = view();
      if (renamed) change({ renamed: { ...renamed, title } });
    },
    keepTitle() {
      const { renamed, problem, bills } = view();
      if (renamed && !problem) save(renameHeldBill(bills, renamed.holdId, renamed.title), { renamed: null });
    },
    leaveTitle: () => change({ renamed: null }),

    openGroup: (openGroup) => change({ openGroup }),
    choose: (choice) => change({ choice }),
    moveTo(table) {
      const stored = heldBills.loadHeldBills();
      const moved = moveHeldBillToTable(stored, view().choice?.bill.holdId ?? null, table);
      saveChoice(stored, moved, { key: 'orders.billMoved', values: { name: table.name } });
    },
    mergeWith(gone) {
      const stored = heldBills.loadHeldBills();
      const kept = view().choice?.bill;
      if (!kept) return;
      const tools = { now: clock.now(), totalsOf, decimals: money.getMoneyDecimals() };
      const merged = mergeHeldBills(stored, kept.holdId, gone.holdId, tools);
      if (saveChoice(stored, merged, 'orders.billsMerged')) cart.joinHeld(kept, gone);
    },

    askDiscard: (discarded) => change({ discarded }),
    discard() {
      const { discarded } = view();
      change({ discarded: null });
      if (discarded) save(dropHeldBill(heldBills.loadHeldBills(), discarded.holdId));
    },
    closeProblem: () => change({ problem: null }),
  });
}
