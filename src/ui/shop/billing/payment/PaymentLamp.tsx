import { Check, CircleAlert } from 'lucide-react';
import type { ReactNode } from 'react';
import { paymentTypeDisplayName } from '../../../../rules/shop/billing/payment/paymentTypes.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { TenderFigures } from './tenderFigures.ts';
import type { Tender } from './tenderPad.ts';

export interface PaymentLampProps {
  readonly tender: Tender;
  readonly figures: TenderFigures;
  readonly problem: string | null;
  readonly onUndo: () => void;
}

/** The line that tells how the payment stands: refused, paid, or what to do next. */
export function PaymentLamp({ tender, figures, problem, onUndo }: PaymentLampProps) {
  const { t } = useLanguage();
  const money = useMoney();
  const { lines, active, partLabel, removed } = tender;
  const { canValidatePayment, creditSplit, remaining } = figures;
  const removedPart =
    removed &&
    t('payment.partRemoved', {
      name: paymentTypeDisplayName(t, removed.line.methodId, removed.line.label || removed.line.method),
      amount: money.formatMoneyGrouped(removed.line.amount),
    });

  function settled(): ReactNode {
    const paid = money.formatMoneyGrouped(creditSplit.paid);
    const credit = money.formatMoneyGrouped(creditSplit.credit);
    if (creditSplit.kind === 'paidAndCredit') return t('payment.paidWithCredit', { paid, credit });
    if (creditSplit.kind === 'allCredit') return t('payment.allOnCredit', { credit });
    return (
      <>
        {t('payment.fullyPaid')} <Money amount={paid} />
      </>
    );
  }

  function next(): ReactNode {
    if (removedPart !== null) return removedPart;
    if (lines.some(({ methodId }) => methodId === null)) {
      const part = active === null ? undefined : lines[active];
      return (
        <span>
          {part?.methodId === null && (
            <>
              <b>{t('payment.splitTake', { amount: money.formatMoneyGrouped(part.amount) })}</b> ·{' '}
            </>
          )}
          {t('payment.pickTypeForPart')}
        </span>
      );
    }
    return partLabel !== null && remaining > 0 ? <span>{t('payment.splitHint')}</span> : null;
  }

  const undo = removedPart !== null && (
    <Button kind="text" className="undo" aria-description={removedPart} onClick={onUndo}>
      {t('billing.undo')}
    </Button>
  );
  if (problem !== null) {
    return (
      <div className="lamp refused">
        <p role="alert">
          <CircleAlert />
          {problem}
        </p>
        {undo}
      </div>
    );
  }
  const hint = canValidatePayment ? null : next();
  return (
    <div className={canValidatePayment ? 'lamp' : hint === null ? 'lamp off' : 'lamp wait'} role="status">
      {canValidatePayment ? (
        <>
          <Check />
          <span>{settled()}</span>
        </>
      ) : (
        hint
      )}
      {undo}
    </div>
  );
}
