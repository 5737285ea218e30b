// A customer's account, laid out like a chat: money received on one side, bills and money paid out on the other, the latest last. It stores
// nothing itself: the component around it loads the entries, and is told about every payment.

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

/** What is needed to print a statement of the shown entries. */
export interface StatementAsk {
  readonly filter: TimelineFilter;
  readonly describe: (row: LedgerTimelineRow) => string;
}

export interface LedgerChatViewProps extends TalkProps {
  /** Another customer needs another `key`. */
  readonly customer: Customer;
  /** Below 0, the customer owes the shop. */
  readonly totalBalance: number;
  /** All entries of the account, in any order: the balance after each one is calculated from them. */
  readonly entries: readonly LedgerEntry[];
  /** The text for an account without any entry. */
  readonly emptyText?: string;
  /** Chooses which entries are shown, such as those of some days. */
  readonly rowFilter?: ((entry: LedgerEntry) => boolean) | undefined;
  /** Shown next to the choice of bills or payments. */
  readonly toolbar?: ReactNode;
  /** Allows the user to set the day on which the shop means to collect the money. */
  readonly collection?: Pick<NextCollectionProps, 'onSaved' | 'onError'> | undefined;
  /** Shown above the balance, to say whose account it is. */
  readonly header?: ReactNode;
  /** For money paid to the customer; without it there is no button. */
  readonly onPay?: (() => void) | undefined;
  /** For money received from the customer; without it there is no button. */
  readonly onReceive?: (() => void) | undefined;
  /** Called with the shown rows, newest first. */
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
