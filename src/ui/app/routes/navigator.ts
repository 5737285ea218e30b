// Which screen shows, and with what. Selling needs an open shift, and whether one is open is asked each time; an answer that comes after the
// cashier has gone elsewhere changes nothing.

import { createView, type Desk } from '../../base/desk.ts';
import type { PaymentReturns } from '../../base/paymentReturn.ts';
import type { HandedOver, OnNavigate, ScreenData } from '../../base/screenData.ts';
import { ScreenId } from '../../base/screenId.ts';
import { type ReturnRecord, returnTargetOf } from '../../shop/shifts/shiftGuard.ts';
import { homeBillingScreen, isBillingScreen } from './guards.ts';
import type { PageAddress } from './pageAddress.ts';
import { screenFromUrl } from './screenOfUrl.ts';

export interface Whereabouts {
  /** As the address has it. */
  readonly screen: string;
  readonly data: HandedOver;
  /** The first screen of this page, or of this sign-in. */
  readonly isFirst: boolean;
  readonly isCheckingShift: boolean;
  /** When somebody was last sent to open a shift: epoch ms, 0 before that. */
  readonly shiftCheckedAt: number;
}

export interface NavigatorDeps {
  readonly address: PageAddress;
  readonly payments: PaymentReturns;
  readonly isCounterShop: () => boolean;
  /** Null when no shift is open; never fails. */
  readonly refreshShift: () => Promise<unknown>;
  /** What a screen behind the shift would have been given, when the cashier goes elsewhere instead. */
  readonly onGivenUp: (data: HandedOver) => void;
  /** Epoch ms. */
  readonly now: () => number;
}

export interface Navigator extends Desk<Whereabouts> {
  readonly navigate: OnNavigate;
  /** At once, without asking for a shift. */
  goTo<Id extends ScreenId>(screen: Id, data?: ScreenData<Id>): void;
  /**
   * Runs one of the two, or neither when the cashier has gone elsewhere meanwhile. `isOpen`: as far as this till knows, and that is enough; should it
   * be closed after all, the gate before a screen that sells sends him away.
   */
  withShift(onOpen: () => void, onNone: () => void, isOpen?: boolean): void;
  goToShift(target: ReturnRecord | null): void;
  /** False when there is nowhere to return to. */
  returnFromShift(): boolean;
}

/** A record may have changed before somebody comes back to it: a form would save its old price again. Its number leads to it as it is then. */
const namesIn = (data: HandedOver): HandedOver =>
  Object.fromEntries(Object.entries(data).filter(([, value]) => typeof value === 'number' || typeof value === 'string'));

export function createNavigator({ address, payments, isCounterShop, refreshShift, onGivenUp, now }: NavigatorDeps): Navigator {
  const payment = payments.parsePaymentReturn(address.url());
  if (payment?.fromUrl) address.replace(ScreenId.PAYMENT_RESULT);
  const { change, view, subscribe } = createView<Whereabouts>({
    screen: screenFromUrl(address.url()),
    data: payment ? { paymentId: payment.paymentId } : {},
    isFirst: true,
    isCheckingShift: false,
    shiftCheckedAt: 0,
  });
  const given = new Map<string, HandedOver>(); // what each place on the way was opened with
  let steps = 0; // rises with every screen and every wish for one
  let returnTo: ReturnRecord | null = null; // where the shift screen leads

  function show(screen: string, data: HandedOver): void {
    steps += 1;
    if (screen !== ScreenId.SHIFT && returnTo) {
      onGivenUp(returnTo.data);
      returnTo = null;
    }
    if (view().screen === ScreenId.PAYMENT_RESULT && screen !== ScreenId.PAYMENT_RESULT) payments.clearPaymentReturn();
    given.set(address.place(), namesIn(data));
    change({ screen, data, isFirst: false, isCheckingShift: false });
  }

  function follow(): void {
    const screen = screenFromUrl(address.url());
    if (screen === view().screen) return;
    show(screen, isBillingScreen(screen) ? {} : (given.get(address.place()) ?? {})); // or an order would come onto the bill twice
  }

  /** The way back from the back office leads to the till, and from the till out of it, not through every bill. */
  function goTo(screen: ScreenId, data: HandedOver = {}): void {
    const target = homeBillingScreen(screen, isCounterShop());
    if (isBillingScreen(target) || target === ScreenId.PAYMENT_SUCCESS) address.replace(target);
    else address.setHashScreen(target);
    show(target, data);
  }

  function withShift(onOpen: () => void, onNone: () => void, isOpen = false): void {
    if (isOpen) {
      onOpen();
      void refreshShift();
      return;
    }
    steps += 1;
    const step = steps;
    change({ isCheckingShift: true });
    void refreshShift().then((shift) => {
      if (step !== steps) return;
      change({ isCheckingShift: false });
      if (shift) onOpen();
      else onNone();
    });
  }

  function goToShift(target: ReturnRecord | null): void {
    change({ shiftCheckedAt: now() });
    goTo(ScreenId.SHIFT);
    returnTo = target;
  }

  return Object.freeze<Navigator>({
    view,
    subscribe,
    open() {
      follow(); // it may have changed before anybody listened
      return address.onChange(follow);
    },
    goTo,
    withShift,
    goToShift,
    navigate(screen, handed, isShiftOpen = false) {
      const data: HandedOver = handed ?? {};
      const go = () => goTo(screen, data);
      if (!isBillingScreen(screen)) go();
      else withShift(go, () => goToShift(returnTargetOf(homeBillingScreen(screen, isCounterShop()), data)), isShiftOpen);
    },
    returnFromShift() {
      const target = returnTo;
      returnTo = null;
      if (target) goTo(target.screen, target.data);
      return target !== null;
    },
  });
}
