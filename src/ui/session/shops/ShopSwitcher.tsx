import { BusinessSwitchMode, businessSwitchMode, SWITCHER_SEARCH_MIN } from '../../base/businessSwitchMode.ts';
import type { OnNavigate } from '../../base/screenData.ts';
import { ScreenId } from '../../base/screenId.ts';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { useAuth } from '../auth/AuthProvider.tsx';
import { BusinessSwitcher } from '../BusinessSwitcher.tsx';
import { useShopSwitch } from './useShopSwitch.tsx';

export interface ShopSwitcherProps {
  /** When given, the list ends with a link to the page of all shops. */
  readonly onNavigate?: OnNavigate;
}

/** The switcher in the bar of the back office, with the signed-in user's shops. */
export function ShopSwitcher({ onNavigate }: ShopSwitcherProps) {
  const { t } = useLanguage();
  const { businesses, selectedBusiness, hasPermission } = useAuth();
  const { isSwitching, open, around } = useShopSwitch();
  const openById = (id: string) => {
    const business = businesses.find(({ businessId }) => String(businessId) === id);
    if (business) open(business);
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
        onSwitch={openById}
        searchFrom={SWITCHER_SEARCH_MIN}
        title={t('settings.businessSwitchTitle')}
        searchPlaceholder={t('settings.businessSearch')}
        nothingFound={t('settings.businessNoMatch')}
        busy={isSwitching}
        {...(onNavigate && { all })}
      />
      {around}
    </>
  );
}
