import type { HeldBill } from '../../../base/bills/storedBills.ts';
import type { ScreenData } from '../../../base/screenData.ts';
import type { Cart } from '../cart/cart.ts';

export interface ResumeRequest {
  readonly bill: HeldBill;
  /** Opened to be paid at once. */
  readonly payNow: boolean;
}

/** The held bill that came with the way to a selling screen; it is in no list any more. Null when there is none, or it was taken already. */
export function takeResumeRequest(screenData: ScreenData<'billing'>, cart: Pick<Cart, 'isNews'>): ResumeRequest | null {
  const { resumeOrder: bill, payNow = false } = screenData;
  return bill && cart.isNews(screenData) ? { bill, payNow } : null;
}
