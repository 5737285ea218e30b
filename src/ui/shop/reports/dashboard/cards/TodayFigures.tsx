import { Banknote, ChartColumn, Gem, Undo2 } from 'lucide-react';
import type { ReactNode } from 'react';
import { type DashboardSummary, NO_SUMMARY } from '../../../../../rules/shop/reports/dashboard/summaryRecord.ts';
import { loyaltyFiguresOf } from '../../../../../rules/shop/reports/profitView.ts';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import { KeyFigures } from '../../../../frame/pages/KeyFigures.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { changeBadge, comparisonBase, netOf } from '../figures/comparison.ts';
import { ChangeText } from './ChangeText.tsx';
import { useIsOld } from './OldFigures.tsx';
import { useAmountText } from './useAmountText.tsx';

/** Today's key figures, grey until the summary has loaded. */
export function TodayFigures({ summary }: { readonly summary: DashboardSummary | null }) {
  const { t } = useLanguage();
  const { formatMoney, getMoneyDecimals } = useMoney();
  const amountText = useAmountText();
  const isOld = useIsOld(summary);
  const decimals = getMoneyDecimals();
  const { today } = summary ?? NO_SUMMARY;
  const { values: before, sameTime } = comparisonBase(summary ?? NO_SUMMARY);
  const netSales = netOf(today.netSales, today.refund, decimals);
  const loyalty = loyaltyFiguresOf(today, decimals);

  const figure = (amount: number) => (summary ? formatMoney(amount) : null);
  const note = (badge: ReturnType<typeof changeBadge>, hint?: ReactNode) =>
    summary &&
    !isOld && (
      <>
        <span>
          <ChangeText {...badge} /> {t(sameTime ? 'dashboard.vsSameTimeYesterday' : 'dashboard.vsYesterday')}
        </span>
        {hint && <span>{hint}</span>}
      </>
    );
  return (
    <KeyFigures
      label={t(isOld ? 'dashboard.revenueCostSummary' : 'dashboard.collectToday')}
      figures={[
        {
          label: t(isOld ? 'dashboard.grossSales' : 'dashboard.todayGrossSales'),
          icon: <Banknote className="sales" />,
          figure: figure(today.grossSales),
          note: note(changeBadge(today.grossSales, before.grossSales), t('dashboard.itemSalesHint')),
        },
        {
          label: t(isOld ? 'dashboard.refund' : 'dashboard.todayRefund'),
          icon: <Undo2 className="refund" />,
          figure: figure(today.refund),
          note: note(changeBadge(today.refund, before.refund, true)),
        },
        {
          label: t(isOld ? 'dashboard.netSales' : 'dashboard.todayNetSales'),
          icon: <ChartColumn className="net" />,
          figure: figure(netSales),
          note: note(
            changeBadge(netSales, netOf(before.netSales, before.refund, decimals)),
            t('dashboard.salesMinusRefunds', {
              sales: amountText(today.netSales),
              refunds: amountText(today.refund),
            }),
          ),
        },
        {
          label: t(isOld ? 'dashboard.grossProfit' : 'dashboard.todayGrossProfit'),
          icon: <Gem className="profit" />,
          figure: figure(today.profit),
          note: note(
            changeBadge(today.profit, before.profit),
            loyalty?.shown && t('dashboard.loyaltyRedeemedToday', { amount: amountText(loyalty.net) }),
          ),
        },
      ]}
    />
  );
}
