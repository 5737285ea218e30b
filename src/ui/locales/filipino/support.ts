export const support = {
  title: 'Tulong at support',
  subtitle: 'May tanong tungkol sa billing, printer o plan mo? Narito kami para tumulong.',
  userGuide: 'Gabay sa paggamit',
  userGuideText: 'Hakbang-hakbang na tulong para sa bawat screen.',
  whatsappButton: 'WhatsApp support',
  whatsappHint: 'Binubuksan ang WhatsApp na may detalye na ng tindahan mo. Pindutin ang Send sa WhatsApp.',

  // Call back
  callBackTitle: 'Humiling ng tawag',
  callBackText: 'Iwan ang numero mo at tatawagan ka namin.',
  callBackButton: 'Humiling ng tawag',
  callBackAskOwner: 'Ang may-ari lang ang puwedeng humiling ng tawag.',
  requestSent: 'Naipadala ang hiling. Tatawagan ka namin {bestTime}.',
  alreadyOpen: 'Natanggap na namin ang hiling mo. Tatawagan ka namin agad.',
  called: 'Tinawagan noong {date}.',
  closed: 'Isinara ang huli mong hiling noong {date}.',
  notSetUp: 'Hindi pa magagamit ang paghiling ng tawag. Gamitin ang WhatsApp support.',
  sendFailed: 'Hindi naipadala. Tingnan ang internet mo at subukan muli.',
  loadFailed: 'Hindi ma-load ang hiling mo na tawag.',
  retry: 'Subukan muli',

  // Inside "We'll call you …"
  time: {
    morning: 'sa umaga',
    afternoon: 'sa hapon',
    evening: 'sa gabi',
    anytime: 'kahit anong oras',
  },

  // Form
  form: {
    name: 'Pangalan mo',
    phone: 'Numero ng phone',
    bestTime: 'Pinakamagandang oras ng tawag',
    topic: 'Paksa',
    note: 'Note (opsyonal)',
    send: 'Ipadala ang hiling',
    sending: 'Ipinapadala…',
    cancel: 'Kanselahin',
    nameError: 'Ilagay ang pangalan mo (2 hanggang 60 character).',
    phoneError: 'Maglagay ng numero ng phone na may 6 hanggang 15 digit.',
    noteError: 'Hanggang 300 character lang ang note.',
  },
  timeChoice: {
    morning: 'Umaga (9 am – 12 pm)',
    afternoon: 'Hapon (12 – 4 pm)',
    evening: 'Gabi (4 – 8 pm)',
    anytime: 'Kahit anong oras',
  },
  topic: {
    billing: 'Billing',
    printer: 'Printer',
    items: 'Mga item',
    reports: 'Mga ulat',
    onlineOrders: 'Mga online order',
    plan: 'Plan at bayad',
    other: 'Iba pa',
  },
};
