import { RefreshCw } from 'lucide-react';
import type { OnlineOrder } from '../../../../rules/shop/online/onlineOrderRecord.ts';
import { ONLINE_ORDER_TABS, type OnlineOrderTab } from '../../../../rules/shop/online/orderStatus.ts';
import { useDone } from '../../../base/outcome/useDone.tsx';
import { useShop } from '../../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../../base/screenData.ts';
import { ScreenId } from '../../../base/screenId.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { useOnlineOrderCounts } from '../../../base/useOnlineOrderCounts.tsx';
import { AdminLayout } from '../../../frame/AdminLayout.tsx';
import { Tabs } from '../../../frame/pages/Tabs.tsx';
import { TwoPanes } from '../../../frame/pages/TwoPanes.tsx';
import { classNames } from '../../../kit/base/classNames.ts';
import { IconButton } from '../../../kit/buttons/IconButton.tsx';
import { EmptyState } from '../../../kit/empty/EmptyState.tsx';
import { ControlledToast } from '../../../kit/over/ControlledToast.tsx';
import { onlineOrdersText } from '../../../locales/features/onlineOrders.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import { acceptSecondsLeft } from '../acceptCountdown.ts';
import { createOrderPage } from '../browser/orderPage.ts';
import { OnlineOrderReasonDialog } from '../cancel/OnlineOrderReasonDialog.tsx';
import { onlineOrderTabCounts, ordersOfTab } from '../orderLists.ts';
import { onlineOrderRightsOf } from '../orderRights.ts';
import { type OrderStep, onlineOrderActions } from '../orderSteps.ts';
import { onlineOrdersEmptyState } from './emptyInbox.ts';
import { InboxBanners } from './InboxBanners.tsx';
import { InboxList } from './InboxList.tsx';
import { InboxMenu } from './InboxMenu.tsx';
import { createInboxDesk } from './inboxDesk.ts';
import { createMakeBillDesk } from './makeBillDesk.ts';
import { OnlineOrderDetailPanel } from './OnlineOrderDetailPanel.tsx';
import { OnlineOrderMakeBillDialog } from './OnlineOrderMakeBillDialog.tsx';
import { pauseOf } from './pause.ts';
import './inbox.css';

export interface OnlineOrdersScreenProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
}

const TAB_WORDS = {
  waiting: 'tabWaiting',
  accepted: 'tabAccepted',
  preparing: 'tabPreparing',
  ready: 'tabReady',
  completed: 'tabCompleted',
  cancelled: 'tabCancelled',
} as const;

