import { expect, test } from 'vitest';
import { readCustomer } from '../../../../rules/shop/customers/customerRecord.ts';
import { whatsAppDialNumber } from '../../../../rules/shop/customers/whatsAppNumber.ts';
import { whatsAppNumberLink } from '../../../base/links/chatLink.ts';
import { whatsAppDateText } from '../../../base/links/whatsAppDateText.ts';
import type { ServerFile } from '../../../base/serverFile.ts';
import { pdfFileFromBase64 } from '../../../base/serverFile.ts';
import { dictionary as tamil } from '../../../locales/tamil/dictionary.ts';
import { createTranslations, type Translate } from '../../../locales/translate.ts';
import { createReminderDesk } from './reminderDesk.ts';
import { dueReminderBillText, dueReminderLedgerText, payByDateOf, pickReminderText } from './reminderTexts.ts';

const translations = createTranslations({ loaders: { ta: async () => tamil }, taxMode: () => 'Tax' });
const inLanguage = (lang: 'en' | 'ta') =>
  ((key: string, values, own) => translations.translate(lang, key, values, own)) as Translate;

test('the reminder of a bill has its number and amounts, with the shop and the due amount in bold', () => {
  const bill = {
    ...{ business: ' Green *Mill*  Grocery ', customerName: ' Meera ', receiptNumber: '#10188', invoiceNo: null },
    ...{ dateText: '2 Dec 2026', total: '₹640.00', paid: '₹140.00', due: '₹500.00', withPdf: true },
    shopPhoneCode: '91',
  };
  expect(dueReminderBillText(inLanguage('en'), bill)).toBe(`*Green Mill Grocery*
Payment reminder

Hello Meera,
This is a friendly reminder that a payment is due on your bill.

Bill No: #10188
Date: 2 Dec 2026
Total: ₹640.00
Paid: ₹140.00
*Due: ₹500.00*

How to pay: at the shop by cash, UPI or card. Reply to this message if you have any questions.
Your bill is attached as a PDF.

Thank you!`);
});

test('the reminder of a balance is written in the shop’s language', async () => {
  await translations.loadLocale('ta');
  const reminder = { business: '', customerName: '', shopPhoneCode: '91', balance: '₹621.00', withPdf: false };
  const text = dueReminderLedgerText(inLanguage('ta'), {
    ...reminder,
    asOfText: whatsAppDateText('2026-12-30', 'ta'),
    payByText: '',
  });
  expect(text).toContain('₹621.00*');
  expect(text).toContain('30 டிச., 2026');
  expect(text).not.toMatch(/[a-z]{4}|\{|PDF/);
});

test.each([
  ['India', '91', 'by cash, UPI or card.'],
  ['Kuwait', '965', 'by cash or card.'],
])('a reminder from a shop in %s names the ways to pay there', (_, shopPhoneCode, ways) => {
  const reminder = { business: '', customerName: '', shopPhoneCode, dateText: '', withPdf: false };
  const bill = { receiptNumber: '8', invoiceNo: null, total: '9', paid: '0', due: '9' };
  const t = inLanguage('en');
  expect(dueReminderBillText(t, { ...reminder, ...bill })).toContain(ways);
  expect(dueReminderLedgerText(t, { ...reminder, balance: '9', asOfText: '', payByText: '' })).toContain(ways);
});

test.each([
  ['2026-12-31', '2026-12-30', '2026-12-31'],
  ['2026-12-30 10:00', '2026-12-30', '2026-12-30'],
  ['2026-12-29', '2026-12-30', null],
  ['2026-13-01', '', '2026-13-01'],
  ['soon', '2026-12-30', null],
])('the pay-by date "%s" is left out of a reminder on "%s" when it has passed or can’t be read', (payBy, today, day) =>
  expect(payByDateOf(payBy, today)).toBe(day),
);

test.each([
  [{ mobileNumber: '098450 11276', mobileNumberCountryCode: '91' }, '919845011276', true],
  [{ mobileNumber: '919845011276' }, '919845011276', true],
  [{ mobileNumber: '50123' }, '9150123', false],
  [{ mobileNumber: '' }, '', false],
])('%j is dialled as "%s"', (customer, dial, valid) =>
  expect(whatsAppDialNumber(readCustomer(customer), '+91')).toEqual({ dial, valid }),
);

test('a WhatsApp link has only the digits of the number, and an empty reminder text is replaced by its other version', () => {
  expect([whatsAppNumberLink('+91 98450-11276', 'a & b'), whatsAppNumberLink('none')]).toEqual([
    expect.stringMatching(/\/919845011276\?text=a%20%26%20b$/),
    '',
  ]);
  expect(pickReminderText((withPdf) => (withPdf ? 'with' : ' '), false)).toBe('with');
});

const FILE = { content: 'JVBERi0=', type: 'application/pdf', name: 'statement-8.pdf' };

function openReminder(loadPdf?: () => Promise<ServerFile | null>, shares?: () => Promise<boolean>) {
  const done: string[] = [];
  const desk = createReminderDesk({
    page: {
      openLink: (address) => void done.push(address.slice(-10)),
      saveFile: ({ name }) => void done.push(`save ${name}`),
      canShare: () => shares !== undefined,
      share: () => shares?.() ?? Promise.resolve(false),
    },
    dial: '919845011276',
    loadPdf,
    log: () => undefined,
    onClose: () => void done.push('closed'),
  });
  desk.open?.();
  return { desk, done };
}
const CHAT = '6?text=Pay';
const loaded = () => new Promise(setImmediate);

test('a reminder can’t be sent while its PDF is loading, and afterwards only by a press', async () => {
  const file = Promise.withResolvers<ServerFile | null>();
  const { desk, done } = openReminder(() => file.promise);
  desk.sendMessage('Pay');
  file.resolve(FILE);
  await loaded();
  expect([done, desk.view().pdf]).toEqual([[], 'ready']);
  desk.sendMessage('Pay');
  expect(done).toEqual(['save statement-8.pdf', CHAT, 'closed']);
});

test.each([
  ['without a file', undefined, 'none'],
  ['whose file could not be made', () => Promise.reject(new Error('offline')), 'failed'],
])('a reminder %s can be sent all the same', async (_, loadPdf, pdf) => {
  const { desk, done } = openReminder(loadPdf);
  await loaded();
  desk.sendMessage('Pay');
  expect([desk.view().pdf, done]).toEqual([pdf, [CHAT, 'closed']]);
});

test('when the system can share files, the text is sent first, and the dialog stays open until the PDF is shared', async () => {
  const answers = [Promise.resolve(false), Promise.reject(new Error('busy')), Promise.resolve(true)];
  for (const answer of answers) answer.catch(() => undefined);
  const { desk, done } = openReminder(
    async () => FILE,
    () => answers.shift() ?? Promise.resolve(true),
  );
  await loaded();
  desk.sendMessage('Pay');
  expect([done, desk.view().isMessageSent]).toEqual([[CHAT], true]);
  await desk.sendPdf();
  expect([done, desk.view().shareFailed]).toEqual([[CHAT], false]);
  await desk.sendPdf();
  expect([done, desk.view().shareFailed]).toEqual([[CHAT], true]);
  await desk.sendPdf();
  expect(done).toEqual([CHAT, 'closed']);
});

test('a PDF from the server gets a file name that every system accepts', () => {
  expect(pdfFileFromBase64({ content: 'JVBERi0=', fileName: 'a/b:c?.pdf' }, 'x.pdf')?.name).toBe('a-b-c-.pdf');
  expect(pdfFileFromBase64({ content: '' }, 'x.pdf')).toBeNull();
});
