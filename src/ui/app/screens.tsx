// Every screen by its id, and where each leads. Screens don't know each other: they say what was done, and this table knows what follows.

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
import { REPORT_SCREENS } from './reportScreens.tsx';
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
  /** Back to what waited for an open shift; false when nothing did. */
  readonly returnFromShift: () => boolean;
  /** The billing screen that the shop has chosen, at once: a shift is known to be open. */
  readonly openBilling: (data: ScreenData<'billing'>) => void;
  /** Else the next bill begins at once. */
  readonly showsPaymentSuccess: () => boolean;
}

const SettingsHome = lazyScreen(() => import('../settings/SettingsHome.tsx'), 'SettingsHome');
const OtherDevicesSettings = lazyScreen(() => import('../settings/OtherDevicesSettings.tsx'), 'OtherDevicesSettings');
const GeneralSettings = lazyScreen(() => import('../settings/general/GeneralSettings.tsx'), 'GeneralSettings');
const LoyaltySettings = lazyScreen(() => import('../settings/loyalty/LoyaltySettings.tsx'), 'LoyaltySettings');
const PaymentTypeList = lazyScreen(() => import('../settings/paymentTypes/PaymentTypeList.tsx'), 'PaymentTypeList');
const TaxList = lazyScreen(() => import('../settings/taxes/TaxList.tsx'), 'TaxList');
const TableList = lazyScreen(() => import('../settings/tables/TableList.tsx'), 'TableList');
const PosDisplaySettings = lazyScreen(() => import('../settings/billingLayout/PosDisplaySettings.tsx'), 'PosDisplaySettings');
const EditBusiness = lazyScreen(() => import('../settings/business/EditBusiness.tsx'), 'EditBusiness');
const MyBusinesses = lazyScreen(() => import('../settings/business/MyBusinesses.tsx'), 'MyBusinesses');
const CustomerSelectScreen = lazyScreen(() => import('../shop/customers/CustomerSelectScreen.tsx'), 'CustomerSelectScreen');
const CustomerDetail = lazyScreen(() => import('../shop/customers/detail/CustomerDetail.tsx'), 'CustomerDetail');
const CustomerList = lazyScreen(() => import('../shop/customers/directory/CustomerList.tsx'), 'CustomerList');
const ItemLookupScreen = lazyScreen(() => import('../shop/products/ItemLookupScreen.tsx'), 'ItemLookupScreen');
const ProductList = lazyScreen(() => import('../shop/products/list/ProductList.tsx'), 'ProductList');
const ProductForm = lazyScreen(() => import('../shop/products/form/ProductForm.tsx'), 'ProductForm');
const ProductDetail = lazyScreen(() => import('../shop/products/detail/ProductDetail.tsx'), 'ProductDetail');
const LabelPrintScreen = lazyScreen(() => import('../shop/products/labels/LabelPrintScreen.tsx'), 'LabelPrintScreen');
const OrderHistory = lazyScreen(() => import('../shop/receipts/history/OrderHistory.tsx'), 'OrderHistory');
const OrderDetail = lazyScreen(() => import('../shop/receipts/history/OrderDetail.tsx'), 'OrderDetail');
const RefundScreen = lazyScreen(() => import('../shop/refunds/RefundScreen.tsx'), 'RefundScreen');
const ReceiptSettings = lazyScreen(() => import('../shop/receipts/settings/content/ReceiptSettings.tsx'), 'ReceiptSettings');
const ReceiptTemplateScreen = lazyScreen(
  () => import('../shop/receipts/settings/printers/ReceiptTemplateScreen.tsx'),
  'ReceiptTemplateScreen',
);

