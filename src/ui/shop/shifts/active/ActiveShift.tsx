import { ArrowDown, ArrowRight, ArrowUp, Lock } from 'lucide-react';
import type { ShiftDetail } from '../../../../contracts/records.ts';
import { figuresMissingOf } from '../../../../rules/shop/shifts/shiftTakings.ts';
import { recordsOf } from '../../../../rules/values.ts';
import { Button } from '../../../kit/keys/Button.tsx';
import { Banner } from '../../../kit/says/Banner.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { CashMode } from '../cash/cashDesk.ts';
import { ShiftTakingsCard } from '../figures/ShiftTakingsCard.tsx';
import { CashMovements } from './CashMovements.tsx';
import { CashSummary } from './CashSummary.tsx';
import { SalesSummary } from './SalesSummary.tsx';

export interface ActiveShiftProps {
  readonly no: string;
  readonly openedBy: string;
  readonly summary: ShiftDetail | null;
  /** Null for somebody who may not sell. */
  readonly actions: {
    readonly onCash: (mode: CashMode) => void;
    readonly onClose: () => void;
    readonly onContinueSelling: () => void;
  } | null;
}

export function ActiveShift({ no, openedBy, summary, actions }: ActiveShiftProps) {
  const { t } = useLanguage();
  const missing = figuresMissingOf(summary);
  return (
    <>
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
      {missing === null ? (
        <div className="two">
          <div className="stack">
            <CashSummary summary={summary} />
            <CashMovements movements={recordsOf(summary?.item)} shiftNo={summary?.sequenceNo} />
          </div>
          <div className="stack">
            <SalesSummary summary={summary} />
            <ShiftTakingsCard summary={summary} />
          </div>
        </div>
      ) : (
        <Banner>{missing}</Banner>
      )}
    </>
  );
}
