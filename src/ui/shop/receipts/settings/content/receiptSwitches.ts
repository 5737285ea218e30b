// Every switch of a receipt, and the card on which it stands. When the settings get a new switch, the compiler asks for its row here.

import type { ReceiptPrintOptions, ReceiptSettings } from '../../../../base/settings/receiptLayout.ts';
import type { TextKey } from '../../../../locales/english/dictionary.ts';

type SwitchIn<Settings> = { [Name in keyof Settings]: Settings[Name] extends boolean ? Name : never }[keyof Settings];

export type ReceiptSwitch = SwitchIn<Omit<ReceiptSettings, keyof ReceiptPrintOptions>>;
export type SwitchCard = 'business' | 'order' | 'customer' | 'items' | 'footer';

export interface SwitchRow {
  readonly card: SwitchCard;
  readonly label: TextKey;
  readonly help: TextKey;
}

const row = (card: SwitchCard, label: TextKey, help: TextKey): SwitchRow => ({ card, label, help });

export const RECEIPT_SWITCHES: Readonly<Record<ReceiptSwitch, SwitchRow>> = Object.freeze({
  showBusinessName: row('business', 'settings.showBusinessName', 'settings.showBusinessNameHelp'),
  showBusinessPhone: row('business', 'settings.showBusinessPhone', 'settings.showBusinessPhoneHelp'),
  showBusinessAddress: row('business', 'settings.showBusinessAddress', 'settings.showBusinessAddressHelp'),
  showBusinessTaxDetail: row('business', 'settings.showBusinessTaxDetail', 'settings.showBusinessTaxDetailHelp'),
  showBusinessWebSite: row('business', 'settings.showBusinessWebsite', 'settings.showBusinessWebsiteHelp'),
  showOrderComment: row('order', 'settings.showOrderComment', 'settings.showOrderCommentHelp'),
  printCustomerNote: row('order', 'settings.printCustomerNote', 'settings.printCustomerNoteHelp'),
  showCustomerName: row('customer', 'settings.showCustomerName', 'settings.showCustomerNameHelp'),
  showCustomerPhone: row('customer', 'settings.showCustomerPhone', 'settings.showCustomerPhoneHelp'),
  showCustomerAddress: row('customer', 'settings.showCustomerAddress', 'settings.showCustomerAddressHelp'),
  showItemCode: row('items', 'settingsScreens.itemCode', 'settingsScreens.itemCodeHelp'),
  showBalanceAmount: row('items', 'settingsScreens.balanceAmount', 'settingsScreens.balanceAmountHelp'),
  showCashierName: row('items', 'settings.showCashierName', 'settings.showCashierNameHelp'),
  showPrintedDate: row('footer', 'settings.showPrintedDate', 'settings.showPrintedDateHelp'),
});

const NAMES = Object.keys(RECEIPT_SWITCHES) as ReceiptSwitch[];

export const switchesOn = (card: SwitchCard): readonly ReceiptSwitch[] =>
  NAMES.filter((name) => RECEIPT_SWITCHES[name].card === card);
