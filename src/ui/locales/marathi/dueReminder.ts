export const dueReminder = {
  // Message
  title: 'पेमेंट स्मरणपत्र',
  greeting: 'नमस्कार {name},',
  greetingNoName: 'नमस्कार,',
  billIntro: 'तुमच्या बिलाचे पेमेंट बाकी आहे, याची ही नम्र आठवण.',
  ledgerIntro: 'तुमच्या बाकी रकमेबद्दल ही नम्र आठवण.',
  billNo: 'बिल क्र: {value}',
  invoiceNo: 'इनव्हॉइस क्र: {value}',
  date: 'तारीख: {value}',
  total: 'एकूण: {value}',
  paid: 'भरले: {value}',
  due: 'बाकी: {value}',
  balance: 'एकूण बाकी: {value}',
  asOf: 'हिशेबाची तारीख: {value}',
  payBy: 'कृपया या तारखेपर्यंत भरा: {value}',
  howToPay: 'पेमेंट कसे करावे: दुकानात रोख, UPI किंवा कार्डने. काही प्रश्न असल्यास या संदेशाला उत्तर द्या.',
  howToPayWithoutUpi: 'पेमेंट कसे करावे: दुकानात रोख किंवा कार्डने. काही प्रश्न असल्यास या संदेशाला उत्तर द्या.',
  pdfBill: 'तुमचे बिल PDF म्हणून सोबत जोडले आहे.',
  pdfStatement: 'तुमचे स्टेटमेंट PDF म्हणून सोबत जोडले आहे.',
  thanks: 'धन्यवाद!',

  // Sheet
  sendReminder: 'स्मरणपत्र पाठवा',
  sheetTitle: 'पेमेंट स्मरणपत्र',
  sheetTo: '{name} यांना · +{phone}',
  preparingPdf: 'PDF तयार होत आहे…',
  pdfReady: 'PDF तयार: {name}',
  pdfFailed: 'PDF तयार करता आली नाही. तुम्ही त्याशिवायही स्मरणपत्र पाठवू शकता.',
  openChat: 'WhatsApp चॅट उघडा',
  chatHint:
    '"WhatsApp चॅट उघडा" PDF डाउनलोड करते आणि या ग्राहकाचे चॅट संदेशासह उघडते. WhatsApp मध्ये 📎 (जोडा) → डॉक्युमेंट वर टॅप करून डाउनलोड केलेली PDF निवडा.',
  chatHintNoPdf: '"WhatsApp चॅट उघडा" या ग्राहकाचे चॅट संदेशासह उघडते.',
  invalidMobile: 'हा मोबाइल नंबर WhatsApp वर वापरता येत नाही. ग्राहकाच्या तपशिलात देशाचा कोड आणि नंबर तपासा.',
  stepMessage: '1. संदेश पाठवा',
  stepPdf: '2. PDF पाठवा',
  twoStepHint:
    'फाइलसोबत शेअर केल्यास WhatsApp संदेश वगळते. 1 वर टॅप करून या ग्राहकाचे चॅट संदेशासह उघडा आणि तो पाठवा, मग परत येऊन 2 वर टॅप करून PDF पाठवा.',

  // No screen asks for these yet
  shareWithPdf: 'PDF सह शेअर करा',
  shareHint: 'PDF पाठवण्यासाठी WhatsApp निवडा, मग हा ग्राहक निवडा.',
};
