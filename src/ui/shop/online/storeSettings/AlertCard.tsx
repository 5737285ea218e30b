import { Volume2 } from 'lucide-react';
import { useState } from 'react';
import { useShop } from '../../../base/ShopProvider.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { RadioCards } from '../../../kit/choices/RadioCards.tsx';
import { SettingsRow } from '../../../kit/choices/SettingsRow.tsx';
import { ToggleSwitch } from '../../../kit/choices/ToggleSwitch.tsx';
import { useToast } from '../../../kit/over/ToastProvider.tsx';
import { onlineOrdersText } from '../../../locales/features/onlineOrders.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { AlertMode, createAlertSettings } from '../newOrderAlert.ts';
import { createOrderAlertSound } from '../watcher/alertSound.ts';
import { createSpeaker } from '../watcher/browser/speaker.ts';

const MODES = [
  { value: AlertMode.OFF, text: 'alertOff', help: 'alertOffHelp' },
  { value: AlertMode.NORMAL, text: 'alertNormal', help: 'alertNormalHelp' },
  { value: AlertMode.LOUD, text: 'alertLoud', help: 'alertLoudHelp' },
] as const;

/** How a new order sounds on this computer. A choice is stored here, and at once. */
export function AlertCard() {
  const { t } = useLanguage();
  const { showToast } = useToast();
  const { store, log } = useShop();
  const [alerts] = useState(() => createAlertSettings(store));
  const [sound] = useState(() => createOrderAlertSound(createSpeaker(), log));
  const [mode, setMode] = useState(alerts.readAlertMode);
  const [whenOn, setWhenOn] = useState(mode === AlertMode.OFF ? AlertMode.LOUD : mode); // the mode that the switch turns back on

  const choose = (next: AlertMode) => {
    alerts.writeAlertMode(next);
    setMode(next);
    if (next !== AlertMode.OFF) setWhenOn(next);
  };
  const test = async () => {
    await sound.unlock();
    if ((await sound.play(mode)) !== 'played') showToast('warning', onlineOrdersText(t, 'testSoundFailed'));
  };

  return (
    <Sheet title={onlineOrdersText(t, 'orderAlert')} flush>
      <SettingsRow
        label={onlineOrdersText(t, 'orderSoundSetting')}
        helpText={onlineOrdersText(t, 'orderSoundHelp')}
        beside={
          <Button kind="outline" size="form" disabled={mode === AlertMode.OFF} onClick={() => void test()}>
            <Volume2 />
            {onlineOrdersText(t, 'testSound')}
          </Button>
        }
      >
        <ToggleSwitch checked={mode !== AlertMode.OFF} onChange={(isOn) => choose(isOn ? whenOn : AlertMode.OFF)} />
      </SettingsRow>
      <div className="modes">
        <RadioCards
          label={onlineOrdersText(t, 'orderAlert')}
          value={mode}
          onChange={choose}
          options={MODES.map(({ value, text, help }) => ({
            value,
            text: onlineOrdersText(t, text),
            help: onlineOrdersText(t, help),
          }))}
        />
      </div>
    </Sheet>
  );
}
