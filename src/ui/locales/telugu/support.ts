export const support = {
  title: 'సహాయం & మద్దతు',
  subtitle: 'బిల్లింగ్, ప్రింటర్‌లు లేదా మీ ప్లాన్ గురించి సందేహాలా? సహాయం చేయడానికి మేము ఉన్నాం.',
  userGuide: 'యూజర్ గైడ్',
  userGuideText: 'ప్రతి స్క్రీన్‌కు దశలవారీగా సహాయం.',
  whatsappButton: 'WhatsApp మద్దతు',
  whatsappHint: 'మీ దుకాణం వివరాలతో WhatsApp తెరుచుకుంటుంది. WhatsAppలో Send నొక్కండి.',

  // Call back
  callBackTitle: 'కాల్ బ్యాక్ కోరండి',
  callBackText: 'మీ నంబర్ ఇవ్వండి, మేమే కాల్ చేస్తాం.',
  callBackButton: 'కాల్ బ్యాక్ కోరండి',
  callBackAskOwner: 'యజమాని మాత్రమే కాల్ బ్యాక్ కోరగలరు.',
  requestSent: 'అభ్యర్థన అందింది. {bestTime} మీకు కాల్ చేస్తాం.',
  alreadyOpen: 'మీ అభ్యర్థన ఇప్పటికే మా దగ్గర ఉంది. త్వరలో కాల్ చేస్తాం.',
  called: '{date}న కాల్ చేశాం.',
  closed: 'మీ చివరి అభ్యర్థన {date}న ముగిసింది.',
  notSetUp: 'కాల్ బ్యాక్ ఇంకా అందుబాటులో లేదు. దయచేసి WhatsApp మద్దతు వాడండి.',
  sendFailed: 'పంపలేకపోయాం. మీ ఇంటర్నెట్ చూసి మళ్లీ ప్రయత్నించండి.',
  loadFailed: 'మీ కాల్ బ్యాక్ అభ్యర్థన లోడ్ కాలేదు.',
  retry: 'మళ్ళీ ప్రయత్నించండి',

  // Inside "We'll call you …"
  time: {
    morning: 'ఉదయం',
    afternoon: 'మధ్యాహ్నం',
    evening: 'సాయంత్రం',
    anytime: 'ఎప్పుడైనా',
  },

  // Form
  form: {
    name: 'మీ పేరు',
    phone: 'ఫోన్ నంబర్',
    bestTime: 'కాల్ చేయడానికి సరైన సమయం',
    topic: 'విషయం',
    note: 'గమనిక (ఐచ్ఛికం)',
    send: 'అభ్యర్థన పంపండి',
    sending: 'పంపుతోంది…',
    cancel: 'రద్దు చేయండి',
    nameError: 'దయచేసి మీ పేరు రాయండి (2 నుండి 60 అక్షరాలు).',
    phoneError: 'దయచేసి 6 నుండి 15 అంకెల ఫోన్ నంబర్ ఇవ్వండి.',
    noteError: 'గమనిక 300 అక్షరాలకు మించకూడదు.',
  },
  timeChoice: {
    morning: 'ఉదయం (9 – 12)',
    afternoon: 'మధ్యాహ్నం (12 – 4)',
    evening: 'సాయంత్రం (4 – 8)',
    anytime: 'ఎప్పుడైనా',
  },
  topic: {
    billing: 'బిల్లింగ్',
    printer: 'ప్రింటర్',
    items: 'ఐటమ్‌లు',
    reports: 'రిపోర్టులు',
    onlineOrders: 'ఆన్‌లైన్ ఆర్డర్‌లు',
    plan: 'ప్లాన్, చెల్లింపు',
    other: 'ఇంకేదైనా',
  },
};
