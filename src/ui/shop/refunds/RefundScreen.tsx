import { type ReactNode, useEffect, useMemo, useRef } from 'react';
import { flushSync } from 'react-dom';
import type { SaleWithRefunds } from '../../base/api/orders.ts';
import { useShop } from '../../base/ShopProvider.tsx';
import type { OnNavigate, ScreenData } from '../../base/screenData.ts';
import { ScreenId } from '../../base/screenId.ts';
import { useDesk } from '../../base/useDesk.tsx';
import { useSaid } from '../../base/useSaid.tsx';
import { AdminLayout } from '../../frame/AdminLayout.tsx';
import { Page } from '../../frame/pages/Page.tsx';
import { RecordFrame } from '../../frame/pages/RecordFrame.tsx';
import { useToast } from '../../kit/over/ToastProvider.tsx';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import { DetailSkeleton } from '../../kit/skeletons/DetailSkeleton.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { useAuth } from '../../session/auth/AuthProvider.tsx';
import { RefundFacts } from './RefundFacts.tsx';
import { RefundItems } from './RefundItems.tsx';
import { RefundReason } from './RefundReason.tsx';
import { RefundSums } from './RefundSums.tsx';
import { createRefundDesk, type RefundDesk, type RefundDeskDeps, type RefundView } from './refundDesk.ts';
import { isOpen } from './refundLines.ts';
import { refundPreviewOf } from './refundPreview.ts';
import './refunds.css';

export interface RefundScreenProps {
  readonly screenData: ScreenData<'refund'>;
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
}

export default function RefundScreen(props: RefundScreenProps) {
  const { t } = useLanguage();
  const { hasPermission } = useAuth();
  const { orderId = null } = props.screenData;
  if (hasPermission('ACCESS_BILL_PROCESS_REFUND')) return <Refund key={orderId} {...props} orderId={orderId} />;
  return (
    <AdminLayout {...props} currentScreen={ScreenId.REFUND} title={t('orders.accessDenied')}>
      <Page>
        <ErrorAlert>{t('orders.noRefundPermission')}</ErrorAlert>
      </Page>
    </AdminLayout>
  );
}

type RefundProps = Omit<RefundScreenProps, 'screenData'> & Pick<RefundDeskDeps, 'orderId'>;

function Refund({ orderId, onNavigate, onLogout }: RefundProps) {
  const { t } = useLanguage();
  const say = useSaid();
  const { calls, timers, newUuid, log } = useShop();
  const [desk, view] = useDesk(() =>
    createRefundDesk({
      calls,
      orderId,
      onDone: () => onNavigate(ScreenId.ORDER_HISTORY),
      timers,
      newUuid,
      log,
    }),
  );
  const { sold, isLoading, problem } = view;
  const alert = useRef<HTMLDivElement>(null);
  const submit = useRef<HTMLButtonElement>(null);
  useEffect(() => {
    // The form that had the focus is gone. The alert takes it, not its × button: an Enter that is still held down would close it unread.
    if (problem) alert.current?.focus();
  }, [problem]);

  const goBack = () =>
    sold ? onNavigate(ScreenId.ORDER_DETAIL, { orderId: sold.sale.salesOrderId }) : onNavigate(ScreenId.ORDER_HISTORY);
  const closeAlert = () => {
    flushSync(desk.forgetProblem);
    submit.current?.focus();
  };

  let page: ReactNode = null;
  if (isLoading) page = <DetailSkeleton rows={6} />;
  else if (problem) {
    page = (
      <div ref={alert} tabIndex={-1}>
        <ErrorAlert onClose={sold ? closeAlert : goBack}>{say(problem)}</ErrorAlert>
      </div>
    );
  } else if (sold && !view.lines.some(isOpen)) {
    page = (
      <ErrorAlert kind="warning">
        <b>{t('orders.allItemsRefunded')}</b> {t('orders.noRemainingItems')}
      </ErrorAlert>
    );
  }
  return (
    <AdminLayout
      currentScreen={ScreenId.ORDER_DETAIL} // a refund is opened from the bill's page
      onNavigate={onNavigate}
      onLogout={onLogout}
      title={t('orders.processRefund')}
      back={{ text: t('orders.backToOrder'), onBack: goBack }}
    >
      {page || !sold ? (
        <Page>{page}</Page>
      ) : (
        <RefundForm sold={sold} view={view} desk={desk} submitRef={submit} onCancel={goBack} />
      )}
    </AdminLayout>
  );
}

interface RefundFormProps {
  readonly sold: SaleWithRefunds;
  readonly view: RefundView;
  readonly desk: RefundDesk;
  readonly submitRef: React.Ref<HTMLButtonElement>;
  readonly onCancel: () => void;
}

function RefundForm({ sold, view, desk, submitRef, onCancel }: RefundFormProps) {
  const { t } = useLanguage();
  const { money, settings } = useShop();
  const { showToast } = useToast();
  const { lines, reason, isProcessing } = view;
  const preview = useMemo(
    () => refundPreviewOf(sold, lines, { roundOffMode: settings.roundOffSetting(), decimals: money.getMoneyDecimals() }),
    [sold, lines, settings, money],
  );
  const submit = async () => {
    if (await desk.submitRefund()) showToast('success', t('orders.refundProcessed'));
  };
  return (
    <RecordFrame
      sums={
        <RefundSums
          preview={preview}
          lines={lines}
          canSubmit={preview.selectedCount > 0 && reason.trim() !== ''}
          isProcessing={isProcessing}
          submitRef={submitRef}
          onSubmit={submit}
          onCancel={onCancel}
        />
      }
    >
      <RefundFacts sale={sold.sale} />
      <RefundItems sold={sold.sale.items} lines={lines} preview={preview} desk={desk} />
      <RefundReason reason={reason} onWrite={desk.write} />
    </RecordFrame>
  );
}
