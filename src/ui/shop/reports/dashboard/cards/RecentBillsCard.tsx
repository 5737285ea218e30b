import type { RecentBillRow } from '../../../../../rules/shop/reports/dashboard/cardRecords.ts';
import { useDates, useMoney } from '../../../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../../../base/screenData.ts';
import { ScreenId } from '../../../../base/screenId.ts';
import { Sheet } from '../../../../frame/pages/Sheet.tsx';
import { Money } from '../../../../kit/data/Money.tsx';
import { Badge } from '../../../../kit/says/Badge.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { Loaded } from '../dashboardDesk.ts';
import { billStatusKey, billStatusTone } from '../figures/billStatus.ts';
import { CardBody } from './CardBody.tsx';
import { MoreLink } from './MoreLink.tsx';

export interface RecentBillsCardProps {
  readonly bills: Loaded<readonly RecentBillRow[]>;
  readonly onNavigate: OnNavigate;
}

const SHOWN = 6;

export function RecentBillsCard({ bills, onNavigate }: RecentBillsCardProps) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const { serverTimeToDisplay } = useDates();
  const title = t('dashboard.recentBills');
  return (
    <Sheet
      title={title}
      end={<MoreLink to={ScreenId.ORDER_HISTORY} text={t('dashboard.viewAll')} of={title} onNavigate={onNavigate} />}
      flush
    >
      <CardBody loaded={bills} lines={SHOWN} isEmpty={(rows) => rows.length === 0} empty={t('dashboard.noRecentOrders')}>
        {(rows) => (
          <ul className="rows">
            {rows.slice(0, SHOWN).map((bill) => (
              <li key={bill.receiptNumber}>
                <div>
                  <b className="num">#{bill.receiptNumber}</b>
                  <small>
                    {serverTimeToDisplay(bill.orderedDate)}
                    {bill.customerName && (
                      <>
                        {' | '}
                        <bdi>{bill.customerName}</bdi>
                      </>
                    )}
                  </small>
                </div>
                <span className="amt">
                  <Money amount={formatMoney(bill.totalAmount)} />
                  <Badge kind={billStatusTone(bill)}>{t(billStatusKey(bill))}</Badge>
                </span>
              </li>
            ))}
          </ul>
        )}
      </CardBody>
    </Sheet>
  );
}
