import type { OnNavigate } from '../base/screenData.ts';

export interface SignOutOptions {
  /** True when the calling screen has an open bill that is not in the cart. */
  readonly currentBillOpen?: boolean;
}

export interface ScreenProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: (options?: SignOutOptions) => void;
}
