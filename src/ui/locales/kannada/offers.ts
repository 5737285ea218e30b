export const offers = {
  title: 'WhatsApp ಆಫರ್‌ಗಳು',
  sendOfferButton: 'WhatsApp ನಲ್ಲಿ ಆಫರ್ ಕಳುಹಿಸಿ',

  // Message
  templateLabel: 'ಟೆಂಪ್ಲೇಟ್',
  template: {
    birthday: 'ಹುಟ್ಟುಹಬ್ಬ',
    festival: 'ಹಬ್ಬ',
    newItems: 'ಹೊಸ ಐಟಂಗಳು',
    custom: 'ನಿಮ್ಮದೇ ಮೆಸೇಜ್',
  },
  text: {
    birthday: {
      personal: 'ಹುಟ್ಟುಹಬ್ಬದ ಶುಭಾಶಯಗಳು {name}! 🎂 {date} ವರೆಗೆ {shop} ನಲ್ಲಿ 10% ರಿಯಾಯಿತಿ ಪಡೆಯಿರಿ.\n{link}',
    },
    festival: {
      personal: 'ನಮಸ್ಕಾರ {name}, {shop} ಕಡೆಯಿಂದ ಹಬ್ಬದ ಶುಭಾಶಯಗಳು! 🎉 {date} ವರೆಗೆ ನಮ್ಮ ವಿಶೇಷ ಆಫರ್‌ಗಳನ್ನು ಪಡೆಯಿರಿ.\n{link}',
      general: '{shop} ಕಡೆಯಿಂದ ಹಬ್ಬದ ಶುಭಾಶಯಗಳು! 🎉 {date} ವರೆಗೆ ನಮ್ಮ ವಿಶೇಷ ಆಫರ್‌ಗಳನ್ನು ಪಡೆಯಿರಿ.\n{link}',
    },
    newItems: {
      personal: 'ನಮಸ್ಕಾರ {name}, {shop} ಗೆ ಹೊಸ ಐಟಂಗಳು ಬಂದಿವೆ! ✨ {date} ರೊಳಗೆ ಬಂದು ನೋಡಿ.\n{link}',
      general: '{shop} ಗೆ ಹೊಸ ಐಟಂಗಳು ಬಂದಿವೆ! ✨ {date} ರೊಳಗೆ ಬಂದು ನೋಡಿ.\n{link}',
    },
  },
  personalLabel: 'ಒಬ್ಬ ಗ್ರಾಹಕರಿಗೆ ಮೆಸೇಜ್ (ಹೆಸರಿನ ಜೊತೆ)',
  generalLabel: 'ಶೇರ್ ಮಾಡುವ ಮೆಸೇಜ್ (ಹೆಸರಿಲ್ಲದೆ)',
  placeholdersHint: '{name}, {shop}, {date} ಮತ್ತು {link} ಬಳಸಬಹುದು.',
  validTill: 'ಆಫರ್ ಕೊನೆಯ ದಿನ',
  addStoreLink: 'ನನ್ನ ಅಂಗಡಿ ಲಿಂಕ್ ಸೇರಿಸಿ',
  preview: 'ಪ್ರಿವ್ಯೂ',
  emptyText: 'ದಯವಿಟ್ಟು ಮೊದಲು ಮೆಸೇಜ್ ಬರೆಯಿರಿ.',
  tooLong: 'ಮೆಸೇಜ್ ತುಂಬಾ ಉದ್ದವಾಗಿದೆ ({max} ರಲ್ಲಿ {count} ಅಕ್ಷರಗಳು). ದಯವಿಟ್ಟು ಚಿಕ್ಕದಾಗಿಸಿ.',
  generalHasName: 'ಶೇರ್ ಮೆಸೇಜ್ ಹಲವರಿಗೆ ಹೋಗುತ್ತದೆ, ಆದ್ದರಿಂದ {name} ಬಳಸಲು ಆಗುವುದಿಲ್ಲ. ದಯವಿಟ್ಟು {name} ತೆಗೆಯಿರಿ.',

  // To many at once
  share: 'WhatsApp ನಲ್ಲಿ ಶೇರ್ ಮಾಡಿ',
  shareHint: 'WhatsApp ಒಳಗೆ ಚಾಟ್, ಬ್ರಾಡ್‌ಕಾಸ್ಟ್ ಪಟ್ಟಿ, ಗ್ರೂಪ್ ಅಥವಾ ನಿಮ್ಮ ಸ್ಟೇಟಸ್ ನೀವೇ ಆರಿಸುತ್ತೀರಿ. ಕಳುಹಿಸುವ ಬಟನ್ ನೀವೇ ಒತ್ತಬೇಕು.',
  birthdayNoShare: 'ಹುಟ್ಟುಹಬ್ಬದ ಆಫರ್ ಒಂದು ಸಲಕ್ಕೆ ಒಬ್ಬರಿಗೆ ಮಾತ್ರ ಹೋಗುತ್ತದೆ – ಕೆಳಗಿನ "ಇಂದು ಹುಟ್ಟುಹಬ್ಬ" ಬಳಸಿ.',

  // To one customer
  sendToOne: 'ಒಬ್ಬ ಗ್ರಾಹಕರಿಗೆ ಕಳುಹಿಸಿ',
  selectedCustomer: 'ಆಯ್ಕೆ ಮಾಡಿದ ಗ್ರಾಹಕ',
  clearSelected: 'ಎಲ್ಲಾ ತೋರಿಸಿ',
  search: 'ಹುಡುಕಿ…',
  filterAll: 'ಫೋನ್ ಇರುವ ಎಲ್ಲರೂ',
  filterBirthdays: 'ಇಂದು ಹುಟ್ಟುಹಬ್ಬ 🎂',
  counts: 'ಫೋನ್ ಇರುವವರು {withPhone} · ಬಿಡಲಾಗಿದೆ {skipped} (ಫೋನ್ ಇಲ್ಲ)',
  countsOptedOut: '{count} ಜನ WhatsApp ಆಫ್ ಮಾಡಿದ್ದಾರೆ',
  loadMore: 'ಇನ್ನಷ್ಟು ತೋರಿಸಿ',
  send: 'ಕಳುಹಿಸಿ ▸',
  skipped: 'ಬಿಡಲಾಗಿದೆ',
  optedOut: 'WhatsApp ಆಫ್ ಮಾಡಿದ್ದಾರೆ',
  noPhone: '(ಫೋನ್ ಇಲ್ಲ)',
  openedAt: 'ತೆರೆದದ್ದು {time}',
  openedNote: '"ತೆರೆದದ್ದು" ಎಂದರೆ WhatsApp ತೆರೆದಿದೆ ಎಂದು ಮಾತ್ರ, ಮೆಸೇಜ್ ಹೋಗಿದೆ ಎಂದಲ್ಲ.',
  openWhatsApp: 'WhatsApp ತೆರೆಯಿರಿ',
  popupBlocked: 'ನಿಮ್ಮ ಬ್ರೌಸರ್ ಹೊಸ ಟ್ಯಾಬ್ ಬ್ಲಾಕ್ ಮಾಡಿದೆ. WhatsApp ತೆರೆಯಲು ಲಿಂಕ್ ಒತ್ತಿ:',

  // Nobody in the list
  emptyNoPhone: 'ಫೋನ್ ನಂಬರ್ ಇರುವ ಗ್ರಾಹಕರು ಇನ್ನೂ ಇಲ್ಲ.',
  addCustomer: 'ಗ್ರಾಹಕರನ್ನು ಸೇರಿಸಿ',
  emptyBirthdays: 'ಇಂದು ಹುಟ್ಟುಹಬ್ಬಗಳಿಲ್ಲ.',
  emptySearch: 'ನಿಮ್ಮ ಹುಡುಕಾಟಕ್ಕೆ ಹೊಂದುವ ಗ್ರಾಹಕರಿಲ್ಲ.',
  offline: 'ಇಂಟರ್ನೆಟ್ ಇಲ್ಲ. ಗ್ರಾಹಕರ ಪಟ್ಟಿಗೆ ಇಂಟರ್ನೆಟ್ ಬೇಕು; "WhatsApp ನಲ್ಲಿ ಶೇರ್ ಮಾಡಿ" ಕೆಲಸ ಮಾಡುತ್ತದೆ.',
  error: 'ಗ್ರಾಹಕರ ಪಟ್ಟಿ ಲೋಡ್ ಆಗಲಿಲ್ಲ. ದಯವಿಟ್ಟು ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
  retry: 'ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ',
};
