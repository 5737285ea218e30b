export const offers = {
  title: 'WhatsApp ઑફર',
  sendOfferButton: 'WhatsApp પર ઑફર મોકલો',

  // Message
  templateLabel: 'ટેમ્પલેટ',
  template: {
    birthday: 'જન્મદિવસ',
    festival: 'તહેવાર',
    newItems: 'નવી વસ્તુઓ',
    custom: 'પોતાનું લખાણ',
  },
  text: {
    birthday: {
      personal: 'જન્મદિવસની શુભકામનાઓ {name}! 🎂 {date} સુધી {shop} માં 10% ડિસ્કાઉન્ટ મેળવો.\n{link}',
    },
    festival: {
      personal: 'નમસ્તે {name}, {shop} તરફથી તહેવારની શુભકામનાઓ! 🎉 {date} સુધી અમારી ખાસ ઑફરનો લાભ લો.\n{link}',
      general: '{shop} તરફથી તહેવારની શુભકામનાઓ! 🎉 {date} સુધી અમારી ખાસ ઑફરનો લાભ લો.\n{link}',
    },
    newItems: {
      personal: 'નમસ્તે {name}, {shop} માં નવી વસ્તુઓ આવી છે! ✨ {date} પહેલાં આવીને જુઓ.\n{link}',
      general: '{shop} માં નવી વસ્તુઓ આવી છે! ✨ {date} પહેલાં આવીને જુઓ.\n{link}',
    },
  },
  personalLabel: 'એક ગ્રાહક માટેનો મેસેજ (નામ સાથે)',
  generalLabel: 'શેર કરવાનો મેસેજ (નામ વગર)',
  placeholdersHint: 'તમે {name}, {shop}, {date} અને {link} વાપરી શકો છો.',
  validTill: 'ઑફર ક્યાં સુધી',
  addStoreLink: 'મારી દુકાનની લિંક ઉમેરો',
  preview: 'પ્રિવ્યૂ',
  emptyText: 'પહેલાં મેસેજ લખો.',
  tooLong: 'મેસેજ ખૂબ લાંબો છે ({max} માંથી {count} અક્ષર). ટૂંકો કરો.',
  generalHasName: 'શેર કરવાનો મેસેજ ઘણા લોકોને જાય છે, તેથી તેમાં {name} ન ચાલે. {name} કાઢી નાખો.',

  // To many at once
  share: 'WhatsApp પર શેર કરો',
  shareHint: 'કઈ ચેટ, બ્રૉડકાસ્ટ યાદી, ગ્રુપ કે તમારા Status માં મોકલવું તે તમે WhatsApp માં પસંદ કરો છો. મોકલવાનું બટન તમે જ દબાવો છો.',
  birthdayNoShare: 'જન્મદિવસની ઑફર એક વખતમાં એક જ ગ્રાહકને જાય છે – નીચે "આજે જન્મદિવસ" વાપરો.',

  // To one customer
  sendToOne: 'એક ગ્રાહકને મોકલો',
  selectedCustomer: 'પસંદ કરેલા ગ્રાહક',
  clearSelected: 'બધા બતાવો',
  search: 'શોધો…',
  filterAll: 'ફોનવાળા બધા',
  filterBirthdays: 'આજે જન્મદિવસ 🎂',
  counts: '{withPhone} ફોનવાળા · {skipped} છોડી દીધા (ફોન નથી)',
  countsOptedOut: '{count} જણે WhatsApp બંધ કર્યું છે',
  loadMore: 'વધુ બતાવો',
  send: 'મોકલો ▸',
  skipped: 'છોડી દીધા',
  optedOut: 'WhatsApp બંધ કર્યું છે',
  noPhone: '(ફોન નથી)',
  openedAt: 'ખોલ્યું {time}',
  openedNote: '"ખોલ્યું" નો અર્થ ફક્ત WhatsApp ખૂલ્યું, મેસેજ મોકલાયો એવો નથી.',
  openWhatsApp: 'WhatsApp ખોલો',
  popupBlocked: 'તમારા બ્રાઉઝરે નવી ટૅબ રોકી દીધી. WhatsApp ખોલવા લિંક પર ટૅપ કરો:',

  // Nobody in the list
  emptyNoPhone: 'હજી ફોન નંબરવાળા કોઈ ગ્રાહક નથી.',
  addCustomer: 'ગ્રાહક ઉમેરો',
  emptyBirthdays: 'આજે કોઈનો જન્મદિવસ નથી.',
  emptySearch: 'તમારી શોધ સાથે કોઈ ગ્રાહક મેળ ખાતા નથી.',
  offline: 'ઇન્ટરનેટ નથી. ગ્રાહકોની યાદી માટે ઇન્ટરનેટ જોઈએ; "WhatsApp પર શેર કરો" હજી ચાલશે.',
  error: 'ગ્રાહકો લોડ થઈ શક્યા નહીં. ફરી પ્રયાસ કરો.',
  retry: 'ફરી પ્રયાસ કરો',
};
