import { Flame, Snowflake, TrendingDown, TrendingUp } from 'lucide-react';
import { numberOf, parseRecord, text } from '../../../../../rules/values.ts';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import { Money } from '../../../../kit/data/Money.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { DashboardSummary } from '../figures/comparison.ts';

const HIGHLIGHTS = [
  { of: 'highestSellingMonth', key: 'dashboard.highestMonth', icon: <TrendingUp />, tone: 'good' },
  { of: 'lowestSellingMonth', key: 'dashboard.lowestMonth', icon: <TrendingDown />, tone: 'bad' },
  { of: 'highestSellingDay', key: 'dashboard.highestDay', icon: <Flame />, tone: 'warm' },
  { of: 'lowestSellingDay', key: 'dashboard.lowestDay', icon: <Snowflake />, tone: 'cold' },
] as const;

export function SellingHighlights({ summary }: { readonly summary: DashboardSummary }) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const told = parseRecord(summary.sellingHighlights);
  return (
    <div className="facts four">
      {HIGHLIGHTS.map(({ of, key, icon, tone }) => {
        const volume = numberOf(told[`${of}Volume`]);
        return (
          <div key={of} className={`fact ${tone}`}>
            {icon}
            <div>
              <span>{t(key)}</span>
              <b>
                <bdi>{text(told[of]) ?? '—'}</bdi>
              </b>{' '}
              {volume !== 0 && <Money amount={formatMoney(volume)} />}
            </div>
          </div>
        );
      })}
    </div>
  );
}
