import { useOutcomeToast } from '../../base/outcome/useOutcomeToast.tsx';
import { useShop } from '../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../base/screenData.ts';
import { ScreenId } from '../../base/screenId.ts';
import { useDesk } from '../../base/useDesk.tsx';
import { SettingsLayout } from '../../frame/SettingsLayout.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { useAuth } from '../../session/auth/AuthProvider.tsx';
import { createBillingLayoutDesk } from './billingLayoutDesk.ts';
import { CounterCard } from './CounterCard.tsx';
import { PinLockCard } from './PinLockCard.tsx';
import { WholeBusinessCard } from './WholeBusinessCard.tsx';
import './billingLayout.css';

export interface PosDisplaySettingsProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
}

/** "Billing layout": how the billing screens look, for the whole business and on this counter. */
export default function PosDisplaySettings({ onNavigate, onLogout }: PosDisplaySettingsProps) {
  const { t } = useLanguage();
  const { hasPermission } = useAuth();
  const shop = useShop();
  const [desk, view] = useDesk(() => createBillingLayoutDesk(shop));
  useOutcomeToast(desk);

  return (
    <SettingsLayout
      activeScreen={ScreenId.SETTINGS_POS_DISPLAY}
      title={t('sidebar.settingsMenu.billingLayout')}
      onNavigate={onNavigate}
      onLogout={onLogout}
    >
      <div className="billing-layout">
        <WholeBusinessCard desk={desk} view={view} mayEdit={hasPermission('ACCESS_BUSINESS_EDIT')} />
        <CounterCard desk={desk} view={view} />
        <PinLockCard />
      </div>
    </SettingsLayout>
  );
}
