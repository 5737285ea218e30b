import { useShop } from '../../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../../base/screenData.ts';
import { ScreenId } from '../../../base/screenId.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { NotLoaded } from '../../../frame/pages/NotLoaded.tsx';
import { SettingsLayout } from '../../../frame/SettingsLayout.tsx';
import { SettingsSkeleton } from '../../../kit/skeletons/SettingsSkeleton.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import { onlineOrderRightsOf } from '../orderRights.ts';
import { AlertCard } from './AlertCard.tsx';
import { OnlineOrderIntakeCard } from './OnlineOrderIntakeCard.tsx';
import { StorefrontCard } from './StorefrontCard.tsx';
import { StorePreviewDialog } from './StorePreviewDialog.tsx';
import { createStorefrontDesk } from './storefrontDesk.ts';
import './storeSettings.css';

export interface OnlineStoreSettingsProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
}

/** "Online store" in the settings: the page on which customers order, and how the shop takes their orders. */
export default function OnlineStoreSettings({ onNavigate, onLogout }: OnlineStoreSettingsProps) {
  const { t } = useLanguage();
  const { hasPermission } = useAuth();
  const mayEdit = hasPermission('ACCESS_BUSINESS_EDIT');
  const { canView, canManage } = onlineOrderRightsOf(hasPermission);
  const shop = useShop();
  const [desk, view] = useDesk(() => createStorefrontDesk(shop));
  const { store, notLoaded, preview } = view;
  return (
    <SettingsLayout
      activeScreen={ScreenId.SETTINGS_ONLINE_STORE}
      title={t('settings.onlineStore')}
      onNavigate={onNavigate}
      onLogout={onLogout}
      readOnly={!mayEdit && store !== null}
    >
      <div className="store-settings">
        {!store && !notLoaded && <SettingsSkeleton sections={2} togglesPerSection={3} />}
        {notLoaded && <NotLoaded why={notLoaded} onRetry={() => void desk.load()} />}
        {store && <StorefrontCard desk={desk} view={view} store={store} mayEdit={mayEdit} onNavigate={onNavigate} />}
        {store && canView && <OnlineOrderIntakeCard canManage={canManage} onNavigate={onNavigate} />}
        {store && canView && <AlertCard />}
      </div>
      {preview && <StorePreviewDialog preview={preview} onClose={desk.closePreview} />}
    </SettingsLayout>
  );
}
