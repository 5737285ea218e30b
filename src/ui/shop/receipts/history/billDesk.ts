// One bill of the history: what was sold, what is still owed, and a copy for the customer, on paper or as a file. Everything but the file
// works without the internet.

import type { Log } from '../../../../contracts/log.ts';
import { cleanSum } from '../../../../rules/rounding.ts';
import { isUnpaid } from '../../../../rules/shop/billing/awaitingInvoice.ts';
import { STATUS_SALE } from '../../../../rules/shop/billing/billBody.ts';
import { pendingAmountOf } from '../../../../rules/shop/customers/settlements.ts';
import { type Bill, billNumberOf } from '../../../../rules/shop/receipts/billRecord.ts';
import type { BusinessHeader } from '../../../../rules/shop/receipts/businessHeader.ts';
import { lacksOnlineOrderNo, withOnlineOrderNumber } from '../../../base/bills/billSource.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import type { Notice, Said } from '../../../base/said.ts';
import { saidBy } from '../../../base/said.ts';
import type { ServerFile } from '../../../base/serverFile.ts';
import type { Shop } from '../../../base/shop.ts';
import { type SendingDeps, type Sent, sendReceipt } from '../send/sending.ts';
import { createUploadWatch } from './uploadWatch.ts';

export interface BillView {
  readonly bill: Bill | null;
  readonly isLoading: boolean;
  readonly problem: Said | null;
  /** 0 when nothing is owed, and when the amount could not be read. */
  readonly outstanding: number;
  /** The shop's own details, for the top of the receipt. */
  readonly business: BusinessHeader | null;
  readonly isPrinting: boolean;
  readonly isDownloading: boolean;
  readonly done: Notice | null;
}

export interface BillDeps {
  /** Null when the page was opened without a bill. */
  readonly orderId: string | number | null;
  readonly calls: Pick<Shop['calls'], 'orders' | 'customers' | 'account'>;
  readonly money: Pick<Shop['money'], 'getMoneyDecimals'>;
  readonly status: Pick<Shop['status'], 'subscribe' | 'isPendingUpload' | 'syncNow'>;
  readonly timers: SendingDeps['timers'];
  readonly log: Log;
  readonly saveFile: (file: ServerFile) => void;
}

export interface BillDesk extends Desk<BillView> {
  load(): Promise<void>;
  /** `hand` gives the drawn receipt to the printer; it is called once the shop's details for the top of the receipt are known. */
  printStoredReceipt(
    hand: (business: BusinessHeader | null) => Promise<{ readonly success: boolean; readonly error?: string }>,
  ): Promise<void>;
  downloadBillPdf(): Promise<void>;
  /** Called after the customer has paid `settled` of what was owed; `message` is shown. */
  collected(message: string, settled: number): Promise<void>;
  forgetProblem(): void;
  forgetDone(): void;
}

const LOOKED_THROUGH = 5; // rows; a receipt number finds its bill and the refunds of that bill

/** The receipt as a PDF that the server makes. */
export const receiptFileOf = (bill: Bill, deps: SendingDeps): Promise<Sent<ServerFile | null>> =>
  sendReceipt(deps, {
    bill,
    send: (salesOrderId) => deps.orders.downloadReceiptPdf(salesOrderId, `receipt-${billNumberOf(bill)}.pdf`),
    failed: 'orders.failedDownloadPdf',
  });

const mayOwe = ({ status, paymentStatus, customerId }: Bill) =>
  status === STATUS_SALE && isUnpaid(paymentStatus) && customerId !== null;

