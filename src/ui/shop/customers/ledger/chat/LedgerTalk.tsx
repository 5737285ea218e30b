import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { groupByDay, type LedgerTimelineRow } from '../../../../../rules/shop/customers/ledgerTimeline.ts';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { EmptyState } from '../../../../kit/empty/EmptyState.tsx';
import { ErrorAlert } from '../../../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { LedgerRowWords } from '../rowWords.ts';
import { DayHeading } from './DayHeading.tsx';
import { LedgerSlip, type SlipActions } from './LedgerSlip.tsx';
import { PaymentDetails } from './PaymentDetails.tsx';
import { WaitingSlips } from './WaitingSlips.tsx';

export interface TalkProps extends SlipActions {
  readonly isLoading: boolean;
  /** Why the entries could not be read; those that were loaded before stay. */
  readonly problem?: { readonly text: string; readonly onRetry: () => void } | null;
}

export interface LedgerTalkProps extends TalkProps {
  /** Newest first. */
  readonly rows: readonly LedgerTimelineRow[];
  readonly words: LedgerRowWords;
  readonly emptyText: string;
}

/** The number of entries that are rendered at once. A regular customer has thousands after some years, and users look at the latest ones. */
const STEP = 200;

export function LedgerTalk({ rows, words, emptyText, isLoading, problem, ...actions }: LedgerTalkProps) {
  const { t } = useLanguage();
  const [opened, setOpened] = useState<LedgerTimelineRow | null>(null);
  const [drawn, setDrawn] = useState(STEP);
  const viewBill =
    actions.onViewBill &&
    ((salesOrderId: number) => {
      setOpened(null);
      actions.onViewBill?.(salesOrderId);
    });
  if (isLoading && rows.length === 0) return <WaitingSlips />;
  return (
    <>
      {rows.length === 0 && !problem && <EmptyState compact title={emptyText} />}
      {rows.length > drawn && <Earlier key={drawn} onReached={() => setDrawn(drawn + STEP)} />}
      {groupByDay(rows.slice(0, drawn).reverse()).map(({ dayKey, rows: ofDay }) => (
        <section key={dayKey}>
          <DayHeading dayKey={dayKey} />
          <ul className="slips">
            {ofDay.map((row) => (
              <LedgerSlip key={row.key} row={row} words={words} onOpen={setOpened} {...actions} />
            ))}
          </ul>
        </section>
      ))}
      {problem && (
        <div className="notRead">
          <ErrorAlert>{problem.text}</ErrorAlert>
          <Button kind="outline" size="form" onClick={problem.onRetry}>
            {t('customers.pointsRetry')}
          </Button>
        </div>
      )}
      {opened && <PaymentDetails row={opened} words={words} onViewBill={viewBill} onClose={() => setOpened(null)} />}
    </>
  );
}

/** Stands above the rendered entries. When the user scrolls up towards it, more are rendered. */
function Earlier({ onReached }: { readonly onReached: () => void }) {
  const reached = useEffectEvent(onReached);
  const mark = useRef<HTMLElement>(null);
  useEffect(() => {
    const { current } = mark;
    if (!current) return;
    const sight = new IntersectionObserver((looks) => looks.at(-1)?.isIntersecting && reached(), {
      root: current.closest('.lines'),
      rootMargin: '2000px 0px',
    });
    sight.observe(current);
    return () => sight.disconnect();
  }, []);
  return <i ref={mark} />;
}
