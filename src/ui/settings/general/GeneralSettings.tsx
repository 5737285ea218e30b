import { useOutcomeToast } from '../../base/outcome/useOutcomeToast.tsx';
import { useShop } from '../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../base/screenData.ts';
import { ScreenId } from '../../base/screenId.ts';
import type { GeneralSettings as Settings } from '../../base/settings/generalSettings.ts';
import { useDesk } from '../../base/useDesk.tsx';
import { Sheet } from '../../frame/pages/Sheet.tsx';
import { UntilRead } from '../../frame/pages/UntilRead.tsx';
import { SettingsLayout } from '../../frame/SettingsLayout.tsx';
import { Select } from '../../kit/choices/Select.tsx';
import { SettingsRow } from '../../kit/choices/SettingsRow.tsx';
import { ToggleSwitch } from '../../kit/choices/ToggleSwitch.tsx';
import { SettingsSkeleton } from '../../kit/skeletons/SettingsSkeleton.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { useAuth } from '../../session/auth/AuthProvider.tsx';
import { createGeneralDesk } from './generalDesk.ts';
import { MoneyCard } from './MoneyCard.tsx';
import { PrefixCard } from './PrefixCard.tsx';
import { RoundOffPreview } from './RoundOffPreview.tsx';
import './general.css';

export interface GeneralSettingsProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
}

type Switch = { [Field in keyof Settings]: Settings[Field] extends boolean ? Field : never }[keyof Settings];

/** The page "General": money, dates and sales options of the whole business, the same on all its tills. */
export default function GeneralSettings({ onNavigate, onLogout }: GeneralSettingsProps) {
  const { t } = useLanguage();
  const { hasPermission } = useAuth();
  const mayEdit = hasPermission('ACCESS_BUSINESS_EDIT');
  const shop = useShop();
  const [desk, view] = useDesk(() => createGeneralDesk(shop));
  useOutcomeToast(desk);
  const { state, settings } = view;
  const row = (field: Switch, label: string, helpText: string) => (
    <SettingsRow label={label} helpText={helpText}>
      <ToggleSwitch checked={settings[field]} onChange={(on) => void desk.set({ [field]: on })} />
    </SettingsRow>
  );

  return (
    <SettingsLayout
      activeScreen={ScreenId.SETTINGS_GENERAL}
      title={t('sidebar.settingsMenu.general')}
      onNavigate={onNavigate}
      onLogout={onLogout}
      readOnly={!mayEdit && state === 'ready'}
    >
      <div className="general-settings">
        <UntilRead
          state={state}
          skeleton={<SettingsSkeleton sections={3} togglesPerSection={3} />}
          failed="settings.failedLoadSettings"
          onRetry={() => void desk.load()}
        >
          <MoneyCard desk={desk} view={view} mayEdit={mayEdit} />
          <PrefixCard mayEdit={mayEdit} />
          <Sheet title={t('settingsScreens.cardRoundOff')} flush>
            <RoundOffPreview
              value={settings.roundOffMode}
              onChange={(roundOffMode) => void desk.set({ roundOffMode })}
              disabled={!mayEdit}
            />
          </Sheet>
          <Sheet title={t('settingsScreens.cardNotification')} flush>
            <SettingsRow label={t('settings.salesReportFrequency')} helpText={t('settings.salesReportFrequencyHelp')}>
              <Select
                value={String(settings.salesReportFrequency)}
                onChange={(frequency) => void desk.set({ salesReportFrequency: Number(frequency) })}
                options={[
                  { value: '0', text: t('settings.freqNone') },
                  { value: '1', text: t('settings.freqDaily') },
                  { value: '2', text: t('settings.freqWeekly') },
                  { value: '3', text: t('settings.freqMonthly') },
                ]}
                disabled={!mayEdit}
              />
            </SettingsRow>
          </Sheet>
          <Sheet title={t('settingsScreens.cardFeatures')} flush>
            {shop.settings.isRestaurantBusiness() &&
              row('enableDiningOption', t('settings.enableDiningOption'), t('settings.enableDiningOptionHelp'))}
            {row('enableSaveOrder', t('settings.openBillsSetting'), t('settings.openBillsSettingHelp'))}
            {row('enableScanBarCode', t('settings.scanBarCode'), t('settings.scanBarCodeHelp'))}
            {row('barCodeRequired', t('settings.barCodeRequired'), t('settings.barCodeRequiredHelp'))}
            {row('skuCodeRequired', t('settings.skuCodeRequired'), t('settings.skuCodeRequiredHelp'))}
          </Sheet>
          <Sheet title={t('settingsScreens.cardStock')} flush>
            {row('enableUseLowStockNotification', t('settings.lowStockNotification'), t('settings.lowStockNotificationHelp'))}
            {row('enableNegativeStockAlert', t('settings.allowOutOfStockSelling'), t('settings.allowOutOfStockSellingHelp'))}
          </Sheet>
        </UntilRead>
      </div>
    </SettingsLayout>
  );
}
