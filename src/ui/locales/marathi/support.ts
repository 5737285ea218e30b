export const support = {
  title: 'मदत आणि सहाय्य',
  subtitle: 'बिलिंग, प्रिंटर किंवा तुमच्या प्लॅनबद्दल प्रश्न आहेत? आम्ही मदतीला आहोत.',
  userGuide: 'वापरकर्ता मार्गदर्शक',
  userGuideText: 'प्रत्येक स्क्रीनसाठी टप्प्याटप्प्याने मदत.',
  whatsappButton: 'WhatsApp सहाय्य',
  whatsappHint: 'तुमच्या दुकानाचा तपशील भरून WhatsApp उघडते. WhatsApp मध्ये Send दाबा.',

  // Call back
  callBackTitle: 'कॉल बॅकची विनंती करा',
  callBackText: 'तुमचा नंबर द्या, आम्ही तुम्हाला कॉल करू.',
  callBackButton: 'कॉल बॅकची विनंती करा',
  callBackAskOwner: 'कॉल बॅकची विनंती फक्त मालक करू शकतात.',
  requestSent: 'विनंती पाठवली. आम्ही तुम्हाला {bestTime} कॉल करू.',
  alreadyOpen: 'तुमची विनंती आमच्याकडे आधीच आहे. आम्ही लवकरच कॉल करू.',
  called: '{date} रोजी कॉल केला.',
  closed: 'तुमची मागील विनंती {date} रोजी बंद झाली.',
  notSetUp: 'कॉल बॅक अजून उपलब्ध नाही. कृपया WhatsApp सहाय्य वापरा.',
  sendFailed: 'पाठवले नाही. इंटरनेट तपासून पुन्हा प्रयत्न करा.',
  loadFailed: 'तुमची कॉल बॅक विनंती लोड करता आली नाही.',
  retry: 'पुन्हा प्रयत्न करा',

  // Inside "We'll call you …"
  time: {
    morning: 'सकाळी',
    afternoon: 'दुपारी',
    evening: 'संध्याकाळी',
    anytime: 'कधीही',
  },

  // Form
  form: {
    name: 'तुमचे नाव',
    phone: 'फोन नंबर',
    bestTime: 'कॉलसाठी सोयीची वेळ',
    topic: 'विषय',
    note: 'टीप (ऐच्छिक)',
    send: 'विनंती पाठवा',
    sending: 'पाठवत आहे…',
    cancel: 'रद्द करा',
    nameError: 'कृपया तुमचे नाव प्रविष्ट करा (2 ते 60 अक्षरे).',
    phoneError: 'कृपया 6 ते 15 अंकी फोन नंबर प्रविष्ट करा.',
    noteError: 'टीप जास्तीत जास्त 300 अक्षरांची असू शकते.',
  },
  timeChoice: {
    morning: 'सकाळी (9 – 12)',
    afternoon: 'दुपारी (12 – 4)',
    evening: 'संध्याकाळी (4 – 8)',
    anytime: 'कधीही',
  },
  topic: {
    billing: 'बिलिंग',
    printer: 'प्रिंटर',
    items: 'आयटम',
    reports: 'रिपोर्ट',
    onlineOrders: 'ऑनलाइन ऑर्डर',
    plan: 'प्लॅन आणि पेमेंट',
    other: 'इतर काही',
  },
};
