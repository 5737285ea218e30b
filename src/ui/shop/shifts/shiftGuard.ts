// Selling and paying out need an open drawer. Who lacks one is sent to open it, and comes back to where he was.

import type { HandedOver, ScreenToOpen } from '../../base/screenData.ts';
import { ScreenId } from '../../base/screenId.ts';

/** Where somebody goes on after the drawer is open. */
export interface ReturnRecord {
  readonly screen: ScreenId;
  readonly data: HandedOver;
}

export interface ShiftGuardOptions {
  /** Null: nowhere. Without it the screen that asks. */
  readonly returnTo?: ScreenToOpen | null;
  /** Of what is said to somebody without a shift. */
  readonly messageKey?: 'shift.startShiftToSell' | 'shift.startShiftForMoney';
}

/** Runs the action while a shift is open, else asks for one. */
export type RequireShift = (action: () => void, options?: ShiftGuardOptions) => void;

const SHIFT_SCREENS: ReadonlySet<string> = new Set([
  ScreenId.BILLING,
  ScreenId.COUNTER_BILLING,
  ScreenId.PAYMENT,
  ScreenId.REFUND,
]);
const NO_RETURN_SCREENS: ReadonlySet<string> = new Set([
  ScreenId.SHIFT,
  ScreenId.LOGIN,
  ScreenId.SELECTION,
  ScreenId.PAYMENT_SUCCESS,
]);

export const needsOpenShift = (screen: string): boolean => SHIFT_SCREENS.has(screen);

export const returnTargetOf = (screen: ScreenId, data: HandedOver = {}): ReturnRecord | null =>
  NO_RETURN_SCREENS.has(screen) ? null : { screen, data };
