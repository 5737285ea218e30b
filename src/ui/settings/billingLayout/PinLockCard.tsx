import { useEffect, useState } from 'react';
import { Sheet } from '../../frame/pages/Sheet.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { Select } from '../../kit/choices/Select.tsx';
import { SettingsRow } from '../../kit/choices/SettingsRow.tsx';
import { ToggleSwitch } from '../../kit/choices/ToggleSwitch.tsx';
import { useToast } from '../../kit/over/ToastProvider.tsx';
import { withOneSuffix } from '../../locales/fillText.ts';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { usePinLock } from '../../session/lock/PinLockProvider.tsx';
import { PIN_IDLE_CHOICES } from '../../session/pin/pinStore.ts';
import { PinDialog } from './PinDialog.tsx';
import type { PinMode } from './pinDialogDesk.ts';

const DONE = { on: 'pinLock.turnedOn', off: 'pinLock.turnedOff', change: 'pinLock.changed' } as const;

/** The lock of this user on this computer. */
export function PinLockCard() {
  const { t } = useLanguage();
  const { showToast } = useToast();
  const { supported, hasPin, idleMinutes, setIdleMinutes, holdIdleLock } = usePinLock();
  const [mode, setMode] = useState<PinMode | null>(null); // null while the dialog is closed
  const isOpen = mode !== null;
  useEffect(() => {
    if (!isOpen) return;
    holdIdleLock('pinSettings', true);
    return () => holdIdleLock('pinSettings', false);
  }, [isOpen, holdIdleLock]);

  const wait = (count: number) => (count === 0 ? t('pinLock.off') : t(withOneSuffix('pinLock.minutes', count), { count }));
  return (
    <Sheet title={t('pinLock.cardTitle')} flush>
      <SettingsRow label={t('pinLock.switchLabel')} helpText={t(supported ? 'pinLock.switchNote' : 'pinLock.notSupported')}>
        <ToggleSwitch checked={hasPin} disabled={!supported} onChange={(on) => setMode(on ? 'on' : 'off')} />
      </SettingsRow>
      {supported && hasPin && (
        <>
          <SettingsRow label={t('pinLock.idleLock')}>
            <Select
              value={String(idleMinutes)}
              onChange={(minutes) => {
                setIdleMinutes(Number(minutes));
                showToast('success', t('pinLock.idleSaved'));
              }}
              options={PIN_IDLE_CHOICES.map((minutes) => ({ value: String(minutes), text: wait(minutes) }))}
            />
          </SettingsRow>
          <SettingsRow label={t('pinLock.changeMyPin')}>
            <Button kind="outline" size="form" onClick={() => setMode('change')}>
              {t('pinLock.changeMyPin')}
            </Button>
          </SettingsRow>
        </>
      )}
      {mode && (
        <PinDialog
          mode={mode}
          onClose={() => setMode(null)}
          onDone={() => {
            setMode(null);
            showToast('success', t(DONE[mode]));
          }}
        />
      )}
    </Sheet>
  );
}
