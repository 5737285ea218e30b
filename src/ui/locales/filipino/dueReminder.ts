export const dueReminder = {
  // Message
  title: 'Paalala sa bayad',
  greeting: 'Hello {name},',
  greetingNoName: 'Hello,',
  billIntro: 'Paalala lang na may kailangan pang bayaran sa bill mo.',
  ledgerIntro: 'Paalala lang tungkol sa balanse mong hindi pa bayad.',
  billNo: 'Bill No: {value}',
  invoiceNo: 'Invoice No: {value}',
  date: 'Petsa: {value}',
  total: 'Kabuuan: {value}',
  paid: 'Nabayaran: {value}',
  due: 'Babayaran pa: {value}',
  balance: 'Balanseng utang: {value}',
  asOf: 'Sa petsang: {value}',
  payBy: 'Magbayad hanggang: {value}',
  howToPay: 'Paano magbayad: sa tindahan gamit ang cash, UPI o card. Sumagot sa mensaheng ito kung may tanong ka.',
  howToPayWithoutUpi: 'Paano magbayad: sa tindahan gamit ang cash o card. Sumagot sa mensaheng ito kung may tanong ka.',
  pdfBill: 'Nakalakip ang bill mo bilang PDF.',
  pdfStatement: 'Nakalakip ang statement mo bilang PDF.',
  thanks: 'Salamat!',

  // Sheet
  sendReminder: 'Magpadala ng paalala',
  sheetTitle: 'Paalala sa bayad',
  sheetTo: 'Para kay {name} · +{phone}',
  preparingPdf: 'Inihahanda ang PDF…',
  pdfReady: 'Handa na ang PDF: {name}',
  pdfFailed: 'Hindi nagawa ang PDF. Puwede mo pa ring ipadala ang paalala nang wala ito.',
  openChat: 'Buksan ang WhatsApp chat',
  chatHint:
    'Ang "Buksan ang WhatsApp chat" ay magda-download ng PDF at magbubukas ng chat ng customer na ito na may mensahe. Sa WhatsApp, pindutin ang 📎 (Attach) → Document at piliin ang na-download na PDF.',
  chatHintNoPdf: 'Ang "Buksan ang WhatsApp chat" ay magbubukas ng chat ng customer na ito na may mensahe.',
  invalidMobile:
    'Hindi magagamit sa WhatsApp ang mobile number na ito. Tingnan ang country code at numero sa mga detalye ng customer.',
  stepMessage: '1. Ipadala ang mensahe',
  stepPdf: '2. Ipadala ang PDF',
  twoStepHint:
    'Nawawala ang mensahe sa WhatsApp kapag isinabay sa file. Pindutin ang 1 para buksan ang chat ng customer na ito at ipadala ang mensahe, saka bumalik at pindutin ang 2 para ipadala ang PDF.',

  // No screen asks for these yet
  shareWithPdf: 'I-share na may PDF',
  shareHint: 'Piliin ang WhatsApp, saka ang customer na ito, para ipadala ang PDF.',
};
