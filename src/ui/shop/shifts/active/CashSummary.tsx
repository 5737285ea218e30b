import type { ShiftSummary } from '../../../../contracts/records.ts';
import { cashInSplit } from '../../../../rules/shop/shifts/shiftTakings.ts';
import { numberOf } from '../../../../rules/values.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { Tape, type TapeLine } from '../../../frame/pages/Tape.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';

/** From the float to what has to lie in the drawer. */
export function CashSummary({ summary }: { readonly summary: ShiftSummary | null }) {
  const { t } = useLanguage();
  const { formatMoney, getMoneyDecimals, hasAmount } = useMoney();
  const { cashIn, dueCash } = cashInSplit(summary, getMoneyDecimals());
  const added = (label: string, amount: unknown): TapeLine => ({ label, amount: formatMoney(numberOf(amount)), sign: '+' });
  const takenOff = (label: string, amount: unknown): TapeLine => ({
    label,
    amount: formatMoney(Math.abs(numberOf(amount))),
    sign: hasAmount(amount) ? '−' : undefined,
  });
  return (
    <Sheet title={t('shift.cashSummary')} flush>
      <Tape
        lines={[
          { label: t('shift.openingBalance'), amount: formatMoney(numberOf(summary?.openingBalance)) },
          added(t('shift.cashSales'), summary?.totalCashPayment),
          takenOff(t('shift.cashRefunds'), summary?.totalCashRefund),
          added(t('shift.cashIn'), cashIn),
          ...(dueCash > 0 ? [added(t('shift.dueCollectedCash'), dueCash)] : []),
          takenOff(t('shift.cashOut'), summary?.totalCashOut),
        ]}
      />
    </Sheet>
  );
}
