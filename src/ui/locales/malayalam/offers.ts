export const offers = {
  title: 'WhatsApp ഓഫറുകൾ',
  sendOfferButton: 'WhatsApp-ൽ ഓഫർ അയയ്ക്കുക',

  // Message
  templateLabel: 'മാതൃക',
  template: {
    birthday: 'ജന്മദിനം',
    festival: 'ഉത്സവം',
    newItems: 'പുതിയ ഇനങ്ങൾ',
    custom: 'സ്വന്തം',
  },
  text: {
    birthday: {
      personal: 'ജന്മദിനാശംസകൾ {name}! 🎂 {date} വരെ {shop}-ൽ 10% കിഴിവ് നേടൂ.\n{link}',
    },
    festival: {
      personal: 'നമസ്കാരം {name}, {shop}-ന്റെ ഉത്സവാശംസകൾ! 🎉 {date} വരെ ഞങ്ങളുടെ പ്രത്യേക ഓഫറുകൾ ആസ്വദിക്കൂ.\n{link}',
      general: '{shop}-ന്റെ ഉത്സവാശംസകൾ! 🎉 {date} വരെ ഞങ്ങളുടെ പ്രത്യേക ഓഫറുകൾ ആസ്വദിക്കൂ.\n{link}',
    },
    newItems: {
      personal: 'നമസ്കാരം {name}, {shop}-ൽ പുതിയ ഇനങ്ങൾ എത്തി! ✨ {date}-ന് മുമ്പ് വന്നു നോക്കൂ.\n{link}',
      general: '{shop}-ൽ പുതിയ ഇനങ്ങൾ എത്തി! ✨ {date}-ന് മുമ്പ് വന്നു നോക്കൂ.\n{link}',
    },
  },
  personalLabel: 'ഒരു ഉപഭോക്താവിനുള്ള സന്ദേശം (പേരോടെ)',
  generalLabel: 'പങ്കിടാനുള്ള സന്ദേശം (പേരില്ലാതെ)',
  placeholdersHint: '{name}, {shop}, {date}, {link} എന്നിവ ഉപയോഗിക്കാം.',
  validTill: 'ഓഫർ എന്നുവരെ',
  addStoreLink: 'എന്റെ സ്റ്റോർ ലിങ്ക് ചേർക്കുക',
  preview: 'പ്രിവ്യൂ',
  emptyText: 'ആദ്യം സന്ദേശം ടൈപ്പ് ചെയ്യുക.',
  tooLong: 'സന്ദേശം വളരെ നീണ്ടതാണ് ({max}-ൽ {count} അക്ഷരങ്ങൾ). ചുരുക്കുക.',
  generalHasName: 'പങ്കിടുന്ന സന്ദേശം പലർക്കും പോകും, അതിനാൽ {name} ഉപയോഗിക്കാനാവില്ല. {name} നീക്കുക.',

  // To many at once
  share: 'WhatsApp-ൽ പങ്കിടുക',
  shareHint: 'ചാറ്റുകളോ ബ്രോഡ്‌കാസ്റ്റ് ലിസ്റ്റോ ഗ്രൂപ്പോ നിങ്ങളുടെ സ്റ്റാറ്റസോ WhatsApp-ൽ തിരഞ്ഞെടുക്കാം. അയയ്ക്കുന്നത് നിങ്ങൾ തന്നെയാണ്.',
  birthdayNoShare: 'ജന്മദിന ഓഫറുകൾ ഓരോ ഉപഭോക്താവിനായി അയയ്ക്കണം – താഴെ "ഇന്നത്തെ ജന്മദിനങ്ങൾ" ഉപയോഗിക്കുക.',

  // To one customer
  sendToOne: 'ഒരു ഉപഭോക്താവിന് അയയ്ക്കുക',
  selectedCustomer: 'തിരഞ്ഞെടുത്ത ഉപഭോക്താവ്',
  clearSelected: 'എല്ലാവരെയും കാണിക്കുക',
  search: 'തിരയുക…',
  filterAll: 'ഫോൺ ഉള്ള എല്ലാവരും',
  filterBirthdays: 'ഇന്നത്തെ ജന്മദിനങ്ങൾ 🎂',
  counts: '{withPhone} പേർക്ക് ഫോണുണ്ട് · {skipped} പേരെ ഒഴിവാക്കി (ഫോണില്ല)',
  countsOptedOut: '{count} പേർ WhatsApp ഓഫ് ചെയ്തു',
  loadMore: 'കൂടുതൽ കാണിക്കുക',
  send: 'അയയ്ക്കുക ▸',
  skipped: 'ഒഴിവാക്കി',
  optedOut: 'WhatsApp ഓഫ് ചെയ്തു',
  noPhone: '(ഫോണില്ല)',
  openedAt: 'തുറന്നു {time}',
  openedNote: '"തുറന്നു" എന്നാൽ WhatsApp തുറന്നു എന്നുമാത്രം, സന്ദേശം അയച്ചു എന്നല്ല.',
  openWhatsApp: 'WhatsApp തുറക്കുക',
  popupBlocked: 'ബ്രൗസർ പുതിയ ടാബ് തടഞ്ഞു. WhatsApp തുറക്കാൻ ലിങ്കിൽ തൊടുക:',

  // Nobody in the list
  emptyNoPhone: 'ഫോൺ നമ്പറുള്ള ഉപഭോക്താക്കൾ ഇതുവരെയില്ല.',
  addCustomer: 'ഉപഭോക്താവിനെ ചേർക്കുക',
  emptyBirthdays: 'ഇന്ന് ജന്മദിനങ്ങളില്ല.',
  emptySearch: 'തിരയലിന് ചേരുന്ന ഉപഭോക്താക്കളില്ല.',
  offline: 'ഇന്റർനെറ്റില്ല. ഉപഭോക്താക്കളുടെ പട്ടികയ്ക്ക് ഇന്റർനെറ്റ് വേണം; "WhatsApp-ൽ പങ്കിടുക" ഇപ്പോഴും പ്രവർത്തിക്കും.',
  error: 'ഉപഭോക്താക്കളെ ലോഡ് ചെയ്യാനായില്ല. വീണ്ടും ശ്രമിക്കുക.',
  retry: 'വീണ്ടും ശ്രമിക്കുക',
};
