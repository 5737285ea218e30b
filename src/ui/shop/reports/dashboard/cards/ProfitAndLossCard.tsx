import type { DashboardSummary } from '../../../../../rules/shop/reports/dashboard/summaryRecord.ts';
import { loyaltyFiguresOf } from '../../../../../rules/shop/reports/profitView.ts';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import { Sheet } from '../../../../frame/pages/Sheet.tsx';
import { Tape } from '../../../../frame/pages/Tape.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { PnlRow } from '../figures/todayPnl.ts';
import { useIsOld } from './OldFigures.tsx';
import { useAmountText } from './useAmountText.tsx';

export interface ProfitAndLossCardProps {
  readonly summary: DashboardSummary;
  readonly rows: readonly PnlRow[];
}

export function ProfitAndLossCard({ summary, rows }: ProfitAndLossCardProps) {
  const { t } = useLanguage();
  const { formatMoney, getMoneyDecimals } = useMoney();
  const amountText = useAmountText();
  const isOld = useIsOld(summary);
  const { today, customerCredit: owed } = summary;
  const loyalty = loyaltyFiguresOf(today, getMoneyDecimals());
  const amount = (value: number) => ({ amount: amountText(value) });
  const notes = [
    loyalty?.shown && !isOld && t('dashboard.loyaltyRedeemedToday', amount(loyalty.net)),
    today.credit > 0 && t('reports.plOfWhichCredit', amount(today.credit)),
    owed > 0 && t('dashboard.customersOweYouNowLine', amount(owed)),
  ].filter(Boolean);
  return (
    <Sheet
      title={t(isOld ? 'dashboard.revenueCostSummary' : 'dashboard.todayPnl')}
      note={isOld ? undefined : t('dashboard.revenueCostSummary')}
      flush
    >
      <Tape lines={rows.map(({ key, amount: value, ...line }) => ({ ...line, label: t(key), amount: formatMoney(value) }))} />
      {notes.length > 0 && <p className="below">{notes.join(' · ')}</p>}
    </Sheet>
  );
}
