// Message credits as the server sells them. The server's own texts are preferred; missing ones are made here, always in rupees.

import { type JsonRecord, numberOf, text, trimmedTextOf, trimmedTextOrNull } from '../../values.ts';

export type PaymentState = 'paid' | 'failed' | 'pending';

/** The server's states of a payment; any other number means pending. */
const STATES = new Map<number, PaymentState>([
  [3, 'failed'],
  [4, 'paid'],
]);

export const readPack = (pack: JsonRecord) => ({
  whatsAppPackageId: numberOf(pack.whatsAppPackageId),
  title: trimmedTextOf(pack.title),
  messageCount: numberOf(pack.messageCount),
  /** Rupees. */
  amount: numberOf(pack.amount),
  amountDisplay: text(pack.amountDisplay),
  perMessage: text(pack.perMessage),
});
export type WhatsAppPack = ReturnType<typeof readPack>;

export const readPurchase = (purchase: JsonRecord) => ({
  id: numberOf(purchase.id),
  packTitle: trimmedTextOf(purchase.packTitle),
  messageCount: numberOf(purchase.messageCount),
  date: text(purchase.date),
  amountDisplay: trimmedTextOf(purchase.amountDisplay),
});
export type WhatsAppPurchase = ReturnType<typeof readPurchase>;

export const readPayment = ({ status, paymentId, statusText, amount }: JsonRecord) => ({
  state: STATES.get(Number(status)) ?? 'pending',
  paymentId: trimmedTextOrNull(paymentId),
  /** The server's own text for the state. */
  statusText: text(statusText),
  amount: numberOf(amount),
});
export type PaymentResult = ReturnType<typeof readPayment>;

export const POPULAR = 'Popular';
export const BEST_VALUE = 'Best Value';

/** The pack that is selected at first. */
export const usualPack = (packs: readonly WhatsAppPack[]): WhatsAppPack | null =>
  packs.find(({ title }) => title === POPULAR) ?? packs[1] ?? packs[0] ?? null;

export const packPriceText = ({ amountDisplay, amount }: Pick<WhatsAppPack, 'amountDisplay' | 'amount'>): string =>
  amountDisplay ?? `₹${amount}`;

export function packPerMessageText({ perMessage, amount, messageCount }: Omit<WhatsAppPack, 'title'>): string | null {
  if (perMessage !== null) return perMessage;
  if (amount <= 0 || messageCount <= 0) return null;
  return `₹${(Math.round((amount * 100) / messageCount) / 100).toFixed(2)}`;
}
