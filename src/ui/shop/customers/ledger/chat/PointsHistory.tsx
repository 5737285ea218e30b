import { Star } from 'lucide-react';
import type { Customer } from '../../../../../rules/shop/customers/customerRecord.ts';
import { groupByDay } from '../../../../../rules/shop/customers/ledgerTimeline.ts';
import type { PointsRow } from '../../../../../rules/shop/customers/pointsRecord.ts';
import { useDates, useShop } from '../../../../base/ShopProvider.tsx';
import { useDesk } from '../../../../base/useDesk.tsx';
import { useAfter } from '../../../../kit/base/useAfter.tsx';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { EmptyState } from '../../../../kit/empty/EmptyState.tsx';
import { Banner } from '../../../../kit/says/Banner.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { DayHeading } from './DayHeading.tsx';
import { createPointsDesk } from './pointsDesk.ts';
import { pointsBill, pointsChange, pointsText } from './pointsWords.ts';

const BANNERS = {
  loading: { kind: 'info', key: 'customers.loadingPoints' },
  needsInternet: { kind: 'warning', key: 'customers.pointsNeedsInternet' },
  failed: { kind: 'error', key: 'customers.pointsLoadFailed' },
} as const;

/** Bills and payments change the points too, so a changed balance needs another `key`. */
export function PointsHistory({ customer }: { readonly customer: Customer }) {
  const { t } = useLanguage();
  const shop = useShop();
  const [desk, { state, rows }] = useDesk(() =>
    createPointsDesk({ customerId: customer.serverId, calls: shop.calls.customers, log: shop.log }),
  );
  const takesLong = useAfter(state === 'loading');
  if (state !== 'loaded') {
    if (state === 'loading' && !takesLong) return null;
    const { kind, key } = BANNERS[state];
    const retry = (
      <Button kind="outline" size="row" onClick={() => void desk.load()}>
        {t('customers.pointsRetry')}
      </Button>
    );
    return (
      <Banner kind={kind} {...(state !== 'loading' && { action: retry })}>
        {t(key)}
      </Banner>
    );
  }
  if (rows.length === 0) return <EmptyState compact title={t('customers.noPointsYet')} />;
  return groupByDay(rows.map((row) => ({ row, dayKey: shop.dates.toDateKey(row.pointDate) ?? '' }))).map(
    ({ dayKey, rows: ofDay }, at) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: in the order of the server, a day may come twice
      <section key={at}>
        <DayHeading dayKey={dayKey} />
        <ul className="slips">
          {ofDay.map(({ row }, place) => (
            <PointsSlip key={row.key || place} row={row} />
          ))}
        </ul>
      </section>
    ),
  );
}

function PointsSlip({ row }: { readonly row: PointsRow }) {
  const { t } = useLanguage();
  const { formatTime } = useDates();
  const { key, points, isMore } = pointsChange(row);
  const when = row.pointDate ? [formatTime(row.pointDate)] : [];
  return (
    <li className={isMore ? 'slip points in' : 'slip points out'}>
      <span className="k">
        <Star />
      </span>
      <div className="hd">
        <b>{t(key, { points })}</b>
      </div>
      <span className="after">{t('customers.pointsBalanceNow', { points: pointsText(row.balanceAfter) })}</span>
      <p>{[...when, pointsBill(row)].join(' · ')}</p>
    </li>
  );
}