export function createBillDesk({ orderId, calls, money, status, timers, log, saveFile }: BillDeps): BillDesk {
  const { orders, customers, account } = calls;
  const { change, view, subscribe } = createView<BillView>({
    bill: null,
    isLoading: true,
    problem: null,
    outstanding: 0,
    business: null,
    isPrinting: false,
    isDownloading: false,
    done: null,
  });

  async function loadOutstanding(bill: Bill): Promise<number> {
    if (!mayOwe(bill)) return 0;
    try {
      return pendingAmountOf(await customers.getPendingPayments(bill.customerId ?? 0), bill);
    } catch (error) {
      log('bill.owedNotKnown', { error: String(error) });
      return 0;
    }
  }

  async function findOnlineOrderNo(bill: Bill): Promise<void> {
    const { receiptNumber: referenceNumber } = bill;
    if (referenceNumber === '' || !lacksOnlineOrderNo(bill)) return;
    try {
      const { bills } = await orders.listSalesOrdersPM({ page: 1, pageSize: LOOKED_THROUGH, referenceNumber });
      if (view().bill === bill) change({ bill: withOnlineOrderNumber(bill, bills) });
    } catch (error) {
      log('bill.noOnlineOrderNo', { error: String(error) });
    }
  }

  const hasUploaded = createUploadWatch(status);

  function renewUploaded(): void {
    const { bill, isLoading } = view();
    if (!isLoading && bill && hasUploaded([bill])) void load();
  }

  async function load(): Promise<void> {
    if (orderId === null) return change({ isLoading: false, problem: 'orders.noOrderId' });
    change({ isLoading: true, problem: null });
    try {
      const bill = await orders.getSalesOrder(orderId);
      if (!bill) return change({ problem: 'orders.failedLoadOrderDetails' });
      change({ bill });
      void findOnlineOrderNo(bill);
      change({ outstanding: await loadOutstanding(bill) });
    } catch (error) {
      log('bill.notLoaded', { error: String(error) });
      change({ problem: saidBy(error, 'orders.failedLoadOrderDetails') });
    } finally {
      change({ isLoading: false });
    }
    renewUploaded(); // the bill may have been uploaded while the answer was on its way
  }

  let askedForBusiness = Promise.resolve();

  async function loadBusiness(): Promise<void> {
    try {
      change({ business: await account.getBusinessDetail() });
    } catch (error) {
      log('bill.noBusiness', { error: String(error) });
    }
  }

  const failed = (message: Said) => change({ done: { type: 'error', text: message } });
  const succeeded = (message: Said) => change({ done: { type: 'success', text: message } });

  return Object.freeze<BillDesk>({
    view,
    subscribe,
    open() {
      void load();
      askedForBusiness = loadBusiness();
      return status.subscribe(renewUploaded);
    },
    load,
    async printStoredReceipt(hand) {
      if (view().isPrinting) return;
      change({ isPrinting: true });
      try {
        await askedForBusiness;
        const { success, error } = await hand(view().business);
        if (success) succeeded('orders.receiptPrinted');
        else failed(error ? { words: error } : 'orders.failedPrintReceipt');
      } catch (error) {
        log('receipt.notPrinted', { error: String(error) });
        failed(saidBy(error, 'orders.failedPrintReceipt'));
      } finally {
        change({ isPrinting: false });
      }
    },
    async downloadBillPdf() {
      const { bill, isDownloading } = view();
      if (!bill || isDownloading) return;
      change({ isDownloading: true });
      const made = await receiptFileOf(bill, { orders, uploadNow: status.syncNow, timers, log });
      change({ isDownloading: false });
      if ('problem' in made) return failed(made.problem);
      if (made.reply === null) return failed('orders.noPdfContent');
      saveFile(made.reply);
      succeeded('orders.pdfDownloaded');
    },
    async collected(message, settled) {
      const left = Math.max(0, cleanSum(view().outstanding - settled, money.getMoneyDecimals()));
      const readAgain = async () => {
        await load();
        change({ outstanding: Math.min(view().outstanding, left) }); // the payment may still be on its way to the server
      };
      succeeded({ words: message });
      await readAgain();
      await status.syncNow();
      await readAgain(); // now the bill and its receipt show the payment
    },
    forgetProblem: () => change({ problem: null }),
    forgetDone: () => change({ done: null }),
  });
}
