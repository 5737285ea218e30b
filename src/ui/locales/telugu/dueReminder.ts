export const dueReminder = {
  // Message
  title: 'చెల్లింపు రిమైండర్',
  greeting: '{name} గారూ, నమస్కారం,',
  greetingNoName: 'నమస్కారం,',
  billIntro: 'మీ బిల్లుపై చెల్లింపు బాకీ ఉందని గుర్తు చేస్తున్నాం.',
  ledgerIntro: 'మీ బాకీ గురించి గుర్తు చేస్తున్నాం.',
  billNo: 'బిల్లు నం.: {value}',
  invoiceNo: 'ఇన్‌వాయిస్ నం.: {value}',
  date: 'తేదీ: {value}',
  total: 'మొత్తం: {value}',
  paid: 'చెల్లించినది: {value}',
  due: 'బాకీ: {value}',
  balance: 'మొత్తం బాకీ: {value}',
  asOf: 'ఈ తేదీ నాటికి: {value}',
  payBy: 'దయచేసి ఈ తేదీ లోపు చెల్లించండి: {value}',
  howToPay: 'ఎలా చెల్లించాలి: దుకాణంలో నగదు, UPI లేదా కార్డ్‌తో. ఏదైనా సందేహం ఉంటే ఈ సందేశానికి జవాబు ఇవ్వండి.',
  howToPayWithoutUpi: 'ఎలా చెల్లించాలి: దుకాణంలో నగదు లేదా కార్డ్‌తో. ఏదైనా సందేహం ఉంటే ఈ సందేశానికి జవాబు ఇవ్వండి.',
  pdfBill: 'మీ బిల్లు PDFగా జత చేశాం.',
  pdfStatement: 'మీ స్టేట్‌మెంట్ PDFగా జత చేశాం.',
  thanks: 'ధన్యవాదాలు!',

  // Sheet
  sendReminder: 'రిమైండర్ పంపండి',
  sheetTitle: 'చెల్లింపు రిమైండర్',
  sheetTo: '{name}కి · +{phone}',
  preparingPdf: 'PDF సిద్ధమవుతోంది…',
  pdfReady: 'PDF సిద్ధం: {name}',
  pdfFailed: 'PDF తయారు కాలేదు. అది లేకుండానే రిమైండర్ పంపవచ్చు.',
  openChat: 'WhatsApp చాట్ తెరవండి',
  chatHint:
    '"WhatsApp చాట్ తెరవండి" నొక్కితే PDF డౌన్‌లోడ్ అవుతుంది, ఈ కస్టమర్ చాట్ సందేశంతో తెరుచుకుంటుంది. WhatsAppలో 📎 (జత చేయండి) → డాక్యుమెంట్ నొక్కి, డౌన్‌లోడ్ అయిన PDF ఎంచుకోండి.',
  chatHintNoPdf: '"WhatsApp చాట్ తెరవండి" నొక్కితే ఈ కస్టమర్ చాట్ సందేశంతో తెరుచుకుంటుంది.',
  invalidMobile: 'ఈ మొబైల్ నంబర్‌ను WhatsAppలో వాడలేం. కస్టమర్ వివరాల్లో దేశం కోడ్, నంబర్ సరిచూడండి.',
  stepMessage: '1. సందేశం పంపండి',
  stepPdf: '2. PDF పంపండి',
  twoStepHint: 'ఫైల్‌తో కలిపి పంపితే WhatsApp సందేశాన్ని వదిలేస్తుంది. 1 నొక్కి ఈ కస్టమర్ చాట్‌లో సందేశం పంపండి, తర్వాత ఇక్కడికి తిరిగి వచ్చి 2 నొక్కి PDF పంపండి.',

  // No screen asks for these yet
  shareWithPdf: 'PDFతో షేర్ చేయండి',
  shareHint: 'PDF పంపడానికి WhatsApp ఎంచుకుని, తర్వాత ఈ కస్టమర్‌ను ఎంచుకోండి.',
};