const CustomerLedger = lazyScreen(() => import('../shop/customers/ledger/screen/CustomerLedger.tsx'), 'CustomerLedger');
const CreditDue = lazyScreen(() => import('../shop/customers/dues/CreditDue.tsx'), 'CreditDue');
const CollectionsDue = lazyScreen(() => import('../shop/customers/dues/CollectionsDue.tsx'), 'CollectionsDue');
const ShiftList = lazyScreen(() => import('../shop/shifts/list/ShiftList.tsx'), 'ShiftList');
const CategoryList = lazyScreen(() => import('../shop/products/options/CategoryList.tsx'), 'CategoryList');
const DiscountList = lazyScreen(() => import('../shop/products/options/DiscountList.tsx'), 'DiscountList');
const OtherChargesList = lazyScreen(() => import('../shop/products/options/OtherChargesList.tsx'), 'OtherChargesList');
const DiningOptionList = lazyScreen(() => import('../shop/products/options/DiningOptionList.tsx'), 'DiningOptionList');
const ModifierList = lazyScreen(() => import('../shop/products/options/modifiers/ModifierList.tsx'), 'ModifierList');
const ModifierForm = lazyScreen(() => import('../shop/products/options/modifiers/ModifierForm.tsx'), 'ModifierForm');
const SalesPagesScreen = lazyScreen(() => import('../shop/products/salesPages/SalesPagesScreen.tsx'), 'SalesPagesScreen');
const OnlineOrdersScreen = lazyScreen(() => import('../shop/online/inbox/OnlineOrdersScreen.tsx'), 'OnlineOrdersScreen');
const WhatsAppRecharge = lazyScreen(() => import('../shop/online/messages/WhatsAppRecharge.tsx'), 'WhatsAppRecharge');
const PaymentResultScreen = lazyScreen(() => import('../shop/online/messages/PaymentResultScreen.tsx'), 'PaymentResultScreen');
const WhatsAppOffersScreen = lazyScreen(() => import('../shop/online/offers/WhatsAppOffersScreen.tsx'), 'WhatsAppOffersScreen');
const MenuImport = lazyScreen(() => import('../shop/products/menuImport/MenuImport.tsx'), 'MenuImport');
const TvMenuSettings = lazyScreen(() => import('../shop/online/tvMenu/TvMenuSettings.tsx'), 'TvMenuSettings');
const PublicPages = lazyScreen(() => import('../help/publicPages/PublicPages.tsx'), 'PublicPages');
const HelpScreen = lazyScreen(() => import('../help/support/HelpScreen.tsx'), 'HelpScreen');
const OnlineStoreSettings = lazyScreen(
  () => import('../shop/online/storeSettings/OnlineStoreSettings.tsx'),
  'OnlineStoreSettings',
);
const ShareSettings = lazyScreen(() => import('../shop/online/store/ShareSettings.tsx'), 'ShareSettings');
const RoleList = lazyScreen(() => import('../settings/staff/roles/RoleList.tsx'), 'RoleList');
const EmployeeList = lazyScreen(() => import('../settings/staff/employees/EmployeeList.tsx'), 'EmployeeList');

const AskAiPanel = lazyScreen(() => import('../help/assistant/AskAiPanel.tsx'), 'AskAiPanel');
const Assistant: AssistantPanel = (props) => <LazyScreen file={AskAiPanel} given={props} />;

const PersonalInfo = lazyScreen(() => import('../settings/account/PersonalInfo.tsx'), 'PersonalInfo');
const ChangePassword = lazyScreen(() => import('../settings/account/ChangePassword.tsx'), 'ChangePassword');
const AuditList = lazyScreen(() => import('../settings/audit/AuditList.tsx'), 'AuditList');

/** They come as files of their own. */
export const LAZY_SCREENS = Object.freeze([
  SettingsHome,
  OtherDevicesSettings,
  GeneralSettings,
  LoyaltySettings,
  PosDisplaySettings,
  EditBusiness,
  MyBusinesses,
  PaymentTypeList,
  TaxList,
  TableList,
  CustomerSelectScreen,
  CustomerList,
  CustomerDetail,
  ItemLookupScreen,
  ProductList,
  ProductDetail,
  LabelPrintScreen,
  OrderHistory,
  OrderDetail,
  RefundScreen,
  ReceiptSettings,
  ReceiptTemplateScreen,
  CreditDue,
  CollectionsDue,
  ShiftList,
  CategoryList,
  DiscountList,
  OtherChargesList,
  DiningOptionList,
  ModifierList,
  ModifierForm,
  CustomerLedger,
  SalesPagesScreen,
  MenuImport,
  OnlineOrdersScreen,
  WhatsAppOffersScreen,
  WhatsAppRecharge,
  PaymentResultScreen,
  OnlineStoreSettings,
  TvMenuSettings,
  ShareSettings,
  HelpScreen,
  PublicPages,
  RoleList,
  EmployeeList,
  PersonalInfo,
  ChangePassword,
  AuditList,
]);

