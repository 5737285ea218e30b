import { ChevronRight, CreditCard, ShoppingCart, TrendingDown, TrendingUp } from 'lucide-react';
import type { DashboardSummary } from '../../../../../rules/shop/reports/dashboard/summaryRecord.ts';
import { groupDigits } from '../../../../base/numbers/digits.ts';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../../../base/screenData.ts';
import { ScreenId } from '../../../../base/screenId.ts';
import { Money } from '../../../../kit/data/Money.tsx';
import { MoneyText } from '../../../../kit/data/MoneyText.tsx';
import { Badge } from '../../../../kit/says/Badge.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { isTellingMargin, marginText } from '../../frame/profitCells.ts';
import { useIsOld } from './OldFigures.tsx';

const HEALTHY_PERCENT = 20;

const MARGINS = [
  { from: HEALTHY_PERCENT, key: 'dashboard.healthy', kind: 'success' },
  { from: 0, key: 'dashboard.moderate', kind: 'warning' },
  { from: Number.NEGATIVE_INFINITY, key: 'dashboard.low', kind: 'danger' },
] as const;

export interface TodayFactsProps {
  readonly summary: DashboardSummary;
  readonly onNavigate: OnNavigate;
}

export function TodayFacts({ summary, onNavigate }: TodayFactsProps) {
  const { t } = useLanguage();
  const { formatMoney, digitGroups } = useMoney();
  const isOld = useIsOld(summary);
  const { totalOrderCount, averageOrderValue: average, profitMargin: margin } = summary.today;
  const health = isTellingMargin(margin) && MARGINS.find(({ from }) => margin >= from);
  return (
    <div className="facts">
      <div className="fact">
        <ShoppingCart />
        <div>
          <span>{t(isOld ? 'columns.orders' : 'dashboard.todayOrders')}</span>
          <b className="num">{groupDigits(String(totalOrderCount), digitGroups())}</b>
        </div>
        {average !== 0 && (
          <small>
            <MoneyText text={t('dashboard.avg', { value: formatMoney(average) })} amount={formatMoney(average)} />
          </small>
        )}
      </div>
      <div className="fact">
        {margin >= 0 ? <TrendingUp className="good" /> : <TrendingDown className="bad" />}
        <div>
          <span>{t('dashboard.profitMargin')}</span>
          <b className="num">{marginText(margin)}</b>
        </div>
        {health && <Badge kind={health.kind}>{t(health.key)}</Badge>}
      </div>
      <button type="button" className="fact" onClick={() => onNavigate(ScreenId.REPORT_OUTSTANDING_CREDIT)}>
        <CreditCard />
        <div>
          <span>{t('dashboard.customersOweYouNow')}</span>
          <b>
            <Money amount={formatMoney(summary.customerCredit)} />
          </b>
        </div>
        <small>{t('dashboard.allDaysAsOfNow')}</small>
        <ChevronRight className="go" />
      </button>
    </div>
  );
}
