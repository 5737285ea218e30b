// Holds the bill on the selling screen, opens held bills again, and splits a bill between guests. The held bills are stored before the cart changes:
// after a refused write or a power cut, a bill may be in two places, but never in none.

import { isSameCustomer } from '../../../../../rules/shop/customers/customerRecord.ts';
import { linesWithoutOrder } from '../../../../../rules/shop/online/cartOrder.ts';
import { NoBusinessError } from '../../../../base/bills/heldBills.ts';
import type { HeldBill, HeldLink } from '../../../../base/bills/storedBills.ts';
import { createView, type Desk } from '../../../../base/desk.ts';
import type { Notice } from '../../../../base/said.ts';
import type { ScreenData } from '../../../../base/screenData.ts';
import type { Shop } from '../../../../base/shop.ts';
import { type Cart, withoutCredit } from '../../cart/cart.ts';
import { EMPTY_CART, type LinesAndExtras } from '../../cart/cartBill.ts';
import { recalculateItem } from '../../cart/cartItem.ts';
import { dropHeldBill, heldBillOf, heldTitleAt, isHeldAs, NO_LINK, openHeldBill, putBackHeldBill } from '../heldBill.ts';
import { type ResumeRequest, takeResumeRequest } from '../resumeRequest.ts';
import { planSplitBills } from '../split/planSplitBills.ts';
import type { SplitMoves } from '../split/splitBill.ts';
import { nextHoldId } from '../tableBills.ts';
import { nameOfPart, splitHeldBills } from './splitHeldBills.ts';

export interface HeldOnScreenView {
  /** In this business, on this computer. */
  readonly heldCount: number;
  /** The dialog that is open: for the name of the bill, for splitting it between guests, or the question before a held bill is cleared. */
  readonly dialog: 'name' | 'split' | 'discard' | null;
  /** The held bill that was opened while another one is on the screen: the cashier is asked what to do. */
  readonly asked: ResumeRequest | null;
  /** A held bill has just been opened, and the customer waits to pay. */
  readonly isPayWanted: boolean;
  readonly said: Notice | null;
}

export interface HeldOnScreenDesk extends Desk<HeldOnScreenView> {
  /** The Save button. A bill that was held before goes back under its name; for a new one the cashier is asked. */
  hold(): void;
  /** An empty title becomes the time of day. */
  holdAs(title: string): void;
  /** Holds the bill without asking for a name, to make room for another. False when the bill is still on the screen. */
  holdAtOnce(): boolean;
  startSplit(): void;
  /** `partTitle`: the name of a new bill, by its number, when the bill that is split has no title. */
  split(moves: SplitMoves, partTitle: (number: number) => string): void;
  /** Empties the bill. A held bill is in no list while it is on the screen, so the cashier is asked first. */
  clear(): void;
  discard(): void;
  closeDialog(): void;
  /** Opens the held bill that is in `screenData`, if there is one; each is taken once. */
  resume(screenData: ScreenData<'billing'>): void;
  keepThisBill(): void;
  holdAndOpen(): void;
  payBegins(): void;
}

export interface HeldOnScreenDeps {
  readonly shop: Pick<Shop, 'heldBills' | 'settings' | 'money' | 'dates' | 'clock' | 'newUuid' | 'log'>;
  readonly cart: Cart;
}

