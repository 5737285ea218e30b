import { HomeLayoutType } from '../../base/settings/businessSettings.ts';
import { Sheet } from '../../frame/pages/Sheet.tsx';
import { Select } from '../../kit/choices/Select.tsx';
import { SettingsRow } from '../../kit/choices/SettingsRow.tsx';
import { ToggleSwitch } from '../../kit/choices/ToggleSwitch.tsx';
import { ReadOnly } from '../../kit/data/ReadOnly.tsx';
import { NumberInput } from '../../kit/fields/NumberInput.tsx';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { MAX_REDIRECT_SECONDS } from './billingLayout.ts';
import type { BillingLayoutDesk, BillingLayoutView } from './billingLayoutDesk.ts';
import { More } from './More.tsx';

export interface WholeBusinessCardProps {
  readonly desk: BillingLayoutDesk;
  readonly view: BillingLayoutView;
  readonly mayEdit: boolean;
}

const DESIGNS = ['1', '2', '3', '4', '5'] as const;

/** Settings that the server stores for all tills of the shop. */
export function WholeBusinessCard({ desk, view: { layout, seconds, isReady }, mayEdit }: WholeBusinessCardProps) {
  const { t } = useLanguage();
  const isGrid = layout.homeScreenLayoutType === HomeLayoutType.GRID;
  const redirects = layout.autoRedirectSeconds > 0;
  type Switch = 'showPriceOnCard' | 'showStockOnCard' | 'showBarcodeOnCard' | 'cartShowUnit' | 'cartShowSku' | 'cartShowBarcode';
  const row = (field: Switch, label: string, helpText: string) => (
    <SettingsRow key={field} label={label} helpText={helpText}>
      <ToggleSwitch checked={layout[field]} onChange={(on) => desk.set({ [field]: on })} />
    </SettingsRow>
  );
  return (
    <ReadOnly
      on={!mayEdit}
      note={t('settingsScreens.wholeBusinessLocked')}
      notice={mayEdit && !isReady && <ErrorAlert kind="warning">{t('settingsScreens.notReady')}</ErrorAlert>}
    >
      <Sheet title={t('settingsScreens.wholeBusinessTitle')} note={t('settingsScreens.wholeBusinessHelp')} flush>
        <SettingsRow label={t('settingsScreens.salesLayout')} helpText={t('settingsScreens.salesLayoutHelp')}>
          <Select
            value={isGrid ? 'grid' : 'list'}
            onChange={(chosen) =>
              desk.set({ homeScreenLayoutType: chosen === 'grid' ? HomeLayoutType.GRID : HomeLayoutType.LIST })
            }
            options={[
              { value: 'grid', text: t('settings.layoutGrid') },
              { value: 'list', text: t('settings.layoutList') },
            ]}
            disabled={!mayEdit}
          />
        </SettingsRow>
        {isGrid && [
          row('showPriceOnCard', t('settings.showPriceOnCard'), t('settings.showPriceOnCardHelp')),
          row('showStockOnCard', t('settings.showStockOnCard'), t('settings.showStockOnCardHelp')),
          row('showBarcodeOnCard', t('settings.showBarcodeOnCard'), t('settings.showBarcodeOnCardHelp')),
        ]}
        {row('cartShowUnit', t('settings.showUnitInCart'), t('settings.showUnitInCartHelp'))}
        {isGrid && [
          row('cartShowSku', t('settings.showSkuInCart'), t('settings.showSkuInCartHelp')),
          row('cartShowBarcode', t('settings.showBarcodeInCart'), t('settings.showBarcodeInCartHelp')),
        ]}
        {isGrid && (
          <SettingsRow
            label={t('settings.showPaymentSuccessScreen')}
            helpText={t('settings.showPaymentSuccessScreenHelp')}
            beside={<More about={t('settings.showPaymentSuccessScreen')}>{t('settings.showPaymentSuccessScreenNote')}</More>}
          >
            <ToggleSwitch checked={layout.showPaymentSuccess} onChange={(on) => desk.set({ showPaymentSuccess: on })} />
          </SettingsRow>
        )}
        {isGrid && layout.showPaymentSuccess && (
          <>
            <SettingsRow
              label={t('settings.autoRedirectAfterPayment')}
              helpText={t('settings.autoRedirectAfterPaymentHelp')}
              beside={
                <>
                  <More about={t('settings.autoRedirectAfterPayment')}>{t('settings.autoRedirectAfterPaymentNote')}</More>
                  {redirects && (
                    <span className="seconds">
                      <NumberInput
                        kind="count"
                        size="form"
                        aria-label={t('settings.autoRedirectAfterPayment')}
                        min={1}
                        max={MAX_REDIRECT_SECONDS}
                        unit={t('settings.secondsAbbr')}
                        value={seconds}
                        onChange={desk.typeSeconds}
                        onBlur={desk.settleSeconds}
                        onKeyDown={(event) => event.key === 'Enter' && event.currentTarget.blur()}
                      />
                    </span>
                  )}
                </>
              }
            >
              <ToggleSwitch checked={redirects} onChange={desk.switchRedirect} />
            </SettingsRow>
            <SettingsRow
              label={t('settings.paymentSuccessScreen')}
              helpText={t('settings.paymentSuccessScreenHelp')}
              beside={<More about={t('settings.paymentSuccessScreen')}>{t('settings.paymentSuccessScreenNote')}</More>}
            >
              <Select
                value={String(layout.paymentSuccessDesign)}
                onChange={(design) => desk.set({ paymentSuccessDesign: Number(design) })}
                options={DESIGNS.map((design) => ({ value: design, text: t(`settingsScreens.design${design}`) }))}
                disabled={!mayEdit}
              />
            </SettingsRow>
          </>
        )}
        {!isGrid && (
          <SettingsRow
            label={t('settings.changeDueDisplay')}
            helpText={t('settings.changeDueDisplayHelp')}
            beside={<More about={t('settings.changeDueDisplay')}>{t('settings.changeDueDisplayNote')}</More>}
          >
            <Select
              value={layout.changeDueToast ? 'toast' : 'banner'}
              onChange={(chosen) => desk.set({ changeDueToast: chosen === 'toast' })}
              options={[
                { value: 'banner', text: t('settings.changeDueBanner') },
                { value: 'toast', text: t('settingsScreens.changeDueToast') },
              ]}
              disabled={!mayEdit}
            />
          </SettingsRow>
        )}
      </Sheet>
    </ReadOnly>
  );
}
