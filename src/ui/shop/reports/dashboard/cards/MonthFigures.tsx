import type { DashboardSummary, MonthTotals } from '../../../../../rules/shop/reports/dashboard/summaryRecord.ts';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import { Sheet } from '../../../../frame/pages/Sheet.tsx';
import { Money } from '../../../../kit/data/Money.tsx';
import { MoneyText } from '../../../../kit/data/MoneyText.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { changeBadge, monthBarPercent, netOf } from '../figures/comparison.ts';
import { ChangeText } from './ChangeText.tsx';
import { share } from './colours.ts';
import { useIsOld } from './OldFigures.tsx';

export function MonthFigures({ summary }: { readonly summary: DashboardSummary }) {
  const { t } = useLanguage();
  const { formatMoney, getMoneyDecimals } = useMoney();
  const isOld = useIsOld(summary, 'month');
  const { currentMonth, lastMonth } = summary;
  const knowsRefunds = currentMonth.refund !== null && lastMonth.refund !== null;
  const netSales = ({ netSales: sales, refund }: MonthTotals) =>
    knowsRefunds ? netOf(sales, refund ?? 0, getMoneyDecimals()) : sales;

  const columns = [
    { label: t('dashboard.grossSales'), colour: 'var(--c1)', of: (month: MonthTotals) => month.grossSales },
    { label: t(knowsRefunds ? 'dashboard.netSales' : 'dashboard.sales'), colour: 'var(--c2)', of: netSales },
    { label: t('dashboard.grossProfit'), colour: 'var(--c5)', of: (month: MonthTotals) => month.profit },
    { label: t('columns.orders'), colour: 'var(--c3)', of: (month: MonthTotals) => month.orderCount, write: String },
  ];
  return (
    <Sheet title={t('dashboard.monthlyPerformance')} note={isOld ? undefined : t('dashboard.currentVsPrevious')} flush>
      <div className="quad">
        {columns.map(({ label, colour, of, write = formatMoney }) => {
          const [now, before] = [of(currentMonth), of(lastMonth)];
          return (
            <div key={label}>
              <span className="lab">
                <i className="dot" style={share(colour)} />
                {label}
              </span>
              <span className="val">
                <Money amount={write(now)} />
              </span>
              <div className="meter" style={share(colour, monthBarPercent(now, before))}>
                <i />
              </div>
              <span className="ft">
                <span>
                  <MoneyText text={t('dashboard.prev', { value: write(before) })} amount={write(before)} />
                </span>
                <ChangeText {...changeBadge(now, before)} />
              </span>
            </div>
          );
        })}
      </div>
    </Sheet>
  );
}