export function createHeldOnScreen({ shop, cart }: HeldOnScreenDeps): HeldOnScreenDesk {
  const { heldBills, settings, money, dates, clock, newUuid, log } = shop;
  const { change, view, subscribe } = createView<HeldOnScreenView>({
    heldCount: heldBills.loadHeldBills().length,
    dialog: null,
    asked: null,
    isPayWanted: false,
    said: null,
  });
  const hasLines = () => cart.view().items.length > 0;
  const canHold = () => settings.isSaveOrderEnabled() && hasLines();
  const link = () => cart.view().heldBill ?? NO_LINK;

  /** False when the list could not be stored; the cashier is told. */
  function write(event: string, edit: (bills: readonly HeldBill[]) => readonly HeldBill[]): boolean {
    try {
      const bills = heldBills.loadHeldBills();
      const edited = edit(bills);
      if (edited !== bills) heldBills.saveHeldBills(edited);
      change({ heldCount: edited.length });
      return true;
    } catch (error) {
      log(event, { error: String(error) });
      const key = error instanceof NoBusinessError ? 'billing.saveNoBusiness' : 'billing.cartSaveFailed';
      change({ said: { type: 'error', text: key } });
      return false;
    }
  }

  /** `title`: null when the bill keeps the name under which it was held. */
  function save(title: string | null): boolean {
    const now = clock.now();
    const nameOf = (typed: string): Pick<HeldLink, 'title' | 'autoTitle'> =>
      typed.trim() === ''
        ? { title: heldTitleAt(dates.toBusinessParts(new Date(now))), autoTitle: true }
        : { title: typed, autoTitle: false };
    const own = title === null ? link() : { ...NO_LINK, ...nameOf(title), holdId: nextHoldId(heldBills.loadHeldBills(), now) };
    const isSaved = write('held.notSaved', (bills) => {
      const held = heldBillOf(cart.view(), own, now);
      const isThere = bills.some(isHeldAs(own.holdId));
      return isThere ? bills.map((bill) => (isHeldAs(own.holdId)(bill) ? held : bill)) : [...bills, held];
    });
    if (!isSaved) return false;
    cart.putAside(own.holdId ?? 0);
    const key = title === null ? 'billing.cartUpdated' : 'billing.cartSaved';
    change({ dialog: null, said: { type: 'success', text: key } });
    return true;
  }

  const putBack = (bill: HeldBill) => write('held.notPutBack', (bills) => putBackHeldBill(bills, bill));
  const holdAtOnce = () => !hasLines() || save(link().holdId === null ? '' : null);

  function open({ bill, payNow }: ResumeRequest): void {
    openHeldBill(cart, bill);
    change({ isPayWanted: payNow && hasLines() });
  }

  return Object.freeze<HeldOnScreenDesk>({
    view,
    subscribe,
    open() {
      change({ heldCount: heldBills.loadHeldBills().length });
      return () => undefined;
    },

    hold() {
      if (!canHold()) return;
      if (link().holdId === null) change({ dialog: 'name' });
      else save(null);
    },
    holdAs(title) {
      if (hasLines()) save(title);
      else change({ dialog: null }); // it was cleared meanwhile
    },
    holdAtOnce,

    startSplit: () => canHold() && change({ dialog: 'split' }),
    split(moves, partTitle) {
      const bill = cart.view();
      const decimals = money.getMoneyDecimals();
      const shareOut = (lines: LinesAndExtras) =>
        planSplitBills(lines, moves, (line) => recalculateItem(line, decimals), decimals);
      const plan = shareOut(bill);
      if (!canHold() || plan.kept.items.length === 0 || plan.newBills.length === 0) return;
      const { bills, link: own } = splitHeldBills({
        bills: heldBills.loadHeldBills(),
        bill,
        link: link(),
        plan,
        partTitle,
        now: clock.now(),
        newUuid,
        roundOff: settings.roundOffSetting(),
        decimals,
      });
      if (!write('held.notSplit', () => bills)) return;
      const { orderCode, sentAs, taken } = bill;
      const { customer, diningOption, orderNote } = nameOfPart(plan.kept, bill);
      const withoutOrder = bill.withoutOrder && {
        ...bill.withoutOrder,
        orderDiscount: shareOut({ ...bill.withoutOrder, items: linesWithoutOrder(bill.items, orderCode) }).kept.orderDiscount,
      };
      const stays = { customer, diningOption, orderNote, orderCode, withoutOrder, sentAs };
      cart.restoreHeldOrder({ ...EMPTY_CART, ...own, ...plan.kept, ...stays });
      cart.setHeldBill(own === NO_LINK ? null : own);
      cart.keepTaken(isSameCustomer(customer, bill.customer) ? taken : withoutCredit(taken));
      change({ dialog: null, said: { type: 'success', text: 'billing.billSplit' } });
    },
    clear() {
      if (link().holdId !== null && hasLines()) change({ dialog: 'discard' });
      else cart.clearCart();
    },
    discard() {
      cart.clearCart();
      change({ dialog: null });
    },
    closeDialog: () => change({ dialog: null }),

    resume(screenData) {
      const request = takeResumeRequest(screenData, cart);
      if (request && hasLines()) {
        putBack(request.bill);
        change({ asked: request });
      } else if (request) {
        open(request);
      }
    },
    keepThisBill() {
      const { asked } = view();
      if (asked && putBack(asked.bill)) change({ asked: null });
    },
    holdAndOpen() {
      const { asked } = view();
      if (!asked) return;
      change({ asked: null });
      if (holdAtOnce() && write('held.notTaken', (bills) => dropHeldBill(bills, asked.bill.holdId))) open(asked);
    },
    payBegins: () => change({ isPayWanted: false }),
  });
}
