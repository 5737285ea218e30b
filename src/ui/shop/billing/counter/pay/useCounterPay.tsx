// How the bill of the counter is paid and saved. The screen asks for it once and hands it to the parts that show it.

import type { RefObject } from 'react';
import type { PaymentTypeRecord } from '../../../../../contracts/records.ts';
import type { BusinessHeader } from '../../../../base/receipt/businessHeader.ts';

export interface CounterPayRequest {
  readonly paymentTypes: readonly PaymentTypeRecord[];
  /** For the head of the receipt. */
  readonly business: BusinessHeader | null;
  /** The tab whose bill shows. */
  readonly activeTab: number;
  readonly onChooseCustomer: () => void;
  readonly onCustomersChanged: () => void;
  /** The bill is saved: its tab goes, or is emptied when it is the only one. True when another tab's bill shows now. */
  readonly finishActiveTab: () => boolean;
  /** Its online order was billed elsewhere: empties the bill on the screen and what is kept of it. */
  readonly onClearBill: () => void;
  /** Gets the focus back after a payment. */
  readonly searchField: RefObject<HTMLInputElement | null>;
}

export interface CounterPay {
  /** While it is true, nothing may change the bill, its payment or the tabs. */
  readonly isSaving: boolean;
  /** The same, as it is at this moment: for handlers. */
  isBusy(): boolean;
  /** F6 with, F7 without a receipt; a repeated key must not come here. */
  save(print: boolean): void;
  /** Takes the money; `methodId` is chosen in advance. */
  openPayment(methodId?: number): void;
  /** The bill was cleared: cash for the whole bill again. */
  dropChoice(): void;
  /** The next product was added: the change of the last bill is forgotten. */
  hideChange(): void;
}

export function useCounterPay(_: CounterPayRequest): CounterPay {
  return {
    isSaving: false,
    isBusy: () => false,
    save: () => undefined,
    openPayment: () => undefined,
    dropChoice: () => undefined,
    hideChange: () => undefined,
  };
}
