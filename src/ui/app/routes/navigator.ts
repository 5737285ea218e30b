// Holds the current screen and its data. Selling needs an open shift, which is checked each time; an answer that arrives after the cashier
// has opened another screen changes nothing.

import { createView, type Desk } from '../../base/desk.ts';
import type { PaymentReturns } from '../../base/paymentReturn.ts';
import type { HandedOver, OnNavigate, ScreenData } from '../../base/screenData.ts';
import { ScreenId } from '../../base/screenId.ts';
import { type ReturnRecord, returnTargetOf } from '../../shop/shifts/shiftGuard.ts';
import { homeBillingScreen, isBillingScreen } from './guards.ts';
import type { PageAddress } from './pageAddress.ts';
import { screenFromUrl } from './screenOfUrl.ts';

export interface Whereabouts {
  /** The id in the page's address. */
  readonly screen: string;
  readonly data: HandedOver;
  /** True for the first screen after the page has loaded or the user has signed in. */
  readonly isFirst: boolean;
  readonly isCheckingShift: boolean;
  /** When somebody was last sent to open a shift: epoch ms, 0 before that. */
  readonly shiftCheckedAt: number;
}

export interface NavigatorDeps {
  readonly address: PageAddress;
  readonly payments: PaymentReturns;
  readonly isCounterShop: () => boolean;
  /** Resolves to null when no shift is open; never rejects. */
  readonly refreshShift: () => Promise<unknown>;
  /** Called with the data of a screen that was waiting for a shift, when the cashier opens another screen instead. */
  readonly onGivenUp: (data: HandedOver) => void;
  /** Epoch ms. */
  readonly now: () => number;
}

export interface Navigator extends Desk<Whereabouts> {
  readonly navigate: OnNavigate;
  /** Opens the screen at once, without checking for a shift. */
  goTo<Id extends ScreenId>(screen: Id, data?: ScreenData<Id>): void;
  /**
   * Calls one of the two functions, or neither when the cashier has opened another screen meanwhile. `isOpen` says that this till knows of
   * an open shift, and then `onOpen` is called at once; if the shift is closed after all, the check before a selling screen sends the
   * cashier away.
   */
  withShift(onOpen: () => void, onNone: () => void, isOpen?: boolean): void;
  goToShift(target: ReturnRecord | null): void;
  /** False when no screen was waiting. */
  returnFromShift(): boolean;
}

/**
 * Only ids and texts are kept for the way back, no records: a record may have changed meanwhile, and a form would save its old price again.
 * The screen loads it anew by its id.
 */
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
  const given = new Map<string, HandedOver>(); // the data of each screen in the browser's history
  let steps = 0; // rises with every screen that is opened or requested
  let returnTo: ReturnRecord | null = null; // the screen that opens after the shift screen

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
    show(screen, isBillingScreen(screen) ? {} : (given.get(address.place()) ?? {})); // otherwise an online order would be billed twice
  }

  /** A selling screen replaces the history's last entry: "back" leads from the back office to the till, but not through every bill. */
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
      follow(); // the address may have changed before the listener was added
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
