// Prints the slips of the cash drawer. The money is already booked by then, so a slip that fails to print is only logged.

import { readBusinesses } from '../../../../rules/session/businesses.ts';
import type { CashMovement, Shift } from '../../../../rules/shop/shifts/shiftRecord.ts';
import type { BidiIsolate } from '../../../base/numbers/bidi.ts';
import { readStoredJson } from '../../../base/pageStore.ts';
import type { Shop } from '../../../base/shop.ts';
import { StorageKey } from '../../../base/storageKeys.ts';
import type { DesktopKey } from '../../../locales/desktop/english.ts';
import type { Translate } from '../../../locales/translate.ts';
import type { PrintDocument } from '../../../printing/printDocument.ts';
import type { PrintResult } from '../../../printing/printResult.ts';
import { pickBusiness } from '../../../session/auth/businesses.ts';
import { cashSlipDocument } from './cashSlip.ts';
import { type ReportWriting, type ShiftClosing, shiftReportDocument } from './shiftReport.ts';
import { shiftNumberText } from './slipRows.ts';

/** One way to print a slip, and the language of its texts. */
export interface SlipPrinter {
  readonly t: Translate;
  readonly say: (key: DesktopKey) => string;
  /** Keeps an amount in one piece within an Arabic sentence. */
  readonly isolate: BidiIsolate;
  readonly print: (rows: PrintDocument) => Promise<PrintResult>;
}

export interface SlipsDeps {
  readonly shop: Pick<Shop, 'calls' | 'store' | 'receipt' | 'money' | 'dates' | 'clock' | 'log'>;
  /** Called for each slip, because a printer may have been connected or lost since. */
  readonly printer: () => SlipPrinter;
}

export interface Slips {
  printCashSlip(movement: CashMovement, shiftNumber: number | null): Promise<void>;
  /** Prints the report of a closed shift, each shift once, if this computer is set to do so. */
  printAtClose(report: Shift, counted: Pick<ShiftClosing, 'countedCash' | 'notes'>, printed: Set<string>): Promise<void>;
}

export function createSlips({ shop, printer }: SlipsDeps): Slips {
  const { calls, store, receipt, money, dates, clock, log } = shop;
  const now = () => new Date(clock.now()).toISOString();
  const writingFor = ({ t, say, isolate }: SlipPrinter) => ({
    t,
    fmt: (amount: number) => isolate(money.formatMoney(amount)),
    fmtDate: dates.formatDateTime,
    decimals: money.getMoneyDecimals(),
    figuresMissing: say('desktop.shiftFiguresMissing'),
  });

  async function slipShopName(): Promise<string> {
    const business = pickBusiness(store, readBusinesses(readStoredJson(store, StorageKey.BUSINESSES)));
    if (business?.businessName) return business.businessName;
    return calls.account.getBusinessDetail().then(
      (business) => business.name,
      () => '',
    );
  }

  const slipCashierName = async () => (await calls.account.getProfile())?.userName ?? '';

  async function quietly(event: string, work: () => Promise<(writing: ReportWriting) => PrintDocument>): Promise<void> {
    try {
      const documentFor = await work();
      const chosen = printer();
      const { success, error } = await chosen.print(documentFor(writingFor(chosen)));
      if (!success) log(event, { error });
    } catch (error) {
      log(event, { error: String(error) });
    }
  }

  return Object.freeze<Slips>({
    printCashSlip: (movement, shiftNumber) =>
      quietly('shifts.cashSlipNotPrinted', async () => {
        const [shopName, cashierName] = await Promise.all([slipShopName(), slipCashierName()]);
        const when = dates.formatDateTime(movement.paymentDate ?? now());
        return (writing) => cashSlipDocument({ ...movement, shiftNumber, shopName, cashierName, when }, writing);
      }),

    async printAtClose(report, counted, printed) {
      if (!receipt.readReceiptSettings().autoPrintShiftClose) return;
      const key = report.uuid || shiftNumberText(report.shiftNumber);
      if (key !== '' && printed.has(key)) return;
      printed.add(key);
      const closedAt = dates.formatDateTime(now());
      await quietly('shifts.reportNotPrinted', async () => {
        const [shopName, closedBy] = await Promise.all([slipShopName(), slipCashierName()]);
        return (writing) => shiftReportDocument(report, { ...counted, shopName, closedBy, closedAt }, writing);
      });
    },
  });
}
