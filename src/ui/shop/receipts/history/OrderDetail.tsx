import { ArrowDown, FileDown, Mail, MessageCircle, Printer, Undo2 } from 'lucide-react';
import { useMemo, useRef, useState } from 'react';
import { type Customer, readCustomer } from '../../../../rules/shop/customers/customerRecord.ts';
import { type Bill, billNumberOf } from '../../../../rules/shop/receipts/billRecord.ts';
import { receiptOrderFromStoredOrder } from '../../../../rules/shop/receipts/storedReceipt.ts';
import { onlineBillBadge } from '../../../base/bills/billSource.ts';
import { saveFile } from '../../../base/browser/saveFile.ts';
import { useDone } from '../../../base/outcome/useDone.tsx';
import { paperSizeByKey } from '../../../base/receipt/receiptForms.ts';
import { useDates, useMoney, useShop } from '../../../base/ShopProvider.tsx';
import type { ScreenData } from '../../../base/screenData.ts';
import { ScreenId } from '../../../base/screenId.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { useSaid } from '../../../base/useSaid.tsx';
import { AdminLayout } from '../../../frame/AdminLayout.tsx';
import type { OfficeProps } from '../../../frame/lists/officeProps.ts';
import { Page } from '../../../frame/pages/Page.tsx';
import { RecordFrame } from '../../../frame/pages/RecordFrame.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { ControlledToast } from '../../../kit/over/ControlledToast.tsx';
import { Badge } from '../../../kit/says/Badge.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { DetailSkeleton } from '../../../kit/skeletons/DetailSkeleton.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useReceiptPrinter } from '../../../printing/useReceiptPrinter.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import { CollectPaymentModal } from '../../customers/collect/CollectPaymentModal.tsx';
import { useShiftGuard } from '../../shifts/ShiftGate.tsx';
import { PrintableReceipt } from '../paper/PrintableReceipt.tsx';
import { useCashierName } from '../paper/useCashierName.tsx';
import { EmailReceiptModal } from '../send/EmailReceiptModal.tsx';
import { useReceiptSending } from '../send/useReceiptSending.tsx';
import { useWhatsAppSendingEnabled } from '../send/useWhatsAppSendingEnabled.tsx';
import { WhatsAppReceiptSend } from '../send/WhatsAppReceiptSend.tsx';
import { BillFacts } from './BillFacts.tsx';
import { BillParts } from './BillParts.tsx';
import { BillReminder } from './BillReminder.tsx';
import { BillSums } from './BillSums.tsx';
import { type BillDesk, type BillView, createBillDesk } from './billDesk.ts';
import { orderTypeBadge } from './billWords.ts';
import { StateBadge } from './StateBadge.tsx';
import './history.css';

export interface OrderDetailProps extends OfficeProps {
  readonly screenData: ScreenData<'orderDetail'>;
}

/** One sale or refund in full, with the buttons that give the customer another copy of its receipt. */
export default function OrderDetail({ onNavigate, onLogout, screenData }: OrderDetailProps) {
  const { t } = useLanguage();
  const shop = useShop();
  const [desk, view] = useDesk(() => createBillDesk({ ...shop, saveFile, orderId: screenData.orderId ?? null }));
  const say = useSaid();
  const toast = useDone(view.done);
  const { bill, problem, isLoading } = view;
  const frame = {
    currentScreen: ScreenId.ORDER_DETAIL,
    onNavigate,
    onLogout,
    back: { text: t('common.back'), onBack: () => onNavigate(ScreenId.ORDER_HISTORY) },
  };
  const alert = problem !== null && <ErrorAlert onClose={desk.forgetProblem}>{say(problem)}</ErrorAlert>;
  const isReady = bill !== null;

  return (
    <AdminLayout
      {...frame}
      title={isReady ? <BillTitle bill={bill} /> : t('orders.orderDetail')}
      actions={
        isReady && (
          <BillButtons bill={bill} view={view} desk={desk} onRefund={(orderId) => onNavigate(ScreenId.REFUND, { orderId })} />
        )
      }
    >
      {isReady ? (
        <RecordFrame sums={<BillSums bill={bill} outstanding={view.outstanding} />}>
          {alert}
          <div className="billPage stack">
            <BillFacts bill={bill} />
            <BillParts bill={bill} />
          </div>
        </RecordFrame>
      ) : (
        <Page>
          {alert}
          {isLoading && (
            <Sheet>
              <DetailSkeleton rows={8} />
            </Sheet>
          )}
        </Page>
      )}
      <ControlledToast toast={toast} onClose={desk.forgetDone} />
    </AdminLayout>
  );
}

