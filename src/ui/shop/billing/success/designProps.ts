import type { SoldBill } from './soldBill.ts';

/** What every design of the screen after a payment shows, and what can be done there. */
export interface DesignProps {
  readonly sale: SoldBill;
  readonly orderDate: string;
  /** Null when there is nothing to say. */
  readonly invoice: { readonly text: string; readonly isPending: boolean } | null;
  readonly isPrinting: boolean;
  readonly emailSent: boolean;
  readonly onPrint: () => void;
  readonly onEmail: () => void;
  /** Null while the shop sends nothing by WhatsApp. */
  readonly onWhatsApp: (() => void) | null;
  readonly onNewOrder: () => void;
}
