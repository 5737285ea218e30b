import { useMemo, useState } from 'react';
import { quantityText } from '../../../../rules/shop/products/productFigures.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { SegmentedChoice } from '../../../kit/buttons/SegmentedChoice.tsx';
import { MoneyFigure } from '../../../kit/data/MoneyFigure.tsx';
import { EmptyState } from '../../../kit/empty/EmptyState.tsx';
import { SkeletonBlock } from '../../../kit/skeletons/SkeletonBlock.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { timelineProfit, timelineSummary } from '../itemTimeline.ts';
import { customRange, presetRange, rangeLabel, TimelineRange } from '../timelineRange.ts';
import { ItemTimelineRow } from './ItemTimelineRow.tsx';
import type { ItemDesk, ItemView } from './itemDesk.ts';
import { RangeDialog } from './RangeDialog.tsx';

export interface ItemHistoryProps {
  readonly desk: ItemDesk;
  readonly view: ItemView;
  readonly byWeight: boolean;
  /** 0 for a user who may not see it. */
  readonly cost: number;
}

/** What was sold of the product, and everything else that changed its stock. */
export function ItemHistory({ desk, view, byWeight, cost }: ItemHistoryProps) {
  const { t } = useLanguage();
  const [isPicking, setPicking] = useState(false);
  const { range, timeline } = view;
  const { status, entries, shown } = timeline;
  const isCustom = range.range === TimelineRange.CUSTOM;
  const choose = (chosen: TimelineRange) => {
    if (chosen === TimelineRange.CUSTOM) setPicking(true);
    else desk.choose(presetRange(chosen, desk.today));
  };
  return (
    <Sheet
      title={t('itemDetail.timeline')}
      flush
      end={
        <SegmentedChoice<TimelineRange>
          label={t('itemDetail.rangePickTitle')}
          value={range.range}
          onChange={choose}
          onAgain={choose}
          options={[
            { value: TimelineRange.TODAY, text: t('itemDetail.rangeToday') },
            { value: TimelineRange.WEEK, text: t('itemDetail.rangeWeek') },
            { value: TimelineRange.MONTH, text: t('itemDetail.rangeMonth') },
            {
              value: TimelineRange.CUSTOM,
              text: isCustom ? (
                <span className="num">{rangeLabel(range.fromKey, range.toKey)}</span>
              ) : (
                t('itemDetail.rangeCustom')
              ),
            },
          ]}
        />
      }
    >
      {status !== 'error' && <Sums view={view} byWeight={byWeight} cost={cost} />}
      {status === 'error' ? (
        <EmptyState compact title={t('itemDetail.loadFailed')}>
          <Button kind="outline" size="form" onClick={desk.loadAgain}>
            {t('itemDetail.retry')}
          </Button>
        </EmptyState>
      ) : entries.length > 0 ? (
        <ul className="rows">
          {entries.slice(0, shown).map((entry, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: two events may be alike in everything
            <ItemTimelineRow key={at} entry={entry} byWeight={byWeight} />
          ))}
        </ul>
      ) : (
        status === 'loaded' && <EmptyState compact title={t('itemDetail.timelineEmpty')} />
      )}
      {entries.length > shown && (
        <Button kind="text" className="more" onClick={desk.showMore}>
          {t('itemDetail.showMore')}
        </Button>
      )}
      {isPicking && (
        <RangeDialog
          range={range}
          today={desk.today}
          onClose={() => setPicking(false)}
          onApply={(from, to) => {
            setPicking(false);
            desk.choose(customRange(from, to, desk.today));
          }}
        />
      )}
    </Sheet>
  );
}

function Sums({ view: { timeline }, byWeight, cost }: Omit<ItemHistoryProps, 'desk'>) {
  const { t } = useLanguage();
  const { formatMoney, formatMoneyGrouped } = useMoney();
  const { entries, status } = timeline;
  const summary = useMemo(() => timelineSummary(entries), [entries]);
  const profit = timelineProfit(summary, cost);
  const isLoading = status === 'loading';
  const figure = (amount: string) => (isLoading ? <SkeletonBlock width={72} height={20} /> : <MoneyFigure amount={amount} />);
  return (
    <div className="itemSums" aria-busy={isLoading}>
      <dl>
        <div>
          <dt>{t('itemDetail.unitsSold')}</dt>
          <dd>{figure(quantityText(summary.unitsSold, byWeight))}</dd>
        </div>
        <div>
          <dt>{t('itemDetail.revenue')}</dt>
          <dd>{figure(formatMoney(summary.revenue))}</dd>
        </div>
        <div>
          <dt>{t('itemDetail.bills')}</dt>
          <dd>{figure(String(summary.bills))}</dd>
        </div>
      </dl>
      {profit !== null && !isLoading && (
        <p className={profit < 0 ? 'bad' : 'muted'}>{t('itemDetail.estProfit', { amount: formatMoneyGrouped(profit) })}</p>
      )}
    </div>
  );
}
