// Going over to another shop of the account. Items that this one has yet to upload may stand in the way; then the choice about them comes
// first, and the switch is tried again.

import type { HandoverState } from '../../../contracts/handover.ts';
import type { Log } from '../../../contracts/log.ts';
import type { Business } from '../../../rules/session/businesses.ts';
import { ApiError } from '../../base/api/apiError.ts';
import { createView, type Desk } from '../../base/desk.ts';
import type { AuthActions } from '../auth/auth.ts';
import { handoverOf } from '../handover/handoverIn.ts';

export interface ShopSwitchView {
  readonly busy: boolean;
  /** In the words of whoever refused, which may be none; null when nothing went wrong. */
  readonly refusal: string | null;
  readonly handover: HandoverState | null;
}

export interface ShopSwitch extends Desk<ShopSwitchView> {
  /** True when that shop is at hand. */
  switchTo(business: Business): Promise<boolean>;
  forget(): void;
}

const AT_REST: ShopSwitchView = Object.freeze({ busy: false, refusal: null, handover: null });

export function createShopSwitch(select: AuthActions['handleSelectBusiness'], log: Log): ShopSwitch {
  const { change, ...shown } = createView<ShopSwitchView>(AT_REST);
  return Object.freeze<ShopSwitch>({
    ...shown,
    async switchTo(business) {
      if (shown.view().busy) return false;
      change({ ...AT_REST, busy: true });
      try {
        await select(business);
        change({ busy: false });
        return true;
      } catch (error) {
        log('session.switchFailed', { error: String(error) });
        const handover = handoverOf(error);
        change({ busy: false, handover, refusal: handover ? null : error instanceof ApiError ? error.message : '' });
        return false;
      }
    },
    forget: () => change(AT_REST),
  });
}
