// Decides which screen shows: whether this user may see it, whether it needs an open shift, and what lies over it.

import { useCallback, useLayoutEffect } from 'react';
import { useShop } from '../base/ShopProvider.tsx';
import type { OnNavigate } from '../base/screenData.ts';
import { ScreenId } from '../base/screenId.ts';
import { HomeLayoutType } from '../base/settings/businessSettings.ts';
import { useDesk } from '../base/useDesk.tsx';
import { canOpenScreen } from '../frame/screenRights.ts';
import { TalkScope } from '../help/assistant/TalkScope.tsx';
import { useAfter } from '../kit/base/useAfter.tsx';
import { OverlayLoader } from '../kit/over/OverlayLoader.tsx';
import { useToast } from '../kit/over/ToastProvider.tsx';
import { useLanguage } from '../locales/LanguageProvider.tsx';
import { useAuth, useSignedOutElsewhere } from '../session/auth/AuthProvider.tsx';
import { ReceiptsToPrint } from '../shop/billing/counter/pay/ReceiptsToPrint.tsx';
import { onlineOrderRightsOf } from '../shop/online/orderRights.ts';
import { OnlineOrdersWatcher } from '../shop/online/watcher/OnlineOrdersWatcher.tsx';
import { ShiftGate, ShiftGuardContext } from '../shop/shifts/ShiftGate.tsx';
import { useShift } from '../shop/shifts/ShiftProvider.tsx';
import { needsOpenShift, type RequireShift, returnTargetOf } from '../shop/shifts/shiftGuard.ts';
import { createPageAddress } from './browser/pageAddress.ts';
import { ErrorBoundary } from './ErrorBoundary.tsx';
import { DesktopOverlays } from './overlays/DesktopOverlays.tsx';
import { Refused } from './Refused.tsx';
import { guard } from './routes/guards.ts';
import { createNavigator } from './routes/navigator.ts';
import { renderScreen } from './screens.tsx';
import { releaseOrderIn, useOnlineOrderBillLock } from './useOnlineOrderBillLock.tsx';
import { useSignOut } from './useSignOut.tsx';
import './app.css';

export function AppRoot() {
  const { t } = useLanguage();
  const shop = useShop();
  const { user, businesses, hasPermission, isSigningOut } = useAuth();
  const { refreshShiftDetail, isShiftOpen } = useShift();
  const { showToast } = useToast();

  const isCounterShop = () => shop.settings.homeLayoutType() === HomeLayoutType.LIST;
  const [navigator, { screen: routed, data, isFirst, isCheckingShift, shiftCheckedAt }] = useDesk(() =>
    createNavigator({
      address: createPageAddress(window),
      payments: shop.paymentReturns,
      isCounterShop,
      refreshShift: refreshShiftDetail,
      onGivenUp: (given) => releaseOrderIn(given, shop.calls.onlineOrders),
      now: shop.clock.now,
    }),
  );
  const navigate = useCallback<OnNavigate>(
    (screen, handed, isOpen = isShiftOpen) => navigator.navigate(screen, handed, isOpen),
    [navigator, isShiftOpen],
  );
  const { requestSignOut, signInAgain, dialog } = useSignOut(navigator);
  useSignedOutElsewhere(startAgain);

  const isSignedIn = user !== null;
  const maySell = hasPermission('ACCESS_POS');
  const { screen, refusal, redirect } = guard({
    screen: routed,
    isFirst,
    isCounterShop: isCounterShop(),
    isSignedIn,
    maySell,
    canOpen: (id) => canOpenScreen(id, hasPermission),
  });
  useLayoutEffect(() => {
    if (redirect) navigator.goTo(redirect);
  }, [redirect, navigator]);
  const isSlow = useAfter(isCheckingShift || isSigningOut);
  useOnlineOrderBillLock(screen);
  if (redirect) return null;

  const shiftGuard =
    (isOpen: boolean): RequireShift =>
    (action, { returnTo, messageKey = 'shift.startShiftToSell' } = {}) => {
      if (!maySell) return action();
      const sendToOpenIt = () => {
        showToast('info', t(messageKey));
        navigator.goToShift(returnTo === undefined ? returnTargetOf(screen, data) : returnTo);
      };
      navigator.withShift(action, sendToOpenIt, isOpen);
    };
  const sendToShift = () => {
    if (screen === ScreenId.REFUND) showToast('info', t('shift.startShiftForMoney'));
    navigator.goToShift(returnTargetOf(screen, data));
  };

  const given = { onNavigate: navigate, onLogout: requestSignOut };
  const content = refusal ? (
    <Refused reason={refusal} {...given} />
  ) : (
    renderScreen(screen, {
      ...given,
      isSignedIn,
      businesses,
      screenData: data,
      requireShift: shiftGuard(isShiftOpen), // held bills open without waiting for the server, since no money is taken yet
      shiftCheckedAt,
      returnFromShift: navigator.returnFromShift,
      openBilling: (handed) => navigator.goTo(ScreenId.BILLING, handed),
      showsPaymentSuccess: shop.display.showPaymentSuccess,
    })
  );
  const { canView: canViewOrders } = onlineOrderRightsOf(hasPermission);
  const isGated = isSignedIn && maySell && !refusal && needsOpenShift(screen);
  const shown = (
    <ErrorBoundary resetKey={screen} store={shop.store} onHome={() => navigator.goTo(ScreenId.DASHBOARD)}>
      <ReceiptsToPrint>{isGated ? <ShiftGate onNoShift={sendToShift}>{content}</ShiftGate> : content}</ReceiptsToPrint>
    </ErrorBoundary>
  );
  return (
    <ShiftGuardContext value={shiftGuard(false)}>
      <div className="app">
        {isSignedIn ? (
          <OnlineOrdersWatcher currentScreen={screen} canView={canViewOrders} onNavigate={navigate}>
            <TalkScope>{shown}</TalkScope>
          </OnlineOrdersWatcher>
        ) : (
          shown
        )}
        {isSignedIn && <DesktopOverlays screen={screen} onSell={() => navigate(ScreenId.BILLING)} onSignInAgain={signInAgain} />}
        <OverlayLoader show={isSlow} text={t(isSigningOut ? 'pinLock.signingOut' : 'shift.checkingShift')} />
        {dialog}
      </div>
    </ShiftGuardContext>
  );
}

/** Called after a sign-out in another window: nothing of the account may stay in this one. */
function startAgain(): void {
  location.hash = ScreenId.LOGIN;
  location.reload();
}
