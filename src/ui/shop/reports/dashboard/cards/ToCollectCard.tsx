import type { CollectionsSummary } from '../../../../../rules/shop/customers/collectionsDue.ts';
import { recordKeyOf } from '../../../../../rules/shop/recordKey.ts';
import { useDates, useMoney } from '../../../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../../../base/screenData.ts';
import { ScreenId } from '../../../../base/screenId.ts';
import { Sheet } from '../../../../frame/pages/Sheet.tsx';
import { Money } from '../../../../kit/data/Money.tsx';
import { Badge } from '../../../../kit/says/Badge.tsx';
import { withOneSuffix } from '../../../../locales/fillText.ts';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { Loaded } from '../dashboardDesk.ts';
import { CardBody } from './CardBody.tsx';
import { MoreLink } from './MoreLink.tsx';

export interface ToCollectCardProps {
  readonly due: Loaded<CollectionsSummary>;
  readonly onNavigate: OnNavigate;
}

const SHOWN = 5;

/** The customers to ask for money today, the longest overdue first. */
export function ToCollectCard({ due, onNavigate }: ToCollectCardProps) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const { formatShortDate } = useDates();
  const title = t('dashboard.toCollectToday');
  const customersWho = (filter: string) => () => onNavigate(ScreenId.CUSTOMER_LIST, { filter });
  return (
    <Sheet
      title={title}
      note={t('dashboard.toCollectSubtitle')}
      end={
        <MoreLink
          to={ScreenId.REPORT_COLLECTIONS_DUE}
          text={t('dashboard.viewDueCustomers')}
          of={title}
          onNavigate={onNavigate}
        />
      }
      flush
    >
      <CardBody loaded={due} lines={3} isEmpty={({ rows }) => rows.length === 0} empty={t('dashboard.noCollectionsDue')}>
        {({ rows, todayCount, todayAmount, overdueCount, overdueAmount, totalAmount }) => (
          <>
            <div className="due">
              <div className="sum">
                <b>
                  <Money amount={formatMoney(totalAmount)} />
                </b>
                <small>{t(withOneSuffix('dashboard.collectCustomers', rows.length), { count: rows.length })}</small>
              </div>
              <button type="button" className="chip warn" onClick={customersWho('dueToday')}>
                {t('dashboard.collectToday')} · {todayCount}
                <b>
                  <Money amount={formatMoney(todayAmount)} />
                </b>
              </button>
              <button type="button" className="chip bad" onClick={customersWho('overdue')}>
                {t('dashboard.collectOverdue')} · {overdueCount}
                <b>
                  <Money amount={formatMoney(overdueAmount)} />
                </b>
              </button>
            </div>
            <ul className="rows">
              {rows.slice(0, SHOWN).map(({ customer, status }) => (
                <li key={recordKeyOf(customer)}>
                  <div>
                    <b dir="auto">{customer.displayName}</b>
                    <small>
                      {formatShortDate(status.dateKey)}
                      {customer.mobileNumber !== '' && (
                        <>
                          {' | '}
                          <span className="num">{customer.mobileNumber}</span>
                        </>
                      )}
                    </small>
                  </div>
                  <span className="amt">
                    <Money amount={formatMoney(status.amount)} />
                    {status.state === 'today' ? (
                      <Badge kind="warning">{t('customers.dueToday')}</Badge>
                    ) : (
                      <Badge kind="danger">
                        {status.days === 1 ? t('customers.overdueOneDay') : t('customers.overdueDays', { days: status.days })}
                      </Badge>
                    )}
                  </span>
                </li>
              ))}
            </ul>
          </>
        )}
      </CardBody>
    </Sheet>
  );
}
