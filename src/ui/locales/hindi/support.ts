/**
 * Supplies the Hindi wording for a help screen with a user guide, WhatsApp support and a call-back
 * request form. For the {bestTime} slot in requestSent use the time map, whose words carry the
 * Hindi case ending: evening gives "हम आपको शाम को कॉल करेंगे". The timeChoice map has the same
 * keys, but its labels include hours and would read badly in that sentence. {date} in called and
 * closed needs a finished date text. The limits in nameError, phoneError and noteError (2 to 60, 6
 * to 15, 300) are plain text and must change together with the validation.
 */
export const support = {
  title: 'मदद और सहायता',
  subtitle: 'बिलिंग, प्रिंटर या अपने प्लान के बारे में सवाल? हम मदद के लिए हैं।',
  userGuide: 'यूज़र गाइड',
  userGuideText: 'हर स्क्रीन के लिए कदम-दर-कदम मदद।',
  whatsappButton: 'WhatsApp सहायता',
  whatsappHint: 'आपकी दुकान की जानकारी के साथ WhatsApp खुलता है। WhatsApp में Send दबाएँ।',

  // Call back
  callBackTitle: 'कॉल बैक का अनुरोध करें',
  callBackText: 'अपना नंबर दें, हम आपको कॉल करेंगे।',
  callBackButton: 'कॉल बैक का अनुरोध करें',
  callBackAskOwner: 'कॉल बैक का अनुरोध केवल मालिक कर सकते हैं।',
  requestSent: 'अनुरोध भेजा गया। हम आपको {bestTime} कॉल करेंगे।',
  alreadyOpen: 'आपका अनुरोध हमें मिल चुका है। हम आपको जल्दी कॉल करेंगे।',
  called: '{date} को कॉल किया गया।',
  closed: 'आपका पिछला अनुरोध {date} को बंद हुआ।',
  notSetUp: 'कॉल बैक अभी उपलब्ध नहीं है। कृपया WhatsApp सहायता इस्तेमाल करें।',
  sendFailed: 'नहीं भेजा गया। इंटरनेट देखें और फिर से कोशिश करें।',
  loadFailed: 'आपका कॉल बैक अनुरोध लोड नहीं हो सका।',
  retry: 'फिर से कोशिश करें',

  // Inside "We'll call you …"
  time: {
    morning: 'सुबह',
    afternoon: 'दोपहर में',
    evening: 'शाम को',
    anytime: 'किसी भी समय',
  },

  // Form
  form: {
    name: 'आपका नाम',
    phone: 'फ़ोन नंबर',
    bestTime: 'कॉल के लिए सही समय',
    topic: 'विषय',
    note: 'नोट (वैकल्पिक)',
    send: 'अनुरोध भेजें',
    sending: 'भेजा जा रहा है…',
    cancel: 'रद्द करें',
    nameError: 'कृपया अपना नाम लिखें (2 से 60 अक्षर)।',
    phoneError: 'कृपया 6 से 15 अंकों का फ़ोन नंबर दर्ज करें।',
    noteError: 'नोट में ज़्यादा से ज़्यादा 300 अक्षर हो सकते हैं।',
  },
  timeChoice: {
    morning: 'सुबह (9 – 12 बजे)',
    afternoon: 'दोपहर (12 – 4 बजे)',
    evening: 'शाम (4 – 8 बजे)',
    anytime: 'किसी भी समय',
  },
  topic: {
    billing: 'बिलिंग',
    printer: 'प्रिंटर',
    items: 'आइटम',
    reports: 'रिपोर्ट',
    onlineOrders: 'ऑनलाइन ऑर्डर',
    plan: 'प्लान और भुगतान',
    other: 'कुछ और',
  },
};
