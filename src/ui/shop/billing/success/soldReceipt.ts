// The receipt of the sale that was just paid: once by itself where the shop wants it so, and again whenever somebody asks. A receipt without
// the shop's name on top is none, so the first one waits for it.

import type { Log } from '../../../../contracts/log.ts';
import type { BusinessHeader } from '../../../../rules/shop/receipts/businessHeader.ts';
import { createView, type Desk } from '../../../base/desk.ts';

export interface SoldReceiptDeps {
  /** As it came with the sale; null when it has to be asked for. */
  readonly business: BusinessHeader | null;
  readonly getBusinessDetail: () => Promise<BusinessHeader>;
  readonly log: Log;
}

export interface SoldReceiptView {
  readonly business: BusinessHeader | null;
  /** Known, or not to be had. */
  readonly isReady: boolean;
  readonly isPrinting: boolean;
}

export interface SoldReceipt extends Desk<SoldReceiptView> {
  /** `hand` gives what stands on the page to the printer. One at a time. */
  print(hand: () => Promise<unknown>): Promise<void>;
  /** The first time only, whatever is drawn again. False when nothing was printed. */
  printOnce(hand: () => Promise<unknown>): Promise<boolean>;
}

export function createSoldReceipt({ business, getBusinessDetail, log }: SoldReceiptDeps): SoldReceipt {
  const { change, view, subscribe } = createView<SoldReceiptView>({
    business,
    isReady: business !== null,
    isPrinting: false,
  });
  let wasPrinted = false;

  async function askForBusiness(): Promise<void> {
    try {
      change({ business: await getBusinessDetail(), isReady: true });
    } catch (error) {
      log('receipt.noBusiness', { error: String(error) });
      change({ isReady: true });
    }
  }

  async function print(hand: () => Promise<unknown>): Promise<void> {
    if (view().isPrinting) return;
    change({ isPrinting: true });
    try {
      await hand();
    } catch (error) {
      log('receipt.notPrinted', { error: String(error) });
    } finally {
      change({ isPrinting: false });
    }
  }

  return Object.freeze<SoldReceipt>({
    view,
    subscribe,
    open() {
      if (!view().isReady) void askForBusiness();
      return () => undefined;
    },
    print,
    async printOnce(hand) {
      if (wasPrinted || view().business === null) return false;
      wasPrinted = true;
      await print(hand);
      return true;
    },
  });
}
