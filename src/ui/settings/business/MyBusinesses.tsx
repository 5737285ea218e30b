import { Plus, Store } from 'lucide-react';
import { useState } from 'react';
import { BusinessSwitchMode, businessSwitchMode } from '../../base/businessSwitchMode.ts';
import type { OnNavigate } from '../../base/screenData.ts';
import { ScreenId } from '../../base/screenId.ts';
import { Sheet } from '../../frame/pages/Sheet.tsx';
import { SettingsLayout } from '../../frame/SettingsLayout.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { useToast } from '../../kit/over/ToastProvider.tsx';
import { Badge } from '../../kit/says/Badge.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { useAuth } from '../../session/auth/AuthProvider.tsx';
import { useShopSwitch } from '../../session/shops/useShopSwitch.tsx';
import { NewBusinessDialog } from './NewBusinessDialog.tsx';
import './business.css';

export interface MyBusinessesProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
}

/** The user's shops: opens another one, or adds one. */
export default function MyBusinesses({ onNavigate, onLogout }: MyBusinessesProps) {
  const { t } = useLanguage();
  const { showToast } = useToast();
  const { businesses, selectedBusiness, hasPermission } = useAuth();
  const { isSwitching, open, around } = useShopSwitch();
  const [isAdding, setIsAdding] = useState(false);
  const mayAdd = hasPermission('ACCESS_BUSINESS_CREATE');
  const canSwitch = businessSwitchMode(businesses, mayAdd) === BusinessSwitchMode.SWITCH;
  const sorted = businesses.toSorted((a, b) => a.businessName.localeCompare(b.businessName));

  return (
    <SettingsLayout
      activeScreen={ScreenId.SETTINGS_BUSINESSES}
      title={t('settings.myBusinesses')}
      onNavigate={onNavigate}
      onLogout={onLogout}
    >
      <Sheet
        flush
        title={t('settings.businessCount', { count: businesses.length })}
        end={
          mayAdd && (
            <Button kind="outline" size="form" onClick={() => setIsAdding(true)}>
              <Plus />
              {t('settings.addBusiness')}
            </Button>
          )
        }
      >
        <ul className="my-businesses">
          {sorted.map((business) => {
            const { businessId, businessName } = business;
            const isCurrent = businessId === selectedBusiness?.businessId;
            return (
              <li key={businessId} aria-current={isCurrent || undefined}>
                <Store />
                <b dir="auto">{businessName}</b>
                {isCurrent && <Badge kind="success">{t('settings.businessCurrent')}</Badge>}
                {!isCurrent && canSwitch && (
                  <Button
                    kind="outline"
                    size="form"
                    busy={isSwitching}
                    aria-label={`${t('settings.businessOpen')}: ${businessName}`}
                    onClick={() => open(business)}
                  >
                    {t('settings.businessOpen')}
                  </Button>
                )}
              </li>
            );
          })}
        </ul>
      </Sheet>
      {around}
      {isAdding && (
        <NewBusinessDialog
          onClose={() => setIsAdding(false)}
          onAdded={({ businessName }) => {
            setIsAdding(false);
            showToast('success', t('settings.businessAdded', { name: businessName }));
          }}
        />
      )}
    </SettingsLayout>
  );
}
