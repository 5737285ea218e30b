// Message credits as the server sells them. Its own texts win; what it leaves out is worked out here, always in rupees.

import { type JsonRecord, numberOf, recordsOf, text } from '../../../../rules/values.ts';

export interface WhatsAppPack {
  readonly whatsAppPackageId: number;
  readonly title: string;
  readonly messageCount: number;
  /** Rupees. */
  readonly amount: number;
  readonly amountDisplay: string | null;
  readonly perMessage: string | null;
}

export interface WhatsAppPurchase {
  readonly id: number;
  readonly packTitle: string;
  readonly messageCount: number;
  readonly date: unknown;
  readonly amountDisplay: string;
}

export const packsIn = ({ data }: JsonRecord): readonly WhatsAppPack[] =>
  recordsOf(data).map(({ whatsAppPackageId, title, messageCount, amount, amountDisplay, perMessage }) => ({
    whatsAppPackageId: numberOf(whatsAppPackageId),
    title: text(title) ?? '',
    messageCount: numberOf(messageCount),
    amount: numberOf(amount),
    amountDisplay: text(amountDisplay),
    perMessage: text(perMessage),
  }));

export const purchasesIn = ({ data }: JsonRecord): readonly WhatsAppPurchase[] =>
  recordsOf(data).map(({ id, packTitle, messageCount, date, amountDisplay }) => ({
    id: numberOf(id),
    packTitle: text(packTitle) ?? '',
    messageCount: numberOf(messageCount),
    date,
    amountDisplay: text(amountDisplay) ?? '',
  }));

export const POPULAR = 'Popular';
export const BEST_VALUE = 'Best Value';

/** The one that is chosen before anybody chooses. */
export const usualPack = (packs: readonly WhatsAppPack[]): WhatsAppPack | null =>
  packs.find(({ title }) => title === POPULAR) ?? packs[1] ?? packs[0] ?? null;

export const packPriceText = ({ amountDisplay, amount }: Pick<WhatsAppPack, 'amountDisplay' | 'amount'>): string =>
  amountDisplay ?? `₹${amount}`;

export function packPerMessageText({ perMessage, amount, messageCount }: Omit<WhatsAppPack, 'title'>): string | null {
  if (perMessage !== null) return perMessage;
  if (amount <= 0 || messageCount <= 0) return null;
  return `₹${(Math.round((amount * 100) / messageCount) / 100).toFixed(2)}`;
}
