import { type ReactNode, useMemo, useState } from 'react';
import { createPortal } from 'react-dom';
import type { Business } from '../../../rules/session/businesses.ts';
import { useShop } from '../../base/ShopProvider.tsx';
import { useDesk } from '../../base/useDesk.tsx';
import { useLayers } from '../../kit/base/layers.tsx';
import { useAfter } from '../../kit/base/useAfter.tsx';
import { ControlledToast } from '../../kit/over/ControlledToast.tsx';
import { OverlayLoader } from '../../kit/over/OverlayLoader.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { useAuth } from '../auth/AuthProvider.tsx';
import { HandoverPanel } from '../handover/HandoverPanel.tsx';
import { createShopSwitch } from './shopSwitch.ts';

export interface ShopSwitching {
  readonly isSwitching: boolean;
  readonly open: (business: Business) => void;
  /** Shows the progress, and the question about items that block the switch. */
  readonly around: ReactNode;
}

/** Switches to another shop of the account, for all screens that offer it. */
export function useShopSwitch(): ShopSwitching {
  const { t } = useLanguage();
  const { log } = useShop();
  const { handleSelectBusiness } = useAuth();
  const [desk, { busy, refusal, handover }] = useDesk(() => createShopSwitch(handleSelectBusiness, log));
  const [wanted, setWanted] = useState<Business | null>(null);
  const page = useLayers()?.parentElement; // disabled until the other shop is open
  const isSlow = useAfter(busy); // by then the menu has returned the focus, and it can be restored when the switch is refused

  const toast = useMemo(
    () => (refusal === null ? null : { type: 'error', message: refusal || t('auth.switchFailed') }),
    [refusal, t],
  );
  const switchTo = async (business: Business) => {
    setWanted(business);
    if (await desk.switchTo(business)) location.reload(); // every screen begins anew in the other shop
  };
  return {
    isSwitching: busy,
    open: (business) => void switchTo(business),
    around: (
      <>
        {page && createPortal(<OverlayLoader show={isSlow} text={t('settings.businessSwitching')} />, page)}
        <ControlledToast toast={toast} onClose={desk.forget} />
        {handover && (
          <HandoverPanel
            state={handover}
            unsent={handover.counts.total}
            onDone={() => wanted && void switchTo(wanted)}
            onClose={desk.forget}
          />
        )}
      </>
    ),
  };
}
