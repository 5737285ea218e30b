// The screen after a payment: the change to hand back, the receipt, and the way to the next customer. The receipt is drawn outside of the visible
// page, from where it is printed.

import { useEffect } from 'react';
import { LazyScreen } from '../../../base/LazyScreen.tsx';
import { useShop } from '../../../base/ShopProvider.tsx';
import type { ScreenData } from '../../../base/screenData.ts';
import { useAfter } from '../../../kit/base/useAfter.tsx';
import { OverlayLoader } from '../../../kit/over/OverlayLoader.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { PrintableReceipt } from '../../receipts/paper/PrintableReceipt.tsx';
import { EmailReceiptModal } from '../../receipts/send/EmailReceiptModal.tsx';
import { WhatsAppReceiptSend } from '../../receipts/send/WhatsAppReceiptSend.tsx';
import { ReturnBadge } from './ReturnBadge.tsx';
import { successDesignOf } from './successDesigns.tsx';
import { type PaidOrder, usePaymentSuccess } from './usePaymentSuccess.tsx';
import './success.css';

export interface PaymentSuccessScreenProps {
  readonly screenData: ScreenData<'paymentSuccess'>;
  /** `scanned`: the codes of the next customer's first items. */
  readonly onNewOrder: (scanned: readonly string[]) => void;
}

export function PaymentSuccessScreen({ screenData, onNewOrder }: PaymentSuccessScreenProps) {
  const { orderData, skipSuccessScreen = false } = screenData;
  if (!orderData) return <NothingSold onNewOrder={onNewOrder} />;
  return <Sold orderData={orderData} skipSuccessScreen={skipSuccessScreen} onNewOrder={onNewOrder} />;
}

/** After a reload, the page no longer knows what was sold: it goes on to the next bill. */
function NothingSold({ onNewOrder }: Pick<PaidOrder, 'onNewOrder'>) {
  // biome-ignore lint/correctness/useExhaustiveDependencies: once
  useEffect(() => onNewOrder([]), []);
  return null;
}

function Sold(paid: PaidOrder) {
  const { t } = useLanguage();
  const { display } = useShop();
  const { design, secondsLeft, sending, screenRef, drawsReceipt, ...printed } = usePaymentSuccess(paid);
  const receipt = drawsReceipt && <PrintableReceipt orderData={paid.orderData} {...printed} />;
  if (paid.skipSuccessScreen) {
    return (
      <main className="soldUnseen" ref={screenRef}>
        {receipt}
        <OverlayLoader show={printed.receiptSettings.autoPrint} text={t('payment.processingReceipt')} />
      </main>
    );
  }
  return (
    <main className="sold" ref={screenRef}>
      <LazyScreen file={successDesignOf(display.getPaymentSuccessDesign())} given={design} waiting={<Loading />} />
      {secondsLeft > 0 && <ReturnBadge seconds={secondsLeft} onGoNow={design.onNewOrder} />}
      {receipt}
      <EmailReceiptModal {...sending.email} />
      <WhatsAppReceiptSend {...sending.whatsApp} />
    </main>
  );
}

function Loading() {
  const { t } = useLanguage();
  return useAfter(true) && <p className="soldLoading">{t('common.loading')}</p>;
}
