export const offers = {
  title: 'Mga alok sa WhatsApp',
  sendOfferButton: 'Magpadala ng alok sa WhatsApp',

  // Message
  templateLabel: 'Template',
  template: {
    birthday: 'Birthday',
    festival: 'Pista',
    newItems: 'Mga bagong item',
    custom: 'Sariling gawa',
  },
  text: {
    birthday: {
      personal: 'Happy birthday {name}! 🎂 May 10% off ka sa {shop} hanggang {date}.\n{link}',
    },
    festival: {
      personal: 'Hi {name}, maligayang pista mula sa {shop}! 🎉 Sulitin ang aming mga espesyal na alok hanggang {date}.\n{link}',
      general: 'Maligayang pista mula sa {shop}! 🎉 Sulitin ang aming mga espesyal na alok hanggang {date}.\n{link}',
    },
    newItems: {
      personal: 'Hi {name}, may mga bagong item sa {shop}! ✨ Halika at subukan bago mag-{date}.\n{link}',
      general: 'May mga bagong item sa {shop}! ✨ Halika at subukan bago mag-{date}.\n{link}',
    },
  },
  personalLabel: 'Mensahe para sa isang customer (may pangalan)',
  generalLabel: 'Mensahe para sa Share (walang pangalan)',
  placeholdersHint: 'Puwede mong gamitin ang {name}, {shop}, {date} at {link}.',
  validTill: 'Hanggang kailan ang alok',
  addStoreLink: 'Idagdag ang link ng tindahan ko',
  preview: 'Preview',
  emptyText: 'Mag-type muna ng mensahe.',
  tooLong: 'Masyadong mahaba ang mensahe ({count} sa {max} character). Paikliin ito.',
  generalHasName: 'Maraming tao ang makakatanggap ng mensahe sa Share, kaya hindi puwede ang {name}. Alisin ang {name}.',

  // To many at once
  share: 'I-share sa WhatsApp',
  shareHint:
    'Sa loob ng WhatsApp, ikaw ang pipili ng mga chat, broadcast list, group o Status mo. Ikaw mismo ang pipindot ng send.',
  birthdayNoShare: 'Paisa-isang customer lang ang padalhan ng alok sa birthday – gamitin ang "Birthday ngayong araw" sa ibaba.',

  // To one customer
  sendToOne: 'Ipadala sa isang customer',
  selectedCustomer: 'Napiling customer',
  clearSelected: 'Ipakita lahat',
  search: 'Maghanap…',
  filterAll: 'Lahat ng may phone',
  filterBirthdays: 'Birthday ngayong araw 🎂',
  counts: '{withPhone} may phone · {skipped} nilaktawan (walang phone)',
  countsOptedOut: '{count} ang nag-off ng WhatsApp',
  loadMore: 'Ipakita pa',
  send: 'Ipadala ▸',
  skipped: 'nilaktawan',
  optedOut: 'nag-off ng WhatsApp',
  noPhone: '(walang phone)',
  openedAt: 'binuksan {time}',
  openedNote: 'Ang "binuksan" ay nangangahulugang nabuksan lang ang WhatsApp. Hindi ito patunay na naipadala ang mensahe.',
  openWhatsApp: 'Buksan ang WhatsApp',
  popupBlocked: 'Na-block ng browser mo ang bagong tab. Pindutin ang link para buksan ang WhatsApp:',

  // Nobody in the list
  emptyNoPhone: 'Wala pang customer na may numero ng phone.',
  addCustomer: 'Magdagdag ng customer',
  emptyBirthdays: 'Walang may birthday ngayong araw.',
  emptySearch: 'Walang customer na tugma sa hinahanap mo.',
  offline: 'Walang internet. Kailangan ng internet ng listahan ng customer; gumagana pa rin ang "I-share sa WhatsApp".',
  error: 'Hindi ma-load ang mga customer. Subukan muli.',
  retry: 'Subukan muli',
};
