import type { SalesSeries } from '../../../../../rules/shop/reports/dashboard/cardRecords.ts';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import { Sheet } from '../../../../frame/pages/Sheet.tsx';
import { Money } from '../../../../kit/data/Money.tsx';
import { MoneyText } from '../../../../kit/data/MoneyText.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { Loaded } from '../dashboardDesk.ts';
import { CardBody } from './CardBody.tsx';
import { share } from './colours.ts';

const HIGHEST_PX = 200;
const LOWEST_PX = 4; // px, so that a month without sales is seen too

export function SalesSummaryCard({ months }: { readonly months: Loaded<SalesSeries> }) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const series = months.state === 'ready' ? months.data : null;
  const legend = (key: 'dashboard.salesColon' | 'dashboard.profitColon', colour: string, amount: number) => (
    <span>
      <i className="dot" style={share(colour)} />
      <MoneyText text={t(key, { value: formatMoney(amount) })} amount={formatMoney(amount)} />
    </span>
  );
  return (
    <Sheet
      title={t('dashboard.salesSummary')}
      note={t('dashboard.last6Months')}
      end={
        series && (
          <div className="key-of">
            {legend('dashboard.salesColon', 'var(--c1)', series.totalSales)}
            {legend('dashboard.profitColon', 'var(--c5)', series.totalProfit)}
          </div>
        )
      }
      flush
    >
      <CardBody loaded={months} lines={5} isEmpty={(told) => !told?.months.length} empty={t('dashboard.noSalesData')}>
        {(told) => {
          const largest = Math.max(1, ...(told?.months ?? []).map(({ sales }) => sales));
          return (
            <ul className="cols">
              {told?.months.map(({ month, sales }) => (
                <li key={month}>
                  <Money amount={formatMoney(sales)} />
                  <i style={{ blockSize: Math.max(LOWEST_PX, (sales / largest) * HIGHEST_PX) }} />
                  <bdi>{month}</bdi>
                </li>
              ))}
            </ul>
          );
        }}
      </CardBody>
    </Sheet>
  );
}
