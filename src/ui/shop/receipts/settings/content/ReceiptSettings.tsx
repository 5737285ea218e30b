import { useDeferredValue } from 'react';
import { useOutcomeToast } from '../../../../base/outcome/useOutcomeToast.tsx';
import { paperSizeByKey } from '../../../../base/receipt/receiptForms.ts';
import { useShop } from '../../../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../../../base/screenData.ts';
import { ScreenId } from '../../../../base/screenId.ts';
import { useDesk } from '../../../../base/useDesk.tsx';
import { Sheet } from '../../../../frame/pages/Sheet.tsx';
import { UntilRead } from '../../../../frame/pages/UntilRead.tsx';
import { SettingsLayout } from '../../../../frame/SettingsLayout.tsx';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { Select } from '../../../../kit/choices/Select.tsx';
import { SettingsRow } from '../../../../kit/choices/SettingsRow.tsx';
import { Field } from '../../../../kit/fields/Field.tsx';
import { TextArea } from '../../../../kit/fields/TextArea.tsx';
import { SettingsSkeleton } from '../../../../kit/skeletons/SettingsSkeleton.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../../session/auth/AuthProvider.tsx';
import { ReceiptPreview } from '../preview/ReceiptPreview.tsx';
import { TestPrintButton } from '../preview/TestPrintButton.tsx';
import { useSampleReceipt } from '../preview/useSampleReceipt.tsx';
import { LogoCard } from './LogoCard.tsx';
import { createReceiptSettingsDesk } from './receiptSettingsDesk.ts';
import { SwitchRows } from './SwitchRows.tsx';
import { TextCard } from './TextCard.tsx';
import '../receiptSettings.css';

export interface ReceiptSettingsProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
}

const LONGEST_TERMS = 2000; // characters

/** "Receipt" in the settings: what is printed on every bill of the business. */
export default function ReceiptSettings({ onNavigate, onLogout }: ReceiptSettingsProps) {
  const { t } = useLanguage();
  const { hasPermission } = useAuth();
  const mayEdit = hasPermission('ACCESS_BUSINESS_EDIT');
  const shop = useShop();
  const [desk, view] = useDesk(() => createReceiptSettingsDesk(shop));
  useOutcomeToast(desk);
  const { state, settings } = view;
  const shown = useDeferredValue(settings); // typing doesn't wait until the receipt is drawn
  const sample = useSampleReceipt(shown);

  const texts = { desk, view, mayEdit };
  const switches = { desk, settings };
  const preview = (
    <>
      <ReceiptPreview {...sample} settings={shown} receiptSize={paperSizeByKey(shown.receiptWidth)} />
      <Sheet>
        <div className="printer-hint">
          <p>{t('settingsScreens.printerHint')}</p>
          <Button kind="outline" size="form" onClick={() => onNavigate(ScreenId.RECEIPT_TEMPLATE)}>
            {t('settingsScreens.openPrinters')}
          </Button>
          <TestPrintButton sample={sample} onProblem={desk.refuse} />
        </div>
      </Sheet>
    </>
  );

  return (
    <SettingsLayout
      activeScreen={ScreenId.SETTINGS_RECEIPT}
      title={t('sidebar.settingsMenu.receipt')}
      onNavigate={onNavigate}
      onLogout={onLogout}
      readOnly={!mayEdit && state === 'ready'}
      preview={state === 'ready' && preview}
    >
      <div className="receipt-settings">
        <UntilRead
          state={state}
          skeleton={<SettingsSkeleton sections={4} togglesPerSection={4} />}
          failed="settings.failedLoadReceipt"
          onRetry={() => void desk.load()}
        >
          <p className="lead">{t('settingsScreens.switchesSaveAtOnce')}</p>
          <TextCard {...texts} title={t('settingsScreens.cardTitle')} texts={['receiptTitle']}>
            <div className="typed">
              <TextArea
                rows={2}
                aria-label={t('settingsScreens.cardTitle')}
                placeholder={t('settings.receiptTitlePlaceholder')}
                value={settings.receiptTitle}
                onChange={(text) => desk.type('receiptTitle', text)}
              />
            </div>
          </TextCard>
          <LogoCard desk={desk} logo={settings.businessLogo} isBusy={view.isSavingLogo} mayEdit={mayEdit} />
          <Sheet title={t('settingsScreens.cardBusiness')} flush>
            <SwitchRows {...switches} card="business" />
          </Sheet>
          <Sheet title={t('settingsScreens.cardOrder')} flush>
            <SettingsRow label={t('settings.showOrderBarCode')} helpText={t('settings.showOrderBarCodeHelp')}>
              <Select
                value={String(settings.showOrderBarCode)}
                onChange={(code) => void desk.set({ showOrderBarCode: Number(code) })}
                options={[
                  { value: '0', text: t('settings.none') },
                  { value: '1', text: t('settings.barcodeBarCode') },
                  { value: '2', text: t('settings.barcodeQRCode') },
                ]}
                disabled={!mayEdit}
              />
            </SettingsRow>
            <SwitchRows {...switches} card="order" />
          </Sheet>
          <Sheet title={t('settingsScreens.cardCustomer')} flush>
            <SwitchRows {...switches} card="customer" />
          </Sheet>
          <Sheet title={t('settingsScreens.cardItems')} flush>
            <SwitchRows {...switches} card="items" />
          </Sheet>
          <TextCard {...texts} title={t('settingsScreens.cardFooter')} texts={['footer', 'termsAndConditions']}>
            <SwitchRows {...switches} card="footer" />
            <div className="typed">
              <Field label={t('settings.footerText')}>
                <TextArea
                  rows={2}
                  placeholder={t('settings.footerTextPlaceholder')}
                  value={settings.footer}
                  onChange={(text) => desk.type('footer', text)}
                />
              </Field>
              <Field label={t('settingsScreens.termsTitle')} help={t('receipt.tcHelp')}>
                <TextArea
                  rows={4}
                  maxLength={LONGEST_TERMS}
                  placeholder={t('receipt.tcPlaceholder')}
                  value={settings.termsAndConditions}
                  onChange={(text) => desk.type('termsAndConditions', text)}
                />
              </Field>
            </div>
          </TextCard>
        </UntilRead>
      </div>
    </SettingsLayout>
  );
}
