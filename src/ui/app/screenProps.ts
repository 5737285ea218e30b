import type { JsonRecord } from '../../rules/values.ts';

export interface SignOutOptions {
  /** The screen that asks has a bill open that the cart doesn't hold. */
  readonly currentBillOpen?: boolean;
}

/** What every screen is given. */
export interface ScreenProps {
  /** `isShiftOpen`: the screen has just seen it, so that the next one waits for no answer. */
  readonly onNavigate: (screen: string, data?: Readonly<JsonRecord>, isShiftOpen?: boolean) => void;
  readonly onLogout: (options?: SignOutOptions) => void;
}

/** What was handed over with the way to a screen; the same object as long as that screen shows. */
export interface WithScreenData {
  readonly screenData: Readonly<JsonRecord>;
}
