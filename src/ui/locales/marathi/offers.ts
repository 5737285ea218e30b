export const offers = {
  title: 'WhatsApp ऑफर',
  sendOfferButton: 'WhatsApp वर ऑफर पाठवा',

  // Message
  templateLabel: 'टेम्पलेट',
  template: {
    birthday: 'वाढदिवस',
    festival: 'सण',
    newItems: 'नवीन वस्तू',
    custom: 'स्वतःचा',
  },
  text: {
    birthday: {
      personal: 'वाढदिवसाच्या हार्दिक शुभेच्छा {name}! 🎂 {date} पर्यंत {shop} मध्ये 10% सवलत मिळवा.\n{link}',
    },
    festival: {
      personal: 'नमस्कार {name}, {shop} तर्फे सणाच्या हार्दिक शुभेच्छा! 🎉 {date} पर्यंत आमच्या खास ऑफरचा लाभ घ्या.\n{link}',
      general: '{shop} तर्फे सणाच्या हार्दिक शुभेच्छा! 🎉 {date} पर्यंत आमच्या खास ऑफरचा लाभ घ्या.\n{link}',
    },
    newItems: {
      personal: 'नमस्कार {name}, {shop} मध्ये नवीन वस्तू आल्या आहेत! ✨ {date} च्या आधी या आणि नक्की पाहा.\n{link}',
      general: '{shop} मध्ये नवीन वस्तू आल्या आहेत! ✨ {date} च्या आधी या आणि नक्की पाहा.\n{link}',
    },
  },
  personalLabel: 'एका ग्राहकासाठी मेसेज (नावासह)',
  generalLabel: 'शेअर करायचा मेसेज (नावाशिवाय)',
  placeholdersHint: 'तुम्ही {name}, {shop}, {date} आणि {link} वापरू शकता.',
  validTill: 'ऑफर कधीपर्यंत',
  addStoreLink: 'माझी स्टोअर लिंक जोडा',
  preview: 'पूर्वावलोकन',
  emptyText: 'कृपया आधी मेसेज टाइप करा.',
  tooLong: 'मेसेज खूप मोठा आहे ({max} पैकी {count} अक्षरे). कृपया तो लहान करा.',
  generalHasName: 'शेअर करायचा मेसेज अनेकांना जातो, म्हणून त्यात {name} वापरता येत नाही. कृपया {name} काढा.',

  // To many at once
  share: 'WhatsApp वर शेअर करा',
  shareHint: 'चॅट, ब्रॉडकास्ट यादी, ग्रुप किंवा तुमचे स्टेटस तुम्ही WhatsApp मध्ये निवडता. पाठवा बटणही तुम्हीच दाबता.',
  birthdayNoShare: 'वाढदिवसाची ऑफर एका वेळी एकाच ग्राहकाला जाते – खालील "आजचे वाढदिवस" वापरा.',

  // To one customer
  sendToOne: 'एका ग्राहकाला पाठवा',
  selectedCustomer: 'निवडलेला ग्राहक',
  clearSelected: 'सर्व दाखवा',
  search: 'शोधा…',
  filterAll: 'फोन असलेले सर्व',
  filterBirthdays: 'आजचे वाढदिवस 🎂',
  counts: '{withPhone} फोन असलेले · {skipped} वगळले (फोन नाही)',
  countsOptedOut: '{count} जणांनी WhatsApp बंद केले',
  loadMore: 'आणखी दाखवा',
  send: 'पाठवा ▸',
  skipped: 'वगळले',
  optedOut: 'WhatsApp बंद केले',
  noPhone: '(फोन नाही)',
  openedAt: 'उघडले {time}',
  openedNote: '"उघडले" म्हणजे फक्त WhatsApp उघडले, मेसेज पाठवला असे नाही.',
  openWhatsApp: 'WhatsApp उघडा',
  popupBlocked: 'तुमच्या ब्राउझरने नवीन टॅब ब्लॉक केला. WhatsApp उघडण्यासाठी लिंकवर टॅप करा:',

  // Nobody in the list
  emptyNoPhone: 'अद्याप फोन नंबर असलेले ग्राहक नाहीत.',
  addCustomer: 'ग्राहक जोडा',
  emptyBirthdays: 'आज कोणाचाही वाढदिवस नाही.',
  emptySearch: 'तुमच्या शोधाला जुळणारे ग्राहक नाहीत.',
  offline: 'इंटरनेट नाही. ग्राहकांच्या यादीसाठी इंटरनेट हवे; "WhatsApp वर शेअर करा" तरीही चालते.',
  error: 'ग्राहक लोड करता आले नाहीत. कृपया पुन्हा प्रयत्न करा.',
  retry: 'पुन्हा प्रयत्न करा',
};
