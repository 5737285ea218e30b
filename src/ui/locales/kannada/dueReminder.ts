export const dueReminder = {
  // Message
  title: 'ಪಾವತಿ ನೆನಪೋಲೆ',
  greeting: 'ನಮಸ್ಕಾರ {name},',
  greetingNoName: 'ನಮಸ್ಕಾರ,',
  billIntro: 'ನಿಮ್ಮ ಬಿಲ್‌ನ ಪಾವತಿ ಬಾಕಿ ಇದೆ ಎಂದು ನೆನಪಿಸುತ್ತಿದ್ದೇವೆ.',
  ledgerIntro: 'ನಿಮ್ಮ ಬಾಕಿ ಮೊತ್ತದ ಬಗ್ಗೆ ನೆನಪಿಸುತ್ತಿದ್ದೇವೆ.',
  billNo: 'ಬಿಲ್ ನಂ: {value}',
  invoiceNo: 'ಇನ್‌ವಾಯ್ಸ್ ನಂ: {value}',
  date: 'ದಿನಾಂಕ: {value}',
  total: 'ಒಟ್ಟು: {value}',
  paid: 'ಪಾವತಿಯಾಗಿದೆ: {value}',
  due: 'ಬಾಕಿ: {value}',
  balance: 'ಒಟ್ಟು ಬಾಕಿ: {value}',
  asOf: 'ಈ ದಿನಾಂಕದ ಲೆಕ್ಕ: {value}',
  payBy: 'ದಯವಿಟ್ಟು ಈ ದಿನಾಂಕದೊಳಗೆ ಪಾವತಿಸಿ: {value}',
  howToPay: 'ಪಾವತಿಸುವ ವಿಧಾನ: ಅಂಗಡಿಯಲ್ಲಿ ನಗದು, UPI ಅಥವಾ ಕಾರ್ಡ್. ಏನಾದರೂ ಕೇಳಬೇಕಿದ್ದರೆ ಈ ಮೆಸೇಜ್‌ಗೆ ಉತ್ತರಿಸಿ.',
  howToPayWithoutUpi: 'ಪಾವತಿಸುವ ವಿಧಾನ: ಅಂಗಡಿಯಲ್ಲಿ ನಗದು ಅಥವಾ ಕಾರ್ಡ್. ಏನಾದರೂ ಕೇಳಬೇಕಿದ್ದರೆ ಈ ಮೆಸೇಜ್‌ಗೆ ಉತ್ತರಿಸಿ.',
  pdfBill: 'ನಿಮ್ಮ ಬಿಲ್ PDF ಆಗಿ ಜೊತೆಗಿದೆ.',
  pdfStatement: 'ನಿಮ್ಮ ಸ್ಟೇಟ್‌ಮೆಂಟ್ PDF ಆಗಿ ಜೊತೆಗಿದೆ.',
  thanks: 'ಧನ್ಯವಾದಗಳು!',

  // Sheet
  sendReminder: 'ನೆನಪೋಲೆ ಕಳುಹಿಸಿ',
  sheetTitle: 'ಪಾವತಿ ನೆನಪೋಲೆ',
  sheetTo: '{name} ಗೆ · +{phone}',
  preparingPdf: 'PDF ತಯಾರಾಗುತ್ತಿದೆ…',
  pdfReady: 'PDF ಸಿದ್ಧ: {name}',
  pdfFailed: 'PDF ಮಾಡಲು ಆಗಲಿಲ್ಲ. ಅದಿಲ್ಲದೆಯೂ ನೆನಪೋಲೆ ಕಳುಹಿಸಬಹುದು.',
  openChat: 'WhatsApp ಚಾಟ್ ತೆರೆಯಿರಿ',
  chatHint:
    '"WhatsApp ಚಾಟ್ ತೆರೆಯಿರಿ" ಒತ್ತಿದರೆ PDF ಡೌನ್‌ಲೋಡ್ ಆಗಿ, ಈ ಗ್ರಾಹಕರ ಚಾಟ್ ಮೆಸೇಜ್ ಜೊತೆ ತೆರೆಯುತ್ತದೆ. WhatsApp ನಲ್ಲಿ 📎 (ಅಟ್ಯಾಚ್) → ಡಾಕ್ಯುಮೆಂಟ್ ಒತ್ತಿ ಡೌನ್‌ಲೋಡ್ ಆದ PDF ಆರಿಸಿ.',
  chatHintNoPdf: '"WhatsApp ಚಾಟ್ ತೆರೆಯಿರಿ" ಒತ್ತಿದರೆ ಈ ಗ್ರಾಹಕರ ಚಾಟ್ ಮೆಸೇಜ್ ಜೊತೆ ತೆರೆಯುತ್ತದೆ.',
  invalidMobile: 'ಈ ಮೊಬೈಲ್ ನಂಬರ್ ಅನ್ನು WhatsApp ನಲ್ಲಿ ಬಳಸಲು ಆಗುವುದಿಲ್ಲ. ಗ್ರಾಹಕರ ವಿವರಗಳಲ್ಲಿ ದೇಶದ ಕೋಡ್ ಮತ್ತು ನಂಬರ್ ನೋಡಿ.',
  stepMessage: '1. ಮೆಸೇಜ್ ಕಳುಹಿಸಿ',
  stepPdf: '2. PDF ಕಳುಹಿಸಿ',
  twoStepHint: 'ಫೈಲ್ ಜೊತೆ ಕಳುಹಿಸಿದರೆ WhatsApp ಮೆಸೇಜ್ ಅನ್ನು ಬಿಟ್ಟುಬಿಡುತ್ತದೆ. 1 ಒತ್ತಿ ಈ ಗ್ರಾಹಕರ ಚಾಟ್‌ನಲ್ಲಿ ಮೆಸೇಜ್ ಕಳುಹಿಸಿ, ನಂತರ ಇಲ್ಲಿಗೆ ಬಂದು 2 ಒತ್ತಿ PDF ಕಳುಹಿಸಿ.',

  // No screen asks for these yet
  shareWithPdf: 'PDF ಜೊತೆ ಶೇರ್ ಮಾಡಿ',
  shareHint: 'PDF ಕಳುಹಿಸಲು WhatsApp ಆರಿಸಿ, ನಂತರ ಈ ಗ್ರಾಹಕರನ್ನು ಆರಿಸಿ.',
};
