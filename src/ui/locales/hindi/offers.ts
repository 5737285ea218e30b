/**
 * Supplies the Hindi wording for WhatsApp offers, from choosing a template to sending it to one
 * customer or sharing it with many. A template key picks an entry in text, where personal greets
 * by {name} and general leaves the name out because many people read it. Two lookups have no
 * result: text has no custom entry, since the user writes that message, and birthday has no
 * general form, which birthdayNoShare explains to the user.
 */
export const offers = {
  title: 'WhatsApp ऑफ़र',
  sendOfferButton: 'WhatsApp पर ऑफ़र भेजें',

  // Message
  templateLabel: 'टेम्पलेट',
  template: {
    birthday: 'जन्मदिन',
    festival: 'त्योहार',
    newItems: 'नए आइटम',
    custom: 'अपना संदेश',
  },
  text: {
    birthday: {
      personal: 'जन्मदिन की बधाई {name}! 🎂 {date} तक {shop} में 10% छूट पाएँ।\n{link}',
    },
    festival: {
      personal: 'नमस्ते {name}, {shop} की ओर से त्योहार की शुभकामनाएँ! 🎉 {date} तक हमारे खास ऑफ़र का आनंद लें।\n{link}',
      general: '{shop} की ओर से त्योहार की शुभकामनाएँ! 🎉 {date} तक हमारे खास ऑफ़र का आनंद लें।\n{link}',
    },
    newItems: {
      personal: 'नमस्ते {name}, {shop} में नए आइटम आ गए हैं! ✨ {date} से पहले आकर ज़रूर देखें।\n{link}',
      general: '{shop} में नए आइटम आ गए हैं! ✨ {date} से पहले आकर ज़रूर देखें।\n{link}',
    },
  },
  personalLabel: 'एक ग्राहक के लिए संदेश (नाम के साथ)',
  generalLabel: 'शेयर करने का संदेश (बिना नाम)',
  placeholdersHint: 'आप {name}, {shop}, {date} और {link} इस्तेमाल कर सकते हैं।',
  validTill: 'ऑफ़र कब तक है',
  addStoreLink: 'मेरा स्टोर लिंक जोड़ें',
  preview: 'प्रीव्यू',
  emptyText: 'कृपया पहले संदेश लिखें।',
  tooLong: 'संदेश बहुत लंबा है ({max} में से {count} अक्षर)। कृपया इसे छोटा करें।',
  generalHasName: 'शेयर वाला संदेश कई लोगों को जाता है, इसलिए उसमें {name} नहीं हो सकता। कृपया {name} हटाएँ।',

  // To many at once
  share: 'WhatsApp पर शेयर करें',
  shareHint: 'चैट, ब्रॉडकास्ट सूची, ग्रुप या अपना स्टेटस आप WhatsApp में चुनते हैं। भेजने का बटन आप खुद दबाते हैं।',
  birthdayNoShare: 'जन्मदिन के ऑफ़र एक बार में एक ग्राहक को जाते हैं – नीचे "आज के जन्मदिन" इस्तेमाल करें।',

  // To one customer
  sendToOne: 'एक ग्राहक को भेजें',
  selectedCustomer: 'चुना हुआ ग्राहक',
  clearSelected: 'सभी दिखाएँ',
  search: 'खोजें…',
  filterAll: 'फ़ोन वाले सभी',
  filterBirthdays: 'आज के जन्मदिन 🎂',
  counts: '{withPhone} फ़ोन वाले · {skipped} छोड़े गए (फ़ोन नहीं)',
  countsOptedOut: '{count} ने WhatsApp बंद किया है',
  loadMore: 'और दिखाएँ',
  send: 'भेजें ▸',
  skipped: 'छोड़े गए',
  optedOut: 'WhatsApp बंद किया है',
  noPhone: '(फ़ोन नहीं)',
  openedAt: 'खोला गया {time}',
  openedNote: '"खोला गया" का मतलब है कि WhatsApp खुला, यह नहीं कि संदेश भेजा गया।',
  openWhatsApp: 'WhatsApp खोलें',
  popupBlocked: 'आपके ब्राउज़र ने नया टैब ब्लॉक कर दिया। WhatsApp खोलने के लिए लिंक पर टैप करें:',

  // Nobody in the list
  emptyNoPhone: 'अभी तक फ़ोन नंबर वाला कोई ग्राहक नहीं।',
  addCustomer: 'ग्राहक जोड़ें',
  emptyBirthdays: 'आज किसी का जन्मदिन नहीं है।',
  emptySearch: 'ऐसा कोई ग्राहक नहीं मिला।',
  offline: 'इंटरनेट नहीं है। ग्राहक सूची के लिए इंटरनेट चाहिए; "WhatsApp पर शेयर करें" फिर भी चलता है।',
  error: 'ग्राहक लोड नहीं हो सके। कृपया फिर से कोशिश करें।',
  retry: 'फिर से कोशिश करें',
};
