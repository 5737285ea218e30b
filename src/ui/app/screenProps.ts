import type { OnNavigate } from '../base/screenData.ts';

export interface SignOutOptions {
  /** The screen that asks has a bill open that the cart doesn't hold. */
  readonly currentBillOpen?: boolean;
}

/** What every screen is given. */
export interface ScreenProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: (options?: SignOutOptions) => void;
}
