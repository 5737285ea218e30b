import { useOutcomeToast } from '../../../../base/outcome/useOutcomeToast.tsx';
import { paperSizeByKey } from '../../../../base/receipt/receiptForms.ts';
import { useShop } from '../../../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../../../base/screenData.ts';
import { ScreenId } from '../../../../base/screenId.ts';
import { useDesk } from '../../../../base/useDesk.tsx';
import { SettingsLayout } from '../../../../frame/SettingsLayout.tsx';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../../session/auth/AuthProvider.tsx';
import { ReceiptPreview } from '../preview/ReceiptPreview.tsx';
import { TestPrintButton } from '../preview/TestPrintButton.tsx';
import { useSampleReceipt } from '../preview/useSampleReceipt.tsx';
import { BluetoothCard } from './BluetoothCard.tsx';
import { CounterPrintingCard } from './CounterPrintingCard.tsx';
import { PrinterCard } from './PrinterCard.tsx';
import { createPrintersDesk } from './printersDesk.ts';
import { SpacingCard } from './SpacingCard.tsx';
import '../receiptSettings.css';

export interface ReceiptTemplateScreenProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
}

/** "Printers": how and where this computer prints its receipts. */
export default function ReceiptTemplateScreen({ onNavigate, onLogout }: ReceiptTemplateScreenProps) {
  const { t } = useLanguage();
  const { hasPermission } = useAuth();
  const mayEdit = hasPermission('ACCESS_BUSINESS_EDIT');
  const shop = useShop();
  const [desk, view] = useDesk(() => createPrintersDesk(shop));
  useOutcomeToast(desk);
  const { settings, endLines } = view;
  const sample = useSampleReceipt(settings);
  const bridge = shop.bridge();

  return (
    <SettingsLayout
      activeScreen={ScreenId.RECEIPT_TEMPLATE}
      title={t('sidebar.settingsMenu.printers')}
      onNavigate={onNavigate}
      onLogout={onLogout}
      actions={<TestPrintButton sample={sample} onProblem={desk.refuse} />}
      preview={
        <ReceiptPreview {...sample} settings={settings} receiptSize={paperSizeByKey(settings.receiptWidth)} endLines={endLines} />
      }
    >
      <div className="receipt-settings">
        {mayEdit && (
          <div className="elsewhere">
            <p className="lead">{t('settingsScreens.contentHint')}</p>
            <Button kind="outline" size="form" onClick={() => onNavigate(ScreenId.SETTINGS_RECEIPT)}>
              {t('settingsScreens.openReceipt')}
            </Button>
          </div>
        )}
        {bridge && <PrinterCard bridge={bridge} />}
        <BluetoothCard />
        <CounterPrintingCard desk={desk} view={view} />
        <SpacingCard desk={desk} view={view} mayEdit={mayEdit} />
      </div>
    </SettingsLayout>
  );
}
