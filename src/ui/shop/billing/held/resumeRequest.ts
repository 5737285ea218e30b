import type { HeldBill } from '../../../base/bills/storedBills.ts';
import type { ScreenData } from '../../../base/screenData.ts';
import type { Cart } from '../cart/cart.ts';

export interface ResumeRequest {
  readonly bill: HeldBill;
  /** Opened to be paid at once. */
  readonly payNow: boolean;
}

/** The held bill with which a selling screen was opened, already taken off the list. Null when there is none, or when it was taken before. */
export function takeResumeRequest(screenData: ScreenData<'billing'>, cart: Pick<Cart, 'isNews'>): ResumeRequest | null {
  const { resumeOrder: bill, payNow = false } = screenData;
  return bill && cart.isNews(screenData) ? { bill, payNow } : null;
}
