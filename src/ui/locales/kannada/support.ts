export const support = {
  title: 'ಸಹಾಯ & ಸಪೋರ್ಟ್',
  subtitle: 'ಬಿಲ್ಲಿಂಗ್, ಪ್ರಿಂಟರ್ ಅಥವಾ ನಿಮ್ಮ ಪ್ಲಾನ್ ಬಗ್ಗೆ ಪ್ರಶ್ನೆಗಳಿವೆಯೇ? ನಾವು ಸಹಾಯ ಮಾಡುತ್ತೇವೆ.',
  userGuide: 'ಬಳಕೆಯ ಮಾರ್ಗದರ್ಶಿ',
  userGuideText: 'ಪ್ರತಿ ಪುಟಕ್ಕೂ ಹಂತ ಹಂತವಾಗಿ ಸಹಾಯ.',
  whatsappButton: 'WhatsApp ಸಪೋರ್ಟ್',
  whatsappHint: 'ನಿಮ್ಮ ಅಂಗಡಿ ವಿವರಗಳೊಂದಿಗೆ WhatsApp ತೆರೆಯುತ್ತದೆ. WhatsApp ನಲ್ಲಿ Send ಒತ್ತಿ.',

  // Call back
  callBackTitle: 'ನಮಗೆ ಕರೆ ಮಾಡಲು ಕೇಳಿ',
  callBackText: 'ನಿಮ್ಮ ನಂಬರ್ ಕೊಡಿ, ನಾವೇ ಕರೆ ಮಾಡುತ್ತೇವೆ.',
  callBackButton: 'ನಮಗೆ ಕರೆ ಮಾಡಲು ಕೇಳಿ',
  callBackAskOwner: 'ಮಾಲೀಕರು ಮಾತ್ರ ಕರೆಗೆ ಕೋರಿಕೆ ಕಳುಹಿಸಬಹುದು.',
  requestSent: 'ಕೋರಿಕೆ ಕಳುಹಿಸಲಾಗಿದೆ. ನಿಮಗೆ {bestTime} ಕರೆ ಮಾಡುತ್ತೇವೆ.',
  alreadyOpen: 'ನಿಮ್ಮ ಕೋರಿಕೆ ಈಗಾಗಲೇ ನಮ್ಮ ಬಳಿ ಇದೆ. ಬೇಗ ಕರೆ ಮಾಡುತ್ತೇವೆ.',
  called: '{date} ರಂದು ಕರೆ ಮಾಡಿದ್ದೇವೆ.',
  closed: 'ನಿಮ್ಮ ಕೊನೆಯ ಕೋರಿಕೆ {date} ರಂದು ಮುಗಿದಿದೆ.',
  notSetUp: 'ಕರೆ ಸೌಲಭ್ಯ ಇನ್ನೂ ಇಲ್ಲ. ದಯವಿಟ್ಟು WhatsApp ಸಪೋರ್ಟ್ ಬಳಸಿ.',
  sendFailed: 'ಕಳುಹಿಸಲು ಆಗಲಿಲ್ಲ. ಇಂಟರ್ನೆಟ್ ನೋಡಿ ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
  loadFailed: 'ನಿಮ್ಮ ಕರೆ ಕೋರಿಕೆ ಲೋಡ್ ಆಗಲಿಲ್ಲ.',
  retry: 'ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ',

  // Inside "We'll call you …"
  time: {
    morning: 'ಬೆಳಿಗ್ಗೆ',
    afternoon: 'ಮಧ್ಯಾಹ್ನ',
    evening: 'ಸಂಜೆ',
    anytime: 'ಯಾವಾಗ ಬೇಕಾದರೂ',
  },

  // Form
  form: {
    name: 'ನಿಮ್ಮ ಹೆಸರು',
    phone: 'ಫೋನ್ ನಂಬರ್',
    bestTime: 'ಕರೆ ಮಾಡಲು ಸೂಕ್ತ ಸಮಯ',
    topic: 'ವಿಷಯ',
    note: 'ಟಿಪ್ಪಣಿ (ಐಚ್ಛಿಕ)',
    send: 'ಕೋರಿಕೆ ಕಳುಹಿಸಿ',
    sending: 'ಕಳುಹಿಸುತ್ತಿದೆ…',
    cancel: 'ರದ್ದುಮಾಡಿ',
    nameError: 'ದಯವಿಟ್ಟು ನಿಮ್ಮ ಹೆಸರು ನಮೂದಿಸಿ (2 ರಿಂದ 60 ಅಕ್ಷರ).',
    phoneError: 'ದಯವಿಟ್ಟು 6 ರಿಂದ 15 ಅಂಕಿಯ ಫೋನ್ ನಂಬರ್ ನಮೂದಿಸಿ.',
    noteError: 'ಟಿಪ್ಪಣಿ ಹೆಚ್ಚೆಂದರೆ 300 ಅಕ್ಷರ ಇರಬಹುದು.',
  },
  timeChoice: {
    morning: 'ಬೆಳಿಗ್ಗೆ (9 – 12)',
    afternoon: 'ಮಧ್ಯಾಹ್ನ (12 – 4)',
    evening: 'ಸಂಜೆ (4 – 8)',
    anytime: 'ಯಾವಾಗ ಬೇಕಾದರೂ',
  },
  topic: {
    billing: 'ಬಿಲ್ಲಿಂಗ್',
    printer: 'ಪ್ರಿಂಟರ್',
    items: 'ಐಟಂಗಳು',
    reports: 'ವರದಿಗಳು',
    onlineOrders: 'ಆನ್‌ಲೈನ್ ಆರ್ಡರ್‌ಗಳು',
    plan: 'ಪ್ಲಾನ್ ಮತ್ತು ಪಾವತಿ',
    other: 'ಬೇರೆ ವಿಷಯ',
  },
};
