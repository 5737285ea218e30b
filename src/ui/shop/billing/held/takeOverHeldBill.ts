// A held bill at the counter, where several bills are open side by side: it gets an empty one, and goes back to the held ones when there is none.

import type { Log } from '../../../../contracts/log.ts';
import type { HeldBills } from '../../../base/bills/heldBills.ts';
import type { ScreenData } from '../../../base/screenData.ts';
import type { Cart } from '../cart/cart.ts';
import { putBackHeldBill } from './heldBill.ts';
import { takeResumeRequest } from './resumeRequest.ts';

/** `heldAgain`: there was no place for it. `notKept`: and the storage refused it too. */
export type TakenOver = 'opened' | 'openedToPay' | 'heldAgain' | 'notKept';

export interface TakeOverDeps {
  readonly cart: Pick<Cart, 'view' | 'isNews' | 'restoreHeldOrder' | 'setHeldBill'>;
  readonly heldBills: HeldBills;
  /** Puts an empty bill in the place of the one on the screen, which stays open beside it. False when no more can be open. */
  readonly openTab: () => boolean;
  readonly log: Log;
}

/** Null when no held bill came with the way to the screen. Whoever opened it stores the tab's bill at once: until then the cart alone has it. */
export function takeOverHeldBill(screenData: ScreenData<'billing'>, deps: TakeOverDeps): TakenOver | null {
  const { cart, heldBills, openTab, log } = deps;
  const request = takeResumeRequest(screenData, cart);
  if (!request) return null;
  if (cart.view().items.length === 0 || openTab()) {
    cart.restoreHeldOrder(request.bill);
    cart.setHeldBill(null); // here a bill waits in its tab, and is never held under its old number
    return request.payNow ? 'openedToPay' : 'opened';
  }
  try {
    heldBills.saveHeldBills(putBackHeldBill(heldBills.loadHeldBills(), request.bill));
    return 'heldAgain';
  } catch (error) {
    log('held.notPutBack', { error: String(error) });
    return 'notKept';
  }
}
