// All that the screen after a payment does, whichever of its designs shows: the receipt on paper, by e-mail and by WhatsApp, and the way on.

import { type RefObject, useDeferredValue, useEffect, useEffectEvent, useRef } from 'react';
import type { BusinessHeader } from '../../../../rules/shop/receipts/businessHeader.ts';
import { isInvoicePending } from '../../../../rules/shop/receipts/invoiceNumber.ts';
import type { SoldOrder } from '../../../../rules/shop/receipts/receiptOrder.ts';
import { type PaperSize, paperSizeByKey } from '../../../base/receipt/receiptForms.ts';
import { useInvoiceTexts } from '../../../base/receipt/useInvoiceTexts.tsx';
import { useDates, useShop } from '../../../base/ShopProvider.tsx';
import { BillingLayoutKey } from '../../../base/settings/businessSettings.ts';
import type { ReceiptSettings } from '../../../base/settings/receiptLayout.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { useSyncStatus } from '../../../base/useSyncStatus.tsx';
import { burstOf } from '../../../kit/base/burst.ts';
import { useStrayCode } from '../../../kit/base/strayCode.tsx';
import { useToast } from '../../../kit/over/ToastProvider.tsx';
import { useReceiptPrinter } from '../../../printing/useReceiptPrinter.tsx';
import { useCashierName } from '../../receipts/paper/useCashierName.tsx';
import { type ReceiptSending, useReceiptSending } from '../../receipts/send/useReceiptSending.tsx';
import { useWhatsAppSendingEnabled } from '../../receipts/send/useWhatsAppSendingEnabled.tsx';
import type { DesignProps } from './designProps.ts';
import { soldBillOf } from './soldBill.ts';
import { createSoldReceipt } from './soldReceipt.ts';
import { createStay, type Stay } from './stay.ts';

export interface PaidOrder {
  readonly orderData: SoldOrder;
  /** The shop doesn't show the screen; its receipt comes all the same. */
  readonly skipSuccessScreen: boolean;
  /** `scanned`: the codes of the next customer's first items. */
  readonly onNewOrder: (scanned: readonly string[]) => void;
}

export interface PaymentSuccess {
  readonly design: DesignProps;
  /** Until the screen leads on by itself; 0 when it doesn't. */
  readonly secondsLeft: number;
  readonly sending: ReceiptSending;
  /** The element that the screen fills. */
  readonly screenRef: RefObject<HTMLElement | null>;
  /** The change shows first; a long receipt is drawn right after it. */
  readonly drawsReceipt: boolean;
  readonly receiptRef: RefObject<HTMLDivElement | null>;
  readonly business: BusinessHeader | null;
  readonly receiptSettings: ReceiptSettings;
  readonly receiptSize: PaperSize;
}

const USUAL_SECONDS = 3;
const SHORTEST_CODE = 2; // so few, because nobody types on this screen

export function usePaymentSuccess({ orderData, skipSuccessScreen, onNewOrder }: PaidOrder): PaymentSuccess {
  const { settings, receipt, calls, clock, timers, log } = useShop();
  const { formatDateTime } = useDates();
  const { invoiceLine, invoiceDisplayOf } = useInvoiceTexts();
  const { printReceipt } = useReceiptPrinter();
  const { showToast } = useToast();
  const cashierName = useCashierName();
  const whatsAppEnabled = useWhatsAppSendingEnabled();
  useSyncStatus(); // draws again when an upload may have brought the bill's number
  const screenRef = useRef<HTMLElement>(null);
  const receiptRef = useRef<HTMLDivElement>(null);
  const receiptSettings = receipt.readReceiptSettings();
  const receiptSize = paperSizeByKey(receiptSettings.receiptWidth);

  const [stay, { secondsLeft }] = useDesk(() =>
    createStay({
      seconds: Number(settings.readBusinessSetting(BillingLayoutKey.AUTO_REDIRECT_SECONDS, USUAL_SECONDS)),
      isHidden: skipSuccessScreen,
      isPrinting: receiptSettings.autoPrint,
      timers,
      elapsed: clock.elapsed,
      onNewOrder,
    }),
  );
  const [paper, { business, isReady, isPrinting }] = useDesk(() =>
    createSoldReceipt({ business: orderData.business, getBusinessDetail: calls.account.getBusinessDetail, log }),
  );
  const sending = useReceiptSending(orderData.bill, orderData.buyer);

  const hand = () => printReceipt({ order: orderData, business, settings: receiptSettings, cashierName }, receiptRef.current);
  const printFirst = useEffectEvent(async () => {
    if (receiptSettings.autoPrint && (await paper.printOnce(hand))) stay.receiptPrinted();
  });
  const drawsReceipt = useDeferredValue(true, false);
  useEffect(() => {
    if (!isReady || !drawsReceipt) return;
    void printFirst();
    stay.receiptReady();
  }, [isReady, drawsReceipt, stay]);
  useEnter(screenRef, stay);
  useStrayCode((code, written) => {
    if (!liesBelow(screenRef.current)) return; // otherwise `useEnter` takes the code
    written?.takeOut();
    stay.keep(code);
    showToast('success', `+ ${code}`);
  });

  const ask = (open: () => void) => () => {
    stay.pause();
    open();
  };
  const invoice = invoiceLine(orderData.bill);
  return {
    design: {
      sale: soldBillOf(orderData, settings.businessSettingsOrEmpty()),
      orderDate: formatDateTime(orderData.paidAt),
      invoice: invoice === null ? null : { text: invoice, isPending: isInvoicePending(invoiceDisplayOf(orderData.bill)) },
      isPrinting,
      emailSent: sending.email.emailSent,
      onPrint: () => void paper.print(hand),
      onEmail: ask(sending.askEmail),
      onWhatsApp: whatsAppEnabled ? ask(sending.askWhatsApp) : null,
      onNewOrder: stay.leave,
    },
    secondsLeft,
    sending,
    screenRef,
    drawsReceipt,
    receiptRef,
    business,
    receiptSettings,
    receiptSize,
  };
}

/** Below a dialog or the lock. */
const liesBelow = (screen: Element | null) => Boolean(screen?.closest('[inert], [aria-hidden="true"]'));

/** Enter and scans go on to the next customer, wherever the focus is. While a dialog or the lock covers the screen, they don't. */
function useEnter(onScreen: RefObject<HTMLElement | null>, { leave, scan }: Pick<Stay, 'leave' | 'scan'>): void {
  const isTyped = useRef(false); // a key was typed on this screen, not only on the one before
  const hear = useEffectEvent((event: KeyboardEvent) => {
    const { key, repeat, ctrlKey, altKey, metaKey } = event;
    const { typed, isFast } = burstOf(event);
    const isCode = typed.length >= SHORTEST_CODE && (isFast || isTyped.current);
    isTyped.current = key !== 'Enter' && (isTyped.current || key.length === 1);
    if (repeat || ctrlKey || altKey || metaKey) return;
    if (!onScreen.current || liesBelow(onScreen.current)) return;
    if (key !== 'Enter') return;
    event.preventDefault(); // or the button that has the focus is pressed too
    if (isCode) scan(typed);
    else leave();
  });
  useEffect(() => {
    const listener = (event: KeyboardEvent) => hear(event);
    window.addEventListener('keydown', listener);
    return () => window.removeEventListener('keydown', listener);
  }, []);
}
