// A customer's account as a talk: money taken on one side, bills and money given on the other, the latest last. It holds nothing of its own
// that matters: its owner loads the entries, and every change of money goes back to him.

import { ArrowDown, ArrowUp } from 'lucide-react';
import { type ReactNode, useMemo, useState } from 'react';
import { balanceStateOf, type Customer } from '../../../../rules/shop/customers/customerRecord.ts';
import type { LedgerEntry } from '../../../../rules/shop/customers/ledgerRecord.ts';
import {
  buildLedgerTimeline,
  filterTimelineRows,
  type LedgerTimelineRow,
  type TimelineFilter,
} from '../../../../rules/shop/customers/ledgerTimeline.ts';
import { isLoyaltyOn } from '../../../../rules/shop/customers/loyaltySettings.ts';
import { useDates, useMoney, useSettings } from '../../../base/ShopProvider.tsx';
import { LedgerFrame } from '../../../frame/pages/LedgerFrame.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { SegmentedChoice } from '../../../kit/buttons/SegmentedChoice.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { BalanceSummary } from './chat/BalanceSummary.tsx';
import { LedgerTalk, type TalkProps } from './chat/LedgerTalk.tsx';
import { NextCollection, type NextCollectionProps } from './chat/NextCollection.tsx';
import { PointsHistory } from './chat/PointsHistory.tsx';
import { QuickActions } from './chat/QuickActions.tsx';
import { useRowWords } from './chat/useRowWords.tsx';
import './chat/ledger.css';

/** What a statement of the shown entries needs to know. */
export interface StatementAsk {
  readonly filter: TimelineFilter;
  readonly describe: (row: LedgerTimelineRow) => string;
}

export interface LedgerChatViewProps extends TalkProps {
  /** Another one needs another `key`. */
  readonly customer: Customer;
  /** Below 0 he owes the shop. */
  readonly totalBalance: number;
  /** All that is known of him, in any order: the balance after each is worked out from them. */
  readonly entries: readonly LedgerEntry[];
  /** Where there is no entry at all. */
  readonly emptyText?: string;
  /** Which entries are shown, as those of some days. */
  readonly rowFilter?: ((entry: LedgerEntry) => boolean) | undefined;
  /** Beside the choice of bills or payments. */
  readonly toolbar?: ReactNode;
  /** Lets the day be set on which the shop means to collect. */
  readonly collection?: Pick<NextCollectionProps, 'onSaved' | 'onError'> | undefined;
  /** Above the balance: who it is. */
  readonly header?: ReactNode;
  /** Money given; without it there is no button for it. */
  readonly onPay?: (() => void) | undefined;
  /** Money taken. */
  readonly onReceive?: (() => void) | undefined;
  /** With the rows that are shown, newest first. */
  readonly onStatement: (rows: readonly LedgerTimelineRow[], ask: StatementAsk) => void;
}

type Chip = TimelineFilter | 'points';

export function LedgerChat(props: LedgerChatViewProps) {
  const { customer, totalBalance, entries, emptyText, rowFilter, toolbar, collection, header, ...rest } = props;
  const { onPay, onReceive, onStatement, ...talk } = rest;
  const { t } = useLanguage();
  const { getMoneyDecimals } = useMoney();
  const { toDateKey } = useDates();
  const hasPoints = isLoyaltyOn(useSettings().businessSettingsOrEmpty());
  const words = useRowWords();
  const [chosen, setChosen] = useState<Chip>('all');
  const chip = chosen === 'points' && !hasPoints ? 'all' : chosen;
  const filter = chip === 'points' ? 'all' : chip;
  const owes = balanceStateOf(totalBalance, getMoneyDecimals()) === 'receive';
  const mayCollect = customer.serverId !== null && (owes || customer.nextCollectionDate !== null);

  const timeline = useMemo(
    () => buildLedgerTimeline(entries, totalBalance, { toDateKey, decimals: getMoneyDecimals() }),
    [entries, totalBalance, toDateKey, getMoneyDecimals],
  );
  const shown = useMemo(() => {
    const passed = rowFilter ? timeline.filter(({ entry }) => rowFilter(entry)) : timeline;
    return filterTimelineRows(passed, filter);
  }, [timeline, rowFilter, filter]);

  return (
    <div className="leaf ledgerChat">
      <LedgerFrame
        entries={chip === 'points' ? null : shown.length}
        side={
          <>
            {header}
            <BalanceSummary customer={customer} totalBalance={totalBalance} hasPoints={hasPoints} />
            {collection && mayCollect && <NextCollection customer={customer} totalBalance={totalBalance} {...collection} />}
            <QuickActions
              customer={customer}
              totalBalance={totalBalance}
              onStatement={() => onStatement(shown, { filter, describe: words.describe })}
            />
            <SegmentedChoice<Chip>
              wide
              label={t('customers.show')}
              value={chip}
              onChange={setChosen}
              options={[
                { value: 'all', text: t('customers.all') },
                { value: 'bills', text: t('customers.filterBills') },
                { value: 'payments', text: t('customers.filterPayments') },
                ...(hasPoints ? [{ value: 'points' as const, text: `★ ${t('customers.pointsHistory')}` }] : []),
              ]}
            />
            {toolbar}
          </>
        }
        buttons={
          (onPay || onReceive) && (
            <>
              {onPay && (
                <Button onClick={onPay}>
                  <ArrowUp />
                  {t('customers.ledgerPay')}
                </Button>
              )}
              {onReceive && (
                <Button kind="next" onClick={onReceive}>
                  <ArrowDown />
                  {t('customers.ledgerReceive')}
                </Button>
              )}
            </>
          )
        }
      >
        {chip === 'points' ? (
          <PointsHistory key={totalBalance} customer={customer} />
        ) : (
          <LedgerTalk
            {...talk}
            words={words}
            rows={shown}
            emptyText={timeline.length > 0 ? t('customers.ledgerNoMatch') : (emptyText ?? t('customers.ledgerEmpty'))}
          />
        )}
      </LedgerFrame>
    </div>
  );
}
