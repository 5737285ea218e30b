// All screens by their ids, and which screen follows which. Screens don't know each other: they report what was done, and this table
// decides what comes next.

import type { ReactNode } from 'react';
import type { Business } from '../../rules/session/businesses.ts';
import type { Customer } from '../../rules/shop/customers/customerRecord.ts';
import { LazyScreen, lazyScreen } from '../base/LazyScreen.tsx';
import type { HandedOver, ScreenData } from '../base/screenData.ts';
import { ScreenId } from '../base/screenId.ts';
import { BusinessSelection } from '../session/shops/BusinessSelection.tsx';
import { LoginPage } from '../session/signIn/LoginPage.tsx';
import { CounterPosScreen } from '../shop/billing/counter/CounterPosScreen.tsx';
import { BillingScreen } from '../shop/billing/grid/BillingScreen.tsx';
import { HeldOrdersScreen } from '../shop/billing/held/list/HeldOrdersScreen.tsx';
import { PaymentScreen } from '../shop/billing/payment/PaymentScreen.tsx';
import { PaymentSuccessScreen } from '../shop/billing/success/PaymentSuccessScreen.tsx';
import type { AssistantPanel } from '../shop/reports/dashboard/AskAiButton.tsx';
import { DashboardScreen } from '../shop/reports/dashboard/DashboardScreen.tsx';
import { ShiftScreen } from '../shop/shifts/ShiftScreen.tsx';
import type { RequireShift } from '../shop/shifts/shiftGuard.ts';
import { OFFICE_SCREENS } from './officeScreens.tsx';
import type { ScreenProps } from './screenProps.ts';
import { UserGuide } from './UserGuide.tsx';

export interface ScreenRequest extends ScreenProps {
  /** The same object as long as the screen shows. */
  readonly screenData: HandedOver;
  readonly isSignedIn: boolean;
  readonly businesses: readonly Business[];
  readonly requireShift: RequireShift;
  /** When somebody was last sent to open a shift: epoch ms, 0 before that. */
  readonly shiftCheckedAt: number;
  /** Returns to the screen that waited for an open shift; false when there is none. */
  readonly returnFromShift: () => boolean;
  /** Opens the billing screen that the shop has chosen, without checking the shift, which is known to be open. */
  readonly openBilling: (data: ScreenData<'billing'>) => void;
  /** False when the next bill begins right after a payment. */
  readonly showsPaymentSuccess: () => boolean;
}

const CustomerSelectScreen = lazyScreen(() => import('../shop/customers/CustomerSelectScreen.tsx'), 'CustomerSelectScreen');
const PublicPages = lazyScreen(() => import('../help/publicPages/PublicPages.tsx'), 'PublicPages');
const AskAiPanel = lazyScreen(() => import('../help/assistant/AskAiPanel.tsx'), 'AskAiPanel');

const Assistant: AssistantPanel = (props) => <LazyScreen file={AskAiPanel} given={props} />;

export function renderScreen(screen: ScreenId, request: ScreenRequest): ReactNode {
  const { businesses, onNavigate, onLogout, screenData, shiftCheckedAt, returnFromShift, showsPaymentSuccess } = request;
  const props: ScreenProps = { onNavigate, onLogout };
  const goHome = () => onNavigate(ScreenId.DASHBOARD);
  switch (screen) {
    case ScreenId.LOGIN:
    case ScreenId.REPORT_ORDER_COUNT: // no menu or button leads to this screen
      return <LoginPage onLoginSuccess={goHome} />;
    case ScreenId.SELECTION:
      return <BusinessSelection businesses={businesses} onSelectionComplete={goHome} />;
    case ScreenId.DASHBOARD:
      return <DashboardScreen {...props} assistant={Assistant} />;
    case ScreenId.BILLING:
      return <BillingScreen {...props} screenData={screenData} onPayment={() => onNavigate(ScreenId.PAYMENT, {}, true)} />;
    case ScreenId.COUNTER_BILLING:
      return <CounterPosScreen onNavigate={onNavigate} screenData={screenData} />;
    case ScreenId.SHIFT:
      return (
        <ShiftScreen
          {...props}
          shiftCheckedAt={shiftCheckedAt}
          onShiftOpened={returnFromShift}
          onContinueSelling={() => returnFromShift() || onNavigate(ScreenId.BILLING)}
          onShiftClosed={goHome}
          onBack={goHome}
        />
      );
    case ScreenId.HELD_ORDERS:
      return (
        <HeldOrdersScreen
          requireShift={request.requireShift}
          onResumeOrder={(resumeOrder, payNow) => request.openBilling({ resumeOrder, payNow })}
          onBack={() => onNavigate(ScreenId.BILLING)}
        />
      );
    case ScreenId.PAYMENT_SUCCESS:
      return (
        <PaymentSuccessScreen screenData={screenData} onNewOrder={(scanned) => onNavigate(ScreenId.BILLING, { scanned }, true)} />
      );
    case ScreenId.PAYMENT:
      return (
        <PaymentScreen
          onComplete={(orderData) =>
            onNavigate(ScreenId.PAYMENT_SUCCESS, { orderData, skipSuccessScreen: !showsPaymentSuccess() })
          }
          onCancel={() => onNavigate(ScreenId.BILLING, {}, true)}
        />
      );
    case ScreenId.CUSTOMER_SELECT: {
      const given = {
        onSelectCustomer: (selectedCustomer: Customer) => onNavigate(ScreenId.BILLING, { selectedCustomer }),
        onClose: () => onNavigate(ScreenId.BILLING),
      };
      return <LazyScreen file={CustomerSelectScreen} given={given} />;
    }
    case ScreenId.WIKI:
      return <UserGuide />;
    case ScreenId.DOWNLOAD_APPS:
    case ScreenId.RELEASE_NOTES:
    case ScreenId.DOWNLOAD_LATEST:
      return <LazyScreen file={PublicPages} given={{ screen, signedIn: request.isSignedIn }} />;
    default:
      return <LazyScreen file={OFFICE_SCREENS[screen]} given={{ ...props, screenData }} />;
  }
}