/** The screen of the online orders, from the moment a customer sends one until it is billed. */
export default function OnlineOrdersScreen({ onNavigate, onLogout }: OnlineOrdersScreenProps) {
  const { t } = useLanguage();
  const shop = useShop();
  const { hasPermission } = useAuth();
  const counts = useOnlineOrderCounts();
  const rights = onlineOrderRightsOf(hasPermission);
  const [desk, view] = useDesk(() =>
    createInboxDesk({ ...shop, page: createOrderPage(window, shop.status), canView: rights.canView, today: shop.dates.todayKey }),
  );
  const [makeBillDesk, { bill }] = useDesk(() =>
    createMakeBillDesk({
      ...shop,
      page: createOrderPage(window, shop.status),
      nowUtcStamp: shop.dates.nowUtcStamp,
      shopCountryCode: shop.settings.getCountryPhoneCode,
      onBill: (onlineOrderCart) => onNavigate(ScreenId.BILLING, { onlineOrderCart }),
    }),
  );
  const { tab, orders, reply, picked, detail, busy, asked, intake, toast, now } = view;
  const shownToast = useDone(toast);
  const frame = { currentScreen: ScreenId.ONLINE_ORDERS, title: onlineOrdersText(t, 'title'), onNavigate, onLogout };
  if (!rights.canView) {
    return (
      <AdminLayout {...frame}>
        <EmptyState title={t('common.noActionPermission')} />
      </AdminLayout>
    );
  }

  const secondsLeftOf = (order: OnlineOrder) => acceptSecondsLeft(order, now, intake?.acceptMinutes);
  const stepsFor = (order: OnlineOrder) => onlineOrderActions(order, rights, secondsLeftOf(order));
  const takeStep = (order: OnlineOrder) => (step: OrderStep) => {
    const steps: Readonly<Record<OrderStep, () => void>> = {
      accept: () => desk.accept(order),
      reject: () => desk.ask('reject', order),
      preparing: () => desk.setStatus(order, 'Preparing'),
      ready: () => desk.setStatus(order, 'Ready'),
      makeBill: () => void desk.take(order, () => makeBillDesk.begin(order)),
      cancel: () => desk.ask('cancel', order),
    };
    steps[step]();
  };

  const listed = ordersOfTab(orders ?? [], tab);
  const badges = onlineOrderTabCounts(reply?.counts ?? null, orders ?? []);
  const pause = pauseOf([intake, counts.active ? counts : null, reply], shop.dates.formatTime);
  const current = detail ?? picked;
  const hasSourceAlert = counts.sourceAlert || reply?.sourceAlert === true;
  return (
    <AdminLayout
      {...frame}
      actions={
        <>
          <IconButton label={onlineOrdersText(t, 'refresh')} disabled={view.isLoading} onClick={desk.refresh}>
            <RefreshCw className={view.isLoading ? 'spins' : undefined} />
          </IconButton>
          <InboxMenu
            isPaused={pause.isPaused}
            onPause={rights.canManage && intake ? (pauseFor) => void desk.pause(pauseFor) : null}
          />
        </>
      }
    >
      <div className={classNames('onlineInbox', picked && 'reading')}>
        <InboxBanners
          rights={rights}
          pause={pause}
          hasSourceAlert={hasSourceAlert}
          onPause={(pauseFor) => void desk.pause(pauseFor)}
        />
        <Tabs
          onPlate
          label={onlineOrdersText(t, 'title')}
          current={tab}
          onChange={(id) => desk.showTab(ONLINE_ORDER_TABS.find((known) => known === id) ?? 'waiting')}
          tabs={ONLINE_ORDER_TABS.map((id) => ({
            id,
            text: onlineOrdersText(t, TAB_WORDS[id]),
            ...(badges[id] ? { count: badges[id] } : {}),
            urgent: id === 'waiting',
          }))}
        />
        <TwoPanes
          back={{ text: onlineOrdersText(t, 'back'), onBack: () => desk.pick(null) }}
          nothingPicked={onlineOrdersText(t, 'pickOrder')}
          list={
            <InboxList
              view={view}
              desk={desk}
              listed={listed}
              empty={onlineOrdersEmptyState({
                tab,
                isOnline: view.isOnline,
                otherCount: otherCountOf(tab, badges, orders?.length ?? 0),
                published: counts.published,
                setUp: counts.setUp,
                takeOrders: intake?.takeOrders ?? null,
                serverReady: intake?.serverReady ?? null,
                paused: pause.isPaused,
                pausedUntil: pause.until,
              })}
              pausedUntil={pause.until}
              storeUrl={counts.storeUrl}
              canManage={rights.canManage}
              onOpenStore={() => onNavigate(ScreenId.SETTINGS_ONLINE_STORE)}
              row={(order) => ({ secondsLeft: secondsLeftOf(order), steps: stepsFor(order), onStep: takeStep(order) })}
            />
          }
          record={
            picked &&
            current && (
              <OnlineOrderDetailPanel
                key={picked.id}
                order={picked}
                detail={detail}
                secondsLeft={secondsLeftOf(current)}
                steps={stepsFor(current)}
                isBusy={busy.has(picked.id)}
                isBilledHere={bill?.order.id === picked.id}
                onStep={takeStep(picked)}
              />
            )
          }
        />
      </div>
      {asked && <OnlineOrderReasonDialog {...asked} onSubmit={desk.giveReason} onClose={desk.closeQuestion} />}
      {bill && (
        <OnlineOrderMakeBillDialog
          bill={bill}
          maySaveCustomer={rights.canCreateCustomers}
          onConfirm={(choice) => void makeBillDesk.confirm(choice, detail)}
          onClose={makeBillDesk.giveUp}
        />
      )}
      <ControlledToast toast={shownToast} onClose={desk.forgetToast} />
    </AdminLayout>
  );
}

function otherCountOf(tab: OnlineOrderTab, badges: Readonly<Record<OnlineOrderTab, number | null>>, listed: number): number {
  const counted = ONLINE_ORDER_TABS.filter((other) => other !== tab).reduce((sum, other) => sum + (badges[other] ?? 0), 0);
  return Math.max(listed, counted);
}
