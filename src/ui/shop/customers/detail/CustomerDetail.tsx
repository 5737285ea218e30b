import { ReceiptText, Send } from 'lucide-react';
import { useShop } from '../../../base/ShopProvider.tsx';
import type { OnNavigate, ScreenData } from '../../../base/screenData.ts';
import { ScreenId } from '../../../base/screenId.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { useSaid } from '../../../base/useSaid.tsx';
import { AdminLayout } from '../../../frame/AdminLayout.tsx';
import { Page } from '../../../frame/pages/Page.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { Tabs } from '../../../frame/pages/Tabs.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { DetailSkeleton } from '../../../kit/skeletons/DetailSkeleton.tsx';
import { offersText } from '../../../locales/features/offers.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import { BillsTable } from './BillsTable.tsx';
import { createDetailDesk, type DetailTab } from './detailDesk.ts';
import { Facts } from './Facts.tsx';
import { LedgerTable } from './LedgerTable.tsx';

export interface CustomerDetailProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
  /** `customer`, `customerId` or both. */
  readonly screenData: ScreenData<'customerDetail'>;
}

const TABS = [
  ['details', 'customers.customerDetails'],
  ['ledger', 'customers.customerLedger'],
  ['bills', 'customers.salesOrders'],
] as const;
const isTab = (tab: string): tab is DetailTab => TABS.some(([id]) => id === tab);

/** The page of one customer, on which nothing can be changed. */
export default function CustomerDetail({ onNavigate, onLogout, screenData }: CustomerDetailProps) {
  const { t } = useLanguage();
  const say = useSaid();
  const shop = useShop();
  const { hasPermission } = useAuth();
  const { customer: given = null, customerId = null } = screenData;
  const [desk, view] = useDesk(() => createDetailDesk({ ...shop, customer: given, customerId }));
  const { tab, customer, isLoading, problem } = view;
  const name = customer?.displayName;
  const isKnown = customer !== null && desk.id !== null;

  return (
    <AdminLayout
      currentScreen={ScreenId.CUSTOMER_DETAIL}
      title={name ? <span dir="auto">{name}</span> : t('customers.customerDetail')}
      back={{ text: t('customers.backToCustomers'), onBack: () => onNavigate(ScreenId.CUSTOMER_LIST) }}
      onNavigate={onNavigate}
      onLogout={onLogout}
      actions={
        isKnown && (
          <>
            {hasPermission('ACCESS_BILL_VIEW') && (
              <Button
                kind="outline"
                size="form"
                onClick={() =>
                  onNavigate(ScreenId.ORDER_HISTORY, {
                    customerId: desk.id,
                    customerName: name,
                    customerMobile: customer.mobileNumber,
                  })
                }
              >
                <ReceiptText />
                {t('customers.customerOrders')}
              </Button>
            )}
            {hasPermission('ACCESS_CUSTOMER_VIEW') && !customer.whatsappOptOut && (
              <Button
                kind="outline"
                size="form"
                onClick={() => onNavigate(ScreenId.WHATSAPP_OFFERS, { customerId: desk.id, customerName: name })}
              >
                <Send />
                {offersText(t, 'sendOfferButton')}
              </Button>
            )}
          </>
        )
      }
    >
      <Page>
        {problem !== null && <ErrorAlert onClose={desk.forgetProblem}>{say(problem)}</ErrorAlert>}
        {isLoading && (
          <Sheet>
            <DetailSkeleton rows={8} />
          </Sheet>
        )}
        {customer !== null && !isLoading && (
          <Sheet flush>
            <Tabs
              label={t('customers.customerDetail')}
              current={tab}
              onChange={(next) => isTab(next) && void desk.openTab(next)}
              tabs={TABS.map(([id, key]) => ({ id, text: t(key) }))}
            />
            {tab === 'details' && <Facts customer={customer} />}
            {tab === 'ledger' && <LedgerTable {...view.ledger} />}
            {tab === 'bills' && (
              <BillsTable
                {...view.bills}
                onOpen={({ salesOrderId }) => onNavigate(ScreenId.ORDER_DETAIL, { orderId: salesOrderId })}
              />
            )}
          </Sheet>
        )}
      </Page>
    </AdminLayout>
  );
}
