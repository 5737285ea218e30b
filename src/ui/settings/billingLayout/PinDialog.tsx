import { useEffect, useLayoutEffect, useRef } from 'react';
import { PIN_LENGTH } from '../../../rules/session/pin.ts';
import { useDesk } from '../../base/useDesk.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { Field } from '../../kit/fields/Field.tsx';
import { TextInput } from '../../kit/fields/TextInput.tsx';
import { Dialog } from '../../kit/over/Dialog.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { usePinLock } from '../../session/lock/PinLockProvider.tsx';
import { createPinDialogDesk, type PinMode } from './pinDialogDesk.ts';

export interface PinDialogProps {
  readonly mode: PinMode;
  readonly onClose: () => void;
  readonly onDone: () => void;
}

const TITLES = { on: 'pinLock.onTitle', off: 'pinLock.offTitle', change: 'pinLock.changeMyPin' } as const;
const LABELS = { current: 'pinLock.currentPin', new: 'pinLock.newPin', confirm: 'pinLock.confirmNewPin' } as const;
const LAST_KEYS = { on: 'pinLock.turnOn', off: 'pinLock.turnOff', change: 'pinLock.save' } as const;

export function PinDialog({ mode, onClose, onDone }: PinDialogProps) {
  const { t } = useLanguage();
  const lock = usePinLock();
  const [desk, { step, typed, problem, isSaving, isDone }] = useDesk(() => createPinDialogDesk(mode, lock));
  const field = useRef<HTMLInputElement>(null);
  useLayoutEffect(() => {
    if (step) field.current?.focus(); // each new question gets the focus
  }, [step]);
  useEffect(() => {
    if (isDone) onDone();
  }, [isDone, onDone]);

  const leadsOn = step === 'new' || (step === 'current' && mode === 'change');
  return (
    <Dialog
      open
      width="small"
      onClose={onClose}
      busy={isSaving}
      title={t(TITLES[mode])}
      onSubmit={desk.submit}
      footer={
        <>
          <Button kind="outline" disabled={isSaving} onClick={onClose}>
            {t('pinLock.cancel')}
          </Button>
          <Button
            type="submit"
            kind={mode === 'off' ? 'raised' : 'next'}
            danger={mode === 'off'}
            busy={isSaving}
            disabled={typed.length < PIN_LENGTH}
          >
            {t(leadsOn ? 'pinLock.next' : LAST_KEYS[mode])}
          </Button>
        </>
      }
    >
      <Field label={t(LABELS[step])} error={problem && t(`pinLock.${problem}`)} help={t('pinLock.switchNote')}>
        <TextInput ref={field} type="password" inputMode="numeric" autoComplete="off" value={typed} onChange={desk.type} />
      </Field>
    </Dialog>
  );
}
