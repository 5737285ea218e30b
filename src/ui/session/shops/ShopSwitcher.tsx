import { useMemo, useState } from 'react';
import { createPortal } from 'react-dom';
import { BusinessSwitchMode, businessSwitchMode, SEARCH_BUSINESSES_FROM } from '../../base/businessSwitchMode.ts';
import { useShop } from '../../base/ShopProvider.tsx';
import { ScreenId } from '../../base/screenId.ts';
import { useDesk } from '../../base/useDesk.tsx';
import { useLayers } from '../../kit/base/layers.tsx';
import { useAfter } from '../../kit/base/useAfter.tsx';
import { ControlledToast } from '../../kit/over/ControlledToast.tsx';
import { OverlayLoader } from '../../kit/over/OverlayLoader.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { useAuth } from '../auth/AuthProvider.tsx';
import type { Business } from '../auth/businesses.ts';
import { BusinessSwitcher } from '../BusinessSwitcher.tsx';
import { HandoverPanel } from '../handover/HandoverPanel.tsx';
import { createShopSwitch } from './shopSwitch.ts';

export interface ShopSwitcherProps {
  /** With it the list ends in the page of all shops. */
  readonly onNavigate?: (screen: ScreenId) => void;
}

/** The switcher in the bar of the back office, with the shops of whoever is signed in. */
export function ShopSwitcher({ onNavigate }: ShopSwitcherProps) {
  const { t } = useLanguage();
  const { log } = useShop();
  const { businesses, selectedBusiness, hasPermission, handleSelectBusiness } = useAuth();
  const [desk, { busy, refusal, handover }] = useDesk(() => createShopSwitch(handleSelectBusiness, log));
  const [wanted, setWanted] = useState<Business | null>(null);
  const page = useLayers()?.parentElement; // until the other shop is there, nothing of this one may be pressed
  const isSlow = useAfter(busy); // by then the menu has given the focus back, and it stays where it was when the switch is refused

  const toast = useMemo(
    () => (refusal === null ? null : { type: 'error', message: refusal || t('auth.switchFailed') }),
    [refusal, t],
  );
  const open = async (business: Business | null | undefined) => {
    if (!business) return;
    setWanted(business);
    if (await desk.switchTo(business)) location.reload(); // every screen begins anew in the other shop
  };
  const canSwitch = businessSwitchMode(businesses, hasPermission('ACCESS_BUSINESS_CREATE')) === BusinessSwitchMode.SWITCH;
  const sorted = businesses.toSorted((a, b) => a.businessName.localeCompare(b.businessName));
  const all = { text: t('settingsHome.myBusinesses'), onOpen: () => onNavigate?.(ScreenId.SETTINGS_BUSINESSES) };

  return (
    <>
      <BusinessSwitcher
        name={selectedBusiness?.businessName ?? ''}
        current={String(selectedBusiness?.businessId ?? '')}
        businesses={
          canSwitch ? sorted.map(({ businessId, businessName }) => ({ id: String(businessId), name: businessName })) : []
        }
        onSwitch={(id) => open(businesses.find(({ businessId }) => String(businessId) === id))}
        searchFrom={SEARCH_BUSINESSES_FROM}
        title={t('settings.businessSwitchTitle')}
        searchPlaceholder={t('settings.businessSearch')}
        nothingFound={t('settings.businessNoMatch')}
        busy={busy}
        {...(onNavigate && { all })}
      />
      {page && createPortal(<OverlayLoader show={isSlow} text={t('settings.businessSwitching')} />, page)}
      <ControlledToast toast={toast} onClose={desk.forget} />
      {handover && (
        <HandoverPanel state={handover} unsent={handover.counts.total} onDone={() => open(wanted)} onClose={desk.forget} />
      )}
    </>
  );
}
