import { useState, useSyncExternalStore } from 'react';
import { Sheet } from '../../../../frame/pages/Sheet.tsx';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { SettingsRow } from '../../../../kit/choices/SettingsRow.tsx';
import { useToast } from '../../../../kit/over/ToastProvider.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { useBluetoothPrinter } from '../../../../printing/bluetooth/BluetoothProvider.tsx';

/** Left out where the page can't look for Bluetooth printers by itself. */
export function BluetoothCard() {
  const { t } = useLanguage();
  const { showToast } = useToast();
  const printer = useBluetoothPrinter();
  const { status, deviceName } = useSyncExternalStore(printer.subscribe, printer.view);
  const [isConnecting, setConnecting] = useState(false);
  if (!printer.isSupported) return null;
  const isConnected = status === 'connected';

  async function connect() {
    setConnecting(true);
    const { success, error, deviceName: name } = await printer.connect();
    setConnecting(false);
    if (success) showToast('success', t('receipt.connectedTo', { name: name || t('receipt.printer') }));
    else showToast('error', error ?? t('receipt.notConnected'));
  }
  function disconnect() {
    printer.disconnect();
    showToast('success', t('receipt.printerDisconnected'));
  }

  return (
    <Sheet title={t('receipt.bluetoothPrinter')} flush>
      <SettingsRow
        label={
          isConnected ? t('receipt.connectedName', { name: deviceName || t('receipt.printerCap') }) : t('receipt.notConnected')
        }
        helpText={t(isConnected ? 'receipt.btSilentHelp' : 'receipt.btConnectHelp')}
      >
        {isConnected ? (
          <Button kind="outline" size="form" danger onClick={disconnect}>
            {t('receipt.disconnect')}
          </Button>
        ) : (
          <Button
            kind="outline"
            size="form"
            busy={isConnecting}
            busyText={t('receipt.connecting')}
            onClick={() => void connect()}
          >
            {t('receipt.connectPrinter')}
          </Button>
        )}
      </SettingsRow>
    </Sheet>
  );
}
