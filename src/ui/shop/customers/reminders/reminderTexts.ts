// The reminders for customers who owe the shop money. Stars make words bold in the chat, so those within a name are removed.

import { DEFAULT_PHONE_CODE } from '../../../base/settings/businessSettings.ts';
import type { Translate } from '../../../locales/translate.ts';

/** Writes the reminder, with or without a sentence about the file that was sent before it. */
export type ReminderText = (withPdf: boolean) => string;

interface Reminder {
  /** The shop's name. */
  readonly business: string;
  readonly customerName: string;
  /** Tells in which country the customer pays. */
  readonly shopPhoneCode: string;
  readonly withPdf: boolean;
}

export interface BillReminder extends Reminder {
  readonly receiptNumber: string;
  readonly invoiceNo: string | null;
  readonly dateText: string;
  /** Amounts as text, with their currency. */
  readonly total: string;
  readonly paid: string;
  readonly due: string;
}

export interface LedgerReminder extends Reminder {
  readonly balance: string;
  readonly asOfText: string;
  /** Empty when there is no day by which to pay. */
  readonly payByText: string;
}

function bold(words: string): string {
  const plain = words
    .replace(/[*_~`]/g, '')
    .replace(/\s+/g, ' ')
    .trim();
  return plain === '' ? '' : `*${plain}*`;
}

const messageOf = (blocks: readonly (readonly string[])[]): string =>
  blocks
    .map((lines) => lines.filter((line) => line.trim() !== '').join('\n'))
    .filter((block) => block !== '')
    .join('\n\n');

const greeting = (t: Translate, customerName: string) =>
  customerName.trim() === '' ? t('dueReminder.greetingNoName') : t('dueReminder.greeting', { name: customerName.trim() });

/** UPI payments exist only in India. */
const howToPay = (t: Translate, { shopPhoneCode }: Reminder) =>
  t(shopPhoneCode === DEFAULT_PHONE_CODE ? 'dueReminder.howToPay' : 'dueReminder.howToPayWithoutUpi');

export function dueReminderBillText(t: Translate, reminder: BillReminder): string {
  const { business, customerName, receiptNumber, invoiceNo, dateText, total, paid, due, withPdf } = reminder;
  const number = receiptNumber.replace(/^#/, '');
  return messageOf([
    [bold(business), t('dueReminder.title')],
    [greeting(t, customerName), t('dueReminder.billIntro')],
    [
      number && t('dueReminder.billNo', { value: `#${number}` }),
      invoiceNo ? t('dueReminder.invoiceNo', { value: invoiceNo }) : '',
      dateText && t('dueReminder.date', { value: dateText }),
      t('dueReminder.total', { value: total }),
      t('dueReminder.paid', { value: paid }),
      bold(t('dueReminder.due', { value: due })),
    ],
    [howToPay(t, reminder), withPdf ? t('dueReminder.pdfBill') : ''],
    [t('dueReminder.thanks')],
  ]);
}

export function dueReminderLedgerText(t: Translate, reminder: LedgerReminder): string {
  const { business, customerName, balance, asOfText, payByText, withPdf } = reminder;
  return messageOf([
    [bold(business), t('dueReminder.title')],
    [greeting(t, customerName), t('dueReminder.ledgerIntro')],
    [
      bold(t('dueReminder.balance', { value: balance })),
      asOfText && t('dueReminder.asOf', { value: asOfText }),
      payByText && t('dueReminder.payBy', { value: payByText }),
    ],
    [howToPay(t, reminder), withPdf ? t('dueReminder.pdfStatement') : ''],
    [t('dueReminder.thanks')],
  ]);
}

/** The day by which the customer is asked to pay; null when it has passed. */
export function payByDateOf(payBy: unknown, today: unknown): string | null {
  const [day, from] = [payBy, today].map((value) => DAY.exec(String(value ?? ''))?.[0]);
  return day === undefined || (from !== undefined && day < from) ? null : day;
}

const DAY = /^\d{4}-\d{2}-\d{2}/;

/** The wanted form of the reminder, or the other one when that is empty. */
export const pickReminderText = (write: ReminderText, withPdf: boolean): string =>
  [write(withPdf), write(!withPdf)].find((message) => message.trim() !== '') ?? '';
