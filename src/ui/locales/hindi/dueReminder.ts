/**
 * Supplies the Hindi wording for a payment reminder: the message a customer receives and the sheet
 * from which it is sent. The message is built from single lines, so a missing fact can be left
 * out, and some lines come in pairs to choose from, such as greeting or greetingNoName and
 * howToPay or howToPayWithoutUpi. In sheetTo the plus sign is already there, so {phone} must come
 * without one. The hints depend on other labels: chatHint and chatHintNoPdf quote openChat, and
 * twoStepHint refers to the numbers 1 and 2 that begin stepMessage and stepPdf.
 */
export const dueReminder = {
  // Message
  title: 'भुगतान अनुस्मारक',
  greeting: 'नमस्ते {name},',
  greetingNoName: 'नमस्ते,',
  billIntro: 'आपके बिल का भुगतान बाकी है, बस यही याद दिलाना था।',
  ledgerIntro: 'आपके खाते में कुछ राशि बकाया है, बस यही याद दिलाना था।',
  billNo: 'बिल नंबर: {value}',
  invoiceNo: 'इनवॉइस नंबर: {value}',
  date: 'तारीख: {value}',
  total: 'कुल: {value}',
  paid: 'भुगतान हुआ: {value}',
  due: 'बकाया: {value}',
  balance: 'कुल बकाया: {value}',
  asOf: 'हिसाब की तारीख: {value}',
  payBy: 'कृपया इस तारीख तक भुगतान करें: {value}',
  howToPay: 'भुगतान कैसे करें: दुकान पर नकद, UPI या कार्ड से। कोई सवाल हो तो इस संदेश का जवाब दें।',
  howToPayWithoutUpi: 'भुगतान कैसे करें: दुकान पर नकद या कार्ड से। कोई सवाल हो तो इस संदेश का जवाब दें।',
  pdfBill: 'आपका बिल PDF में साथ है।',
  pdfStatement: 'आपका स्टेटमेंट PDF में साथ है।',
  thanks: 'धन्यवाद!',

  // Sheet
  sendReminder: 'अनुस्मारक भेजें',
  sheetTitle: 'भुगतान अनुस्मारक',
  sheetTo: '{name} को · +{phone}',
  preparingPdf: 'PDF तैयार हो रही है…',
  pdfReady: 'PDF तैयार है: {name}',
  pdfFailed: 'PDF नहीं बन सकी। आप इसके बिना भी अनुस्मारक भेज सकते हैं।',
  openChat: 'WhatsApp चैट खोलें',
  chatHint:
    '"WhatsApp चैट खोलें" दबाने पर PDF डाउनलोड होगी और संदेश के साथ इस ग्राहक की चैट खुलेगी। WhatsApp में 📎 (अटैच) → डॉक्यूमेंट पर टैप करें और डाउनलोड की हुई PDF चुनें।',
  chatHintNoPdf: '"WhatsApp चैट खोलें" दबाने पर संदेश के साथ इस ग्राहक की चैट खुलेगी।',
  invalidMobile: 'यह मोबाइल नंबर WhatsApp पर नहीं चलेगा। ग्राहक के विवरण में देश का कोड और नंबर जाँचें।',
  stepMessage: '1. संदेश भेजें',
  stepPdf: '2. PDF भेजें',
  twoStepHint:
    'फ़ाइल के साथ शेयर करने पर WhatsApp संदेश हटा देता है। पहले 1 दबाकर इस ग्राहक की चैट खोलें और संदेश भेजें, फिर वापस आकर 2 दबाएँ और PDF भेजें।',

  // No screen asks for these yet
  shareWithPdf: 'PDF के साथ शेयर करें',
  shareHint: 'PDF भेजने के लिए WhatsApp चुनें, फिर यह ग्राहक।',
};
