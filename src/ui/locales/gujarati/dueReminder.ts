export const dueReminder = {
  // Message
  title: 'ચુકવણીની યાદ',
  greeting: 'નમસ્તે {name},',
  greetingNoName: 'નમસ્તે,',
  billIntro: 'તમારા બિલની ચુકવણી બાકી છે, તે યાદ અપાવવા આ સંદેશ છે.',
  ledgerIntro: 'તમારા ખાતામાં રકમ ચૂકવવાની બાકી છે, તે યાદ અપાવવા આ સંદેશ છે.',
  billNo: 'બિલ નંબર: {value}',
  invoiceNo: 'ઇનવૉઇસ નંબર: {value}',
  date: 'તારીખ: {value}',
  total: 'કુલ: {value}',
  paid: 'ચૂકવેલ: {value}',
  due: 'બાકી: {value}',
  balance: 'કુલ બાકી: {value}',
  asOf: 'આ તારીખ સુધીનો હિસાબ: {value}',
  payBy: 'આ તારીખ સુધીમાં ચૂકવો: {value}',
  howToPay: 'કેવી રીતે ચૂકવશો: દુકાને રોકડ, UPI કે કાર્ડથી. કોઈ પ્રશ્ન હોય તો આ મેસેજનો જવાબ આપો.',
  howToPayWithoutUpi: 'કેવી રીતે ચૂકવશો: દુકાને રોકડ કે કાર્ડથી. કોઈ પ્રશ્ન હોય તો આ મેસેજનો જવાબ આપો.',
  pdfBill: 'તમારું બિલ PDF તરીકે જોડેલું છે.',
  pdfStatement: 'તમારો હિસાબ PDF તરીકે જોડેલો છે.',
  thanks: 'આભાર!',

  // Sheet
  sendReminder: 'ચુકવણીની યાદ મોકલો',
  sheetTitle: 'ચુકવણીની યાદ',
  sheetTo: 'કોને: {name} · +{phone}',
  preparingPdf: 'PDF તૈયાર થઈ રહી છે…',
  pdfReady: 'PDF તૈયાર: {name}',
  pdfFailed: 'PDF બની શકી નહીં. તેના વગર પણ તમે યાદ મોકલી શકો છો.',
  openChat: 'WhatsApp ચેટ ખોલો',
  chatHint:
    '"WhatsApp ચેટ ખોલો" દબાવવાથી PDF ડાઉનલોડ થાય છે અને મેસેજ સાથે આ ગ્રાહકની ચેટ ખૂલે છે. WhatsApp માં 📎 (જોડો) → ડૉક્યુમેન્ટ પર ટૅપ કરીને ડાઉનલોડ થયેલી PDF પસંદ કરો.',
  chatHintNoPdf: '"WhatsApp ચેટ ખોલો" દબાવવાથી મેસેજ સાથે આ ગ્રાહકની ચેટ ખૂલે છે.',
  invalidMobile: 'આ મોબાઇલ નંબર WhatsApp પર વાપરી શકાતો નથી. ગ્રાહકની વિગતોમાં દેશ કોડ અને નંબર તપાસો.',
  stepMessage: '1. મેસેજ મોકલો',
  stepPdf: '2. PDF મોકલો',
  twoStepHint:
    'ફાઇલ સાથે શેર કરવાથી WhatsApp મેસેજ કાઢી નાખે છે. 1 પર ટૅપ કરીને મેસેજ સાથે આ ગ્રાહકની ચેટ ખોલો અને મેસેજ મોકલો, પછી પાછા આવીને PDF મોકલવા 2 પર ટૅપ કરો.',

  // No screen asks for these yet
  shareWithPdf: 'PDF સાથે શેર કરો',
  shareHint: 'PDF મોકલવા પહેલાં WhatsApp, પછી આ ગ્રાહક પસંદ કરો.',
};
