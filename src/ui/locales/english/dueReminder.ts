// The payment reminder that a customer gets on WhatsApp, and the sheet that prepares it.

export const dueReminder = {
  // Message
  title: 'Payment reminder',
  greeting: 'Hello {name},',
  greetingNoName: 'Hello,',
  billIntro: 'This is a friendly reminder that a payment is due on your bill.',
  ledgerIntro: 'This is a friendly reminder about your pending balance.',
  billNo: 'Bill No: {value}',
  invoiceNo: 'Invoice No: {value}',
  date: 'Date: {value}',
  total: 'Total: {value}',
  paid: 'Paid: {value}',
  due: 'Due: {value}',
  balance: 'Balance due: {value}',
  asOf: 'As of: {value}',
  payBy: 'Please pay by: {value}',
  howToPay: 'How to pay: at the shop by cash, UPI or card. Reply to this message if you have any questions.',
  howToPayWithoutUpi: 'How to pay: at the shop by cash or card. Reply to this message if you have any questions.',
  pdfBill: 'Your bill is attached as a PDF.',
  pdfStatement: 'Your statement is attached as a PDF.',
  thanks: 'Thank you!',

  // Sheet
  sendReminder: 'Send reminder',
  sheetTitle: 'Payment reminder',
  sheetTo: 'To {name} · +{phone}',
  preparingPdf: 'Preparing the PDF…',
  pdfReady: 'PDF ready: {name}',
  pdfFailed: 'The PDF could not be made. You can still send the reminder without it.',
  openChat: 'Open WhatsApp chat',
  chatHint:
    "Open WhatsApp chat downloads the PDF and opens this customer's chat with the message. In WhatsApp tap 📎 (Attach) → Document and pick the downloaded PDF.",
  chatHintNoPdf: "Open WhatsApp chat opens this customer's chat with the message.",
  invalidMobile: "This mobile number can't be used on WhatsApp. Check the country code and the number in the customer's details.",
  stepMessage: '1. Send message',
  stepPdf: '2. Send PDF',
  twoStepHint:
    "WhatsApp drops the message when it is shared with a file. Tap 1 to open this customer's chat with the message and send it, then come back and tap 2 to send the PDF.",

  // No screen asks for these yet; the translations carry them too
  shareWithPdf: 'Share with PDF',
  shareHint: 'Choose WhatsApp, then this customer, to send the PDF.',
};
