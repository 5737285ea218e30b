import { Flame, Snowflake, TrendingDown, TrendingUp } from 'lucide-react';
import type { DashboardSummary } from '../../../../../rules/shop/reports/dashboard/summaryRecord.ts';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import { Money } from '../../../../kit/data/Money.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';

const HIGHLIGHTS = [
  { of: 'highestSellingMonth', key: 'dashboard.highestMonth', icon: <TrendingUp />, tone: 'good' },
  { of: 'lowestSellingMonth', key: 'dashboard.lowestMonth', icon: <TrendingDown />, tone: 'bad' },
  { of: 'highestSellingDay', key: 'dashboard.highestDay', icon: <Flame />, tone: 'warm' },
  { of: 'lowestSellingDay', key: 'dashboard.lowestDay', icon: <Snowflake />, tone: 'cold' },
] as const;

export function SellingHighlights({ summary }: { readonly summary: DashboardSummary }) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  return (
    <div className="facts four">
      {HIGHLIGHTS.map(({ of, key, icon, tone }) => {
        const { name, volume } = summary[of];
        return (
          <div key={of} className={`fact ${tone}`}>
            {icon}
            <div>
              <span>{t(key)}</span>
              <b>
                <bdi>{name ?? '—'}</bdi>
              </b>{' '}
              {volume !== 0 && <Money amount={formatMoney(volume)} />}
            </div>
          </div>
        );
      })}
    </div>
  );
}
