import { type ReactNode, useEffect, useEffectEvent, useLayoutEffect, useMemo } from 'react';
import type { OnlineOrderLink } from '../../../../rules/shop/online/onlineOrder.ts';
import type { Anchor } from '../../../base/placement/floatingPlace.ts';
import { useFloatingPlacement } from '../../../base/placement/useFloatingPlacement.tsx';
import { useShop } from '../../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../../base/screenData.ts';
import { ScreenId } from '../../../base/screenId.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { useToast } from '../../../kit/over/ToastProvider.tsx';
import { onlineOrdersText } from '../../../locales/features/onlineOrders.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { createOrderPage } from '../browser/orderPage.ts';
import { createAlertSettings } from '../newOrderAlert.ts';
import { createOrderAlertSound } from './alertSound.ts';
import { createSpeaker } from './browser/speaker.ts';
import { createWindowChannel } from './browser/windowChannel.ts';
import { onlineOrderLinkWordKey } from './linkWord.ts';
import { NewOrderButtons } from './NewOrderButtons.tsx';
import { type NewOrderNotice, newOrderNoticeOf, withCountPrefix } from './newOrderNotice.ts';
import { createOrderWatch } from './orderWatch.ts';
import { WatchContext, type Watched } from './WatchContext.tsx';
import './watcher.css';

export interface OnlineOrdersWatcherProps {
  readonly currentScreen: string;
  readonly canView: boolean;
  readonly onNavigate: OnNavigate;
  /** The screens. Those for billing show new orders in a bar of their own. */
  readonly children: ReactNode;
}

/** Mounted from the sign-in to the sign-out, whatever the screen. */
export function OnlineOrdersWatcher({ currentScreen, canView, onNavigate, children }: OnlineOrdersWatcherProps) {
  const shop = useShop();
  const { t } = useLanguage();
  const { showToast } = useToast();
  const [watch, view] = useDesk(() =>
    createOrderWatch({
      ...shop,
      fetchCount: shop.calls.onlineOrders.fetchOnlineOrderCount,
      alerts: createAlertSettings(shop.store),
      sound: createOrderAlertSound(createSpeaker(), shop.log),
      page: createOrderPage(window, shop.status),
      channel: createWindowChannel(shop.businessKeys.currentBusinessId()),
    }),
  );
  const inboxOpen = currentScreen === ScreenId.ONLINE_ORDERS;
  useLayoutEffect(() => watch.look({ canView, inboxOpen }), [watch, canView, inboxOpen]);

  useEffect(() => {
    document.title = withCountPrefix(document.title, view.count);
  }, [view.count]);
  useEffect(
    () => () => {
      document.title = withCountPrefix(document.title, 0);
    },
    [],
  );

  const tellLink = useEffectEvent((link: OnlineOrderLink | null) => {
    const word = onlineOrderLinkWordKey(link);
    if (word) showToast('warning', onlineOrdersText(t, word));
  });
  useEffect(() => shop.events.on('zelmar:online-order-billed', ({ link }) => tellLink(link)), [shop.events]);

  const watched = useMemo<Watched>(() => ({ watch, openInbox: () => onNavigate(ScreenId.ONLINE_ORDERS) }), [watch, onNavigate]);
  const notice = newOrderNoticeOf(currentScreen, view);
  return (
    <WatchContext value={watched}>
      {children}
      {notice?.where === 'floating' && <FloatingNotice notice={notice} count={view.count} watched={watched} />}
    </WatchContext>
  );
}

/** The first place is also that of the upload strip, which takes it over as soon as it has something to say. */
const ANCHORS: readonly Anchor[] = Object.freeze(['top-center', 'under-end', 'bottom-end', 'bottom-start']);

function FloatingNotice({
  notice,
  count,
  watched,
}: {
  readonly notice: NewOrderNotice;
  readonly count: number;
  readonly watched: Watched;
}) {
  const { ref, style, compact } = useFloatingPlacement(ANCHORS, true, `${count}|${notice.showSound}`);
  return (
    <div className="floatingOrders" data-yields="" ref={ref} style={style}>
      <NewOrderButtons
        notice={notice}
        count={count}
        compact={compact}
        onOpen={watched.openInbox}
        onUnlockSound={() => void watched.watch.unlockSound()}
      />
    </div>
  );
}
