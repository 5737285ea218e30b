import type { OnlineOrder } from '../../../../rules/shop/online/onlineOrderRecord.ts';
import { useSaid } from '../../../base/useSaid.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { EmptyState } from '../../../kit/empty/EmptyState.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { ListSkeleton } from '../../../kit/skeletons/ListSkeleton.tsx';
import { onlineOrdersText } from '../../../locales/features/onlineOrders.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { listTabOf, onlineOrderTabCounts } from '../orderLists.ts';
import { EmptyInbox, type EmptyInboxProps } from './EmptyInbox.tsx';
import type { EmptyInbox as Empty } from './emptyInbox.ts';
import { InboxDays } from './InboxDays.tsx';
import { InboxRow, type InboxRowProps } from './InboxRow.tsx';
import type { InboxDesk, InboxView } from './inboxDesk.ts';

export interface InboxListProps extends Omit<EmptyInboxProps, 'state' | 'desk'> {
  readonly view: InboxView;
  readonly desk: InboxDesk;
  /** The orders of the open tab. */
  readonly listed: readonly OnlineOrder[];
  /** What is shown when there are none. */
  readonly empty: Empty;
  readonly row: (order: OnlineOrder) => Pick<InboxRowProps, 'secondsLeft' | 'steps' | 'onStep'>;
}

/** An error takes the place of the list only when there are no orders; otherwise it stands above them. */
export function InboxList({ view, desk, listed, empty, row, ...store }: InboxListProps) {
  const { t } = useLanguage();
  const say = useSaid();
  const { tab, from, to, orders, picked, busy, problem } = view;

  function content() {
    if (listed.length > 0) {
      return (
        <>
          {problem && <ErrorAlert>{say(problem)}</ErrorAlert>}
          <ul className="inbox">
            {listed.map((order) => (
              <InboxRow
                key={order.id}
                {...row(order)}
                order={order}
                isPicked={picked?.id === order.id}
                isBusy={busy.has(order.id)}
                onPick={() => desk.pick(order)}
              />
            ))}
          </ul>
          {!view.isWhole && (onlineOrderTabCounts(view.reply?.counts ?? null, orders ?? [])[tab] ?? 0) > listed.length && (
            <Button kind="outline" size="form" disabled={view.isLoading} onClick={desk.showMore}>
              {t('itemDetail.showMore')}
            </Button>
          )}
        </>
      );
    }
    if (problem) {
      return (
        <EmptyState compact title={say(problem)}>
          <Button onClick={desk.refresh}>{onlineOrdersText(t, 'retry')}</Button>
        </EmptyState>
      );
    }
    if (orders === null) return <ListSkeleton showToolbar={false} cols={3} />;
    return <EmptyInbox {...store} state={empty} desk={desk} />;
  }
  return (
    <>
      {listTabOf(tab) !== 'open' && <InboxDays from={from} to={to} onChange={desk.setDays} />}
      {content()}
    </>
  );
}
