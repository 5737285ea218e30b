// Switches to another shop of the account. Items of the current shop that were not uploaded may block the switch; then the user has to
// decide about them, and the switch is tried again.

import type { HandoverState } from '../../../contracts/handover.ts';
import type { Log } from '../../../contracts/log.ts';
import type { Business } from '../../../rules/session/businesses.ts';
import { ApiError } from '../../base/api/apiError.ts';
import { createView, type Desk } from '../../base/desk.ts';
import type { AuthActions } from '../auth/auth.ts';
import { handoverOf } from '../handover/handoverIn.ts';

export interface ShopSwitchView {
  readonly busy: boolean;
  /** The server's reason, which may be an empty text; null when nothing has failed. */
  readonly refusal: string | null;
  readonly handover: HandoverState | null;
}

export interface ShopSwitch extends Desk<ShopSwitchView> {
  /** Resolves to true when that shop is open. */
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
