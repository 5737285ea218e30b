import { EllipsisVertical } from 'lucide-react';
import { useState } from 'react';
import { useShop } from '../../../base/ShopProvider.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { IconButton } from '../../../kit/buttons/IconButton.tsx';
import { SettingsRow } from '../../../kit/choices/SettingsRow.tsx';
import { ToggleSwitch } from '../../../kit/choices/ToggleSwitch.tsx';
import { Popover } from '../../../kit/over/Popover.tsx';
import { onlineOrdersText } from '../../../locales/features/onlineOrders.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { PAUSE_CHOICES, type PauseFor } from '../intakeSettings.ts';
import { AlertMode, createAlertSettings } from '../newOrderAlert.ts';

const PAUSE_KEYS = ['pause30', 'pause60', 'pauseToday', 'pauseManual'] as const;

export interface InboxMenuProps {
  readonly isPaused: boolean;
  /** Null for a user who may not pause the store. */
  readonly onPause: ((pauseFor: PauseFor) => void) | null;
}

/** The menu with the alert sound of this computer and the pause of the online store. */
export function InboxMenu({ isPaused, onPause }: InboxMenuProps) {
  const { t } = useLanguage();
  const { store } = useShop();
  const [alerts] = useState(() => createAlertSettings(store));
  const [mode, setMode] = useState(alerts.readAlertMode);
  const [isOpen, setIsOpen] = useState(false);
  const setSound = (isOn: boolean) => {
    const next = isOn ? AlertMode.LOUD : AlertMode.OFF;
    alerts.writeAlertMode(next);
    setMode(next);
  };
  const pause = (pauseFor: PauseFor) => {
    setIsOpen(false);
    onPause?.(pauseFor);
  };
  return (
    <Popover
      quiet
      align="end"
      title={onlineOrdersText(t, 'moreOptions')}
      open={isOpen}
      onOpenChange={setIsOpen}
      className="inboxMenu"
      trigger={
        <IconButton label={onlineOrdersText(t, 'moreOptions')}>
          <EllipsisVertical />
        </IconButton>
      }
    >
      <SettingsRow label={onlineOrdersText(t, 'soundSwitch')} helpText={onlineOrdersText(t, 'soundSwitchHint')}>
        <ToggleSwitch checked={mode !== AlertMode.OFF} onChange={setSound} />
      </SettingsRow>
      {onPause && isPaused && <Button onClick={() => pause('off')}>{onlineOrdersText(t, 'menuTurnOn')}</Button>}
      {onPause && !isPaused && (
        <fieldset>
          <legend>{onlineOrdersText(t, 'menuPause')}</legend>
          {PAUSE_KEYS.map((key) => (
            <Button key={key} kind="outline" size="form" onClick={() => pause(PAUSE_CHOICES[key])}>
              {onlineOrdersText(t, key)}
            </Button>
          ))}
        </fieldset>
      )}
    </Popover>
  );
}
