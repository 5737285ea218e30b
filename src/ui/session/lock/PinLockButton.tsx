import { LockKeyhole } from 'lucide-react';
import { IconButton } from '../../kit/buttons/IconButton.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { usePinLock } from './PinLockProvider.tsx';

/** Shown in the bar of every page to users who have a PIN. */
export function PinLockButton() {
  const { t } = useLanguage();
  const { supported, hasPin, lock } = usePinLock();
  if (!supported || !hasPin) return null;
  return (
    <IconButton label={t('pinLock.lockNow')} onClick={lock}>
      <LockKeyhole />
    </IconButton>
  );
}