function BillTitle({ bill }: { readonly bill: Bill }) {
  const { t } = useLanguage();
  const { formatDateTime } = useDates();
  const online = onlineBillBadge(bill, t);
  return (
    <span className="billTitle">
      <bdi>#{billNumberOf(bill)}</bdi>
      {online && <Badge kind="info">{online}</Badge>}
      <StateBadge state={orderTypeBadge(bill)} />
      <span className="num muted">{formatDateTime(bill.orderedDate)}</span>
    </span>
  );
}

interface BillButtonsProps {
  readonly bill: Bill;
  readonly view: BillView;
  readonly desk: BillDesk;
  readonly onRefund: (salesOrderId: number | null) => void;
}

/** The bill's customer as an addressee. Without a mobile number, he can't have opted out of messages. */
function reachedBy(bill: Bill): Customer {
  const { customerEmail: email, customerMobile, customerMobileCountryCode, customerWhatsappOptOut } = bill;
  if (customerMobile === null) return readCustomer({ email });
  return readCustomer({
    email,
    mobileNumber: customerMobile,
    mobileNumberCountryCode: customerMobileCountryCode,
    whatsappOptOut: customerWhatsappOptOut,
  });
}

function BillButtons({ bill, view, desk, onRefund }: BillButtonsProps) {
  const { t } = useLanguage();
  const { receipt } = useShop();
  const { getMoneyDecimals } = useMoney();
  const { hasPermission } = useAuth();
  const { printReceipt } = useReceiptPrinter();
  const signedIn = useCashierName();
  const sendsWhatsApp = useWhatsAppSendingEnabled();
  const customer = reachedBy(bill);
  const sending = useReceiptSending(bill, customer);
  const paper = useRef<HTMLDivElement>(null);
  const order = useMemo(() => receiptOrderFromStoredOrder(bill, getMoneyDecimals()), [bill, getMoneyDecimals]);
  const receiptSettings = receipt.readReceiptSettings();
  const receiptSize = paperSizeByKey(receiptSettings.receiptWidth);
  const requireShift = useShiftGuard();
  const [isCollecting, setCollecting] = useState(false);
  const mayCollect = view.outstanding > 0 && hasPermission('ACCESS_CUSTOMER_LEDGER_CREATE');
  const mayReprint = hasPermission('ACCESS_BILL_REPRINT');
  const cashierName = bill.createdBy ?? signedIn;
  const print = () =>
    desk.printStoredReceipt((business) =>
      printReceipt({ order, business, settings: receiptSettings, cashierName }, paper.current),
    );

  return (
    <>
      {mayReprint && (
        <Button kind="outline" size="form" busy={view.isPrinting} busyText={t('orders.sending')} onClick={() => void print()}>
          <Printer />
          {t('orders.printReceipt')}
        </Button>
      )}
      <Button kind="outline" size="form" onClick={sending.askEmail}>
        <Mail />
        {t('columns.email')}
      </Button>
      {sendsWhatsApp && (
        <Button kind="outline" size="form" onClick={sending.askWhatsApp}>
          <MessageCircle />
          {t('payment.whatsapp')}
        </Button>
      )}
      {mayReprint && (
        <Button
          kind="outline"
          size="form"
          busy={view.isDownloading}
          busyText={t('orders.downloading')}
          onClick={() => void desk.downloadBillPdf()}
        >
          <FileDown />
          {t('orders.downloadPdf')}
        </Button>
      )}
      {view.outstanding > 0 && (
        <BillReminder bill={bill} customer={customer} outstanding={view.outstanding} shopName={view.business?.name ?? ''} />
      )}
      {mayCollect && (
        <Button
          kind="next"
          size="form"
          className="end"
          onClick={() => requireShift(() => setCollecting(true), { messageKey: 'shift.startShiftForMoney' })}
        >
          <ArrowDown />
          {t('orders.receivePayment')}
        </Button>
      )}
      {orderTypeBadge(bill).key === 'orders.sales' && hasPermission('ACCESS_BILL_PROCESS_REFUND') && (
        <Button
          kind="outline"
          size="form"
          danger
          className={mayCollect ? undefined : 'end'}
          onClick={() => onRefund(bill.salesOrderId)}
        >
          <Undo2 />
          {t('orders.processRefund')}
        </Button>
      )}
      <CollectPaymentModal
        show={isCollecting}
        order={bill}
        outstanding={view.outstanding}
        onClose={() => setCollecting(false)}
        onSaved={(message, settled) => {
          setCollecting(false);
          void desk.collected(message, settled);
        }}
      />
      <EmailReceiptModal {...sending.email} />
      <WhatsAppReceiptSend {...sending.whatsApp} />
      {mayReprint && (
        <PrintableReceipt
          receiptRef={paper}
          orderData={order}
          business={view.business}
          receiptSettings={receiptSettings}
          receiptSize={receiptSize}
          cashierName={cashierName}
        />
      )}
    </>
  );
}
