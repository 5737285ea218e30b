// Connects printing with sales: one function runs right before a page's request goes to the data worker, one right after its
// reply. From them, printing learns of saved bills, cash movements and closed shifts. Both only queue work, so they neither delay
// a request nor make it fail.

import type { Clock } from '../../contracts/clock.ts';
import { JobKind, SkipReason } from '../../contracts/printing.ts';
import type { DesktopRequest, RouterReply } from '../../contracts/requests.ts';
import {
  type AutoPrintTracker,
  isCashMoveRequest,
  isShiftCloseRequest,
  replyOk,
  type SaleContext,
  SaleStep,
  saleContextOf,
  saleStep,
} from '../../core/printing/saleRules.ts';
import { drawerTargetOf } from '../../core/printing/transports.ts';
import { quietly } from '../../core/quietly.ts';
import { PrintText } from '../../rules/printing/printEnglish.ts';
import { pathOf } from '../../rules/routes/matchRoute.ts';
import type { PrintingDeps } from '../mainPrinting.ts';
import type { DrawerPulses } from './drawerPulses.ts';
import type { PrintNews } from './printNews.ts';
import type { ReceiptPermission } from './receiptPermission.ts';
import type { SettingsInForce } from './settingsInForce.ts';
import { type ShiftSlips, STORED_SHIFT_REQ } from './shiftSlips.ts';

export interface SaleHooksDeps {
  readonly settings: SettingsInForce;
  readonly tracker: AutoPrintTracker;
  readonly pulses: DrawerPulses;
  readonly permission: Pick<ReceiptPermission, 'billSaved'>;
  readonly news: Pick<PrintNews, 'skipped' | 'plainNotice'>;
  readonly slips: ShiftSlips;
  readonly rpcCall: PrintingDeps['rpcCall'] | null;
  readonly clock: Pick<Clock, 'elapsed'>;
}

export interface SaleHooks {
  beforeRequest(request: DesktopRequest): void;
  /** What printing does because of the request; null when nothing. */
  afterRequest(request: DesktopRequest, reply: RouterReply): SaleStep | 'shift' | null;
}

/** The requests that save a sale, complete a held bill or make a refund. */
const BILL_SAVE_RE = /^\/v3\/Sales\/Order\/(?:Create|Update|Refund)$/i;

const isBillSave = ({ method, url }: DesktopRequest) => method.toUpperCase() !== 'GET' && BILL_SAVE_RE.test(pathOf(url));

export function createSaleHooks(deps: SaleHooksDeps): SaleHooks {
  const { settings, tracker, pulses, permission, news, slips, rpcCall, clock } = deps;
  let shiftSnapshot: Promise<RouterReply | null> | null = null; // the shift's figures from before the close that is running

  function afterSale(sale: SaleContext): SaleStep {
    const inForce = settings.effective();
    tracker.sale(sale, inForce);
    const step = saleStep(sale, inForce);
    if (step === SaleStep.DrawerOnly) pulses.openDrawer();
    if (step === SaleStep.PrintWithDrawer) {
      // With the print dialog, no receipt can open the drawer, so it opens by itself. When the drawer can't be reached, the
      // job fails and a notice tells why.
      if (inForce.silent && drawerTargetOf(inForce)) pulses.holdKickForReceipt(sale);
      else pulses.openDrawer();
    }
    if (inForce.autoPrint && !sale.fullyPaid) news.skipped(JobKind.Receipt, sale.held ? SkipReason.Held : SkipReason.Unpaid);
    return step;
  }

  function afterCashMove(): SaleStep | null {
    const inForce = settings.effective();
    if (!inForce.kicksDrawerOnCashInOut || !drawerTargetOf(inForce)) return null;
    pulses.openDrawer();
    return SaleStep.DrawerOnly;
  }

  function afterShiftClose(request: DesktopRequest, reply: RouterReply): 'shift' | null {
    const before = shiftSnapshot;
    shiftSnapshot = null;
    if (!before || !replyOk(reply)) return null;
    before.then((detail) => {
      const jobId = quietly(() => slips.printShift(detail?.ok ? detail.data : null, request.data)) ?? null;
      if (jobId === null) news.plainNotice(PrintText.noShiftReport);
    });
    return 'shift';
  }

  function consequences(request: DesktopRequest, reply: RouterReply): SaleStep | 'shift' | null {
    if (isBillSave(request) && replyOk(reply)) permission.billSaved();
    const sale = saleContextOf(request, reply, clock.elapsed());
    if (sale) return afterSale(sale);
    if (isCashMoveRequest(request)) return replyOk(reply) ? afterCashMove() : null;
    return isShiftCloseRequest(request) ? afterShiftClose(request, reply) : null;
  }

  return Object.freeze<SaleHooks>({
    beforeRequest(request) {
      quietly(() => {
        if (!isShiftCloseRequest(request)) return;
        shiftSnapshot = null; // one may be left from a close that never got its reply
        if (rpcCall && settings.fileSettings().printShiftReport) shiftSnapshot = rpcCall(STORED_SHIFT_REQ).catch(() => null);
      });
    },
    afterRequest: (request, reply) => quietly(() => consequences(request, reply)) ?? null,
  });
}
