import type { Shift, ShiftFigures } from '../../../../rules/shop/shifts/shiftRecord.ts';
import { cashInSplit } from '../../../../rules/shop/shifts/shiftTakings.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { Tape, type TapeLine } from '../../../frame/pages/Tape.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';

export interface CashSummaryProps extends Pick<Shift, 'cashOnStart'> {
  readonly figures: ShiftFigures;
}

/** From the opening cash to the amount that should be in the drawer. */
export function CashSummary({ figures, cashOnStart }: CashSummaryProps) {
  const { t } = useLanguage();
  const { formatMoney, getMoneyDecimals, hasAmount } = useMoney();
  const { cashIn, dueCash } = cashInSplit(figures, getMoneyDecimals());
  const added = (label: string, amount: number): TapeLine => ({ label, amount: formatMoney(amount), sign: '+' });
  const takenOff = (label: string, amount: number): TapeLine => ({
    label,
    amount: formatMoney(Math.abs(amount)),
    sign: hasAmount(amount) ? '−' : undefined,
  });
  return (
    <Sheet title={t('shift.cashSummary')} flush>
      <Tape
        lines={[
          { label: t('shift.openingBalance'), amount: formatMoney(cashOnStart) },
          added(t('shift.cashSales'), figures.totalCashPayment),
          takenOff(t('shift.cashRefunds'), figures.totalCashRefund),
          added(t('shift.cashIn'), cashIn),
          ...(dueCash > 0 ? [added(t('shift.dueCollectedCash'), dueCash)] : []),
          takenOff(t('shift.cashOut'), figures.totalCashOut),
        ]}
      />
    </Sheet>
  );
}
