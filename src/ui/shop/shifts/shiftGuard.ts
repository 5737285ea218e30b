// Selling and refunding need an open shift. A user without one is sent to open it, and then returns to the screen where he was.

import type { HandedOver, ScreenToOpen } from '../../base/screenData.ts';
import { ScreenId } from '../../base/screenId.ts';

/** The screen to return to once a shift is open. */
export interface ReturnRecord {
  readonly screen: ScreenId;
  readonly data: HandedOver;
}

export interface ShiftGuardOptions {
  /** Null: return to no screen. Left out: return to the screen that asked. */
  readonly returnTo?: ScreenToOpen | null;
  /** The message for a user without an open shift. */
  readonly messageKey?: 'shift.startShiftToSell' | 'shift.startShiftForMoney';
}

/** Runs the action if a shift is open; otherwise sends the user to open one. */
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
