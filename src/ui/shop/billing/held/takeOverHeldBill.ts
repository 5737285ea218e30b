// Opens a held bill at the counter: in the cart when that is empty, else in a new tab. When no tab can be opened, the bill is held again.

import type { Log } from '../../../../contracts/log.ts';
import type { HeldBills } from '../../../base/bills/heldBills.ts';
import type { ScreenData } from '../../../base/screenData.ts';
import type { Cart } from '../cart/cart.ts';
import { putBackHeldBill } from './heldBill.ts';
import { takeResumeRequest } from './resumeRequest.ts';

/** `heldAgain`: no tab could be opened. `notKept`: nor could the bill be stored among the held ones again. */
export type TakenOver = 'opened' | 'openedToPay' | 'heldAgain' | 'notKept';

export interface TakeOverDeps {
  readonly cart: Pick<Cart, 'view' | 'isNews' | 'restoreHeldOrder' | 'setHeldBill'>;
  readonly heldBills: HeldBills;
  /** Shows an empty bill in a new tab. False when no tab can be opened. */
  readonly openTab: () => boolean;
  readonly log: Log;
}

/** Null when the screen was opened without a held bill. The caller has to store the tab's bill at once: until then only the cart has it. */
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
