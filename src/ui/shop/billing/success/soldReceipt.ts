// Prints the receipt of the sale: once by itself where the shop wants that, and again whenever a cashier asks. The first one waits for the shop's
// name, because it would be no receipt without it.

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
  /** The business is known, or could not be read. */
  readonly isReady: boolean;
  readonly isPrinting: boolean;
}

export interface SoldReceipt extends Desk<SoldReceiptView> {
  /** `hand` sends the drawn receipt to the printer. Does nothing while another print is running. */
  print(hand: () => Promise<unknown>): Promise<void>;
  /** Prints only the first time, however often the screen is drawn. False when nothing was printed. */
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
