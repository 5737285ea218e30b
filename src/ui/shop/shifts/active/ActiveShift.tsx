import { ArrowDown, ArrowRight, ArrowUp, Lock } from 'lucide-react';
import { Button } from '../../../kit/buttons/Button.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { CashMode } from '../cash/cashDesk.ts';

export interface ActiveShiftProps {
  readonly no: string;
  readonly openedBy: string;
  /** Null for somebody who may not sell. */
  readonly actions: {
    readonly onCash: (mode: CashMode) => void;
    readonly onClose: () => void;
    readonly onContinueSelling: () => void;
  } | null;
}

export function ActiveShift({ no, openedBy, actions }: ActiveShiftProps) {
  const { t } = useLanguage();
  return (
    <div className="shift-now">
      <span className="pulse" aria-hidden="true" />
      <div className="grow">
        <b>{t('shift.shiftIsActive', { no })}</b>
        <small>{t('shift.openedBy', { name: openedBy || t('shift.user') })}</small>
      </div>
      {actions && (
        <>
          <Button kind="outline" size="form" onClick={() => actions.onCash('in')}>
            <ArrowDown />
            {t('shift.cashIn')}
          </Button>
          <Button kind="outline" size="form" onClick={() => actions.onCash('out')}>
            <ArrowUp />
            {t('shift.cashOut')}
          </Button>
          <Button kind="outline" size="form" onClick={actions.onClose}>
            <Lock />
            {t('shift.closeRegister')}
          </Button>
          <Button kind="next" size="form" autoFocus onClick={actions.onContinueSelling}>
            {t('shift.continueSelling')}
            <ArrowRight />
          </Button>
        </>
      )}
    </div>
  );
}