export function renderScreen(screen: ScreenId, request: ScreenRequest): ReactNode {
  const { businesses, onNavigate, onLogout, screenData, shiftCheckedAt, returnFromShift, showsPaymentSuccess } = request;
  const props: ScreenProps = { onNavigate, onLogout };
  const goHome = () => onNavigate(ScreenId.DASHBOARD);
  switch (screen) {
    case ScreenId.LOGIN:
    case ScreenId.REPORT_ORDER_COUNT: // no way leads there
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
    case ScreenId.CREDIT_DUE:
      return <LazyScreen file={CreditDue} given={props} />;
    case ScreenId.REPORT_COLLECTIONS_DUE:
      return <LazyScreen file={CollectionsDue} given={props} />;
    case ScreenId.SHIFT_LIST:
      return <LazyScreen file={ShiftList} given={props} />;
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
    case ScreenId.CUSTOMER_LEDGER:
      return <LazyScreen file={CustomerLedger} given={{ ...props, screenData }} />;
    case ScreenId.CUSTOMER_LIST:
      return <LazyScreen file={CustomerList} given={{ ...props, screenData }} />;
    case ScreenId.CUSTOMER_DETAIL:
      return <LazyScreen file={CustomerDetail} given={{ ...props, screenData }} />;
    case ScreenId.WHATSAPP_OFFERS:
      return <LazyScreen file={WhatsAppOffersScreen} given={{ ...props, screenData }} />;
    case ScreenId.WHATSAPP_RECHARGE:
      return <LazyScreen file={WhatsAppRecharge} given={props} />;
    case ScreenId.PAYMENT_RESULT:
      return <LazyScreen file={PaymentResultScreen} given={{ ...props, screenData }} />;
    case ScreenId.ITEM_LOOKUP:
      return <LazyScreen file={ItemLookupScreen} given={props} />;
    case ScreenId.PRODUCTS:
      return <LazyScreen file={ProductList} given={props} />;
    case ScreenId.PRODUCT_FORM:
      return <LazyScreen file={ProductForm} given={{ ...props, screenData }} />;
    case ScreenId.LABEL_PRINT:
      return <LazyScreen file={LabelPrintScreen} given={props} />;
    case ScreenId.PRODUCT_DETAIL:
      return <LazyScreen file={ProductDetail} given={{ ...props, screenData }} />;
    case ScreenId.ORDER_HISTORY:
      return <LazyScreen file={OrderHistory} given={{ ...props, screenData }} />;
    case ScreenId.ORDER_DETAIL:
      return <LazyScreen file={OrderDetail} given={{ ...props, screenData }} />;
    case ScreenId.REFUND:
      return <LazyScreen file={RefundScreen} given={{ ...props, screenData }} />;
    case ScreenId.CATEGORIES:
      return <LazyScreen file={CategoryList} given={props} />;
    case ScreenId.DISCOUNT_LIST:
      return <LazyScreen file={DiscountList} given={props} />;
    case ScreenId.OTHER_CHARGES_LIST:
      return <LazyScreen file={OtherChargesList} given={props} />;
    case ScreenId.DINING_OPTION_LIST:
      return <LazyScreen file={DiningOptionList} given={props} />;
    case ScreenId.MODIFIERS:
      return <LazyScreen file={ModifierList} given={props} />;
    case ScreenId.MODIFIER_FORM:
      return <LazyScreen file={ModifierForm} given={{ ...props, screenData }} />;
    case ScreenId.SALES_PAGES:
      return <LazyScreen file={SalesPagesScreen} given={props} />;
    case ScreenId.MENU_IMPORT:
      return <LazyScreen file={MenuImport} given={props} />;
    case ScreenId.ONLINE_ORDERS:
      return <LazyScreen file={OnlineOrdersScreen} given={props} />;
    case ScreenId.SETTINGS:
      return <LazyScreen file={SettingsHome} given={{ ...props, screenData }} />;
    case ScreenId.SETTINGS_PROFILE:
      return <LazyScreen file={PersonalInfo} given={props} />;
    case ScreenId.CHANGE_PASSWORD:
      return <LazyScreen file={ChangePassword} given={props} />;
    case ScreenId.AUDIT_LIST:
      return <LazyScreen file={AuditList} given={props} />;
    case ScreenId.SETTINGS_OTHER_DEVICES:
      return <LazyScreen file={OtherDevicesSettings} given={props} />;
    case ScreenId.SETTINGS_GENERAL:
      return <LazyScreen file={GeneralSettings} given={props} />;
    case ScreenId.SETTINGS_LOYALTY:
      return <LazyScreen file={LoyaltySettings} given={props} />;
    case ScreenId.SETTINGS_POS_DISPLAY:
      return <LazyScreen file={PosDisplaySettings} given={props} />;
    case ScreenId.SETTINGS_BUSINESS:
      return <LazyScreen file={EditBusiness} given={props} />;
    case ScreenId.SETTINGS_BUSINESSES:
      return <LazyScreen file={MyBusinesses} given={props} />;
    case ScreenId.PAYMENT_TYPE_LIST:
      return <LazyScreen file={PaymentTypeList} given={props} />;
    case ScreenId.TAX_LIST:
      return <LazyScreen file={TaxList} given={props} />;
    case ScreenId.TABLE_LIST:
      return <LazyScreen file={TableList} given={props} />;
    case ScreenId.SETTINGS_RECEIPT:
      return <LazyScreen file={ReceiptSettings} given={props} />;
    case ScreenId.EMPLOYEE_LIST:
      return <LazyScreen file={EmployeeList} given={props} />;
    case ScreenId.ROLE_LIST:
      return <LazyScreen file={RoleList} given={props} />;
    case ScreenId.SETTINGS_ONLINE_STORE:
      return <LazyScreen file={OnlineStoreSettings} given={props} />;
    case ScreenId.SETTINGS_TV_MENU:
      return <LazyScreen file={TvMenuSettings} given={props} />;
    case ScreenId.SETTINGS_SHARE:
      return <LazyScreen file={ShareSettings} given={props} />;
    case ScreenId.RECEIPT_TEMPLATE:
      return <LazyScreen file={ReceiptTemplateScreen} given={props} />;
    case ScreenId.HELP:
      return <LazyScreen file={HelpScreen} given={props} />;
    case ScreenId.WIKI:
      return <UserGuide />;
    case ScreenId.DOWNLOAD_APPS:
    case ScreenId.RELEASE_NOTES:
    case ScreenId.DOWNLOAD_LATEST:
      return <LazyScreen file={PublicPages} given={{ screen, signedIn: request.isSignedIn }} />;
    default:
      return <LazyScreen file={REPORT_SCREENS[screen]} given={props} />;
  }
}
