import { ArrowRight } from 'lucide-react';
import { Button } from '../../kit/keys/Button.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';

export interface ActiveShiftProps {
  readonly no: string;
  readonly openedBy: string;
  /** Null for somebody who may not sell. */
  readonly onContinueSelling: (() => void) | null;
}

export function ActiveShift({ no, openedBy, onContinueSelling }: ActiveShiftProps) {
  const { t } = useLanguage();
  return (
    <div className="shift-now">
      <span className="pulse" aria-hidden="true" />
      <div className="grow">
        <b>{t('shift.shiftIsActive', { no })}</b>
        <small>{t('shift.openedBy', { name: openedBy || t('shift.user') })}</small>
      </div>
      {onContinueSelling && (
        <Button kind="next" size="form" autoFocus onClick={onContinueSelling}>
          {t('shift.continueSelling')}
          <ArrowRight />
        </Button>
      )}
    </div>
  );
}
