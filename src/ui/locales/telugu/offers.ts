export const offers = {
  title: 'WhatsApp ఆఫర్‌లు',
  sendOfferButton: 'WhatsAppలో ఆఫర్ పంపండి',

  // Message
  templateLabel: 'టెంప్లేట్',
  template: {
    birthday: 'పుట్టినరోజు',
    festival: 'పండుగ',
    newItems: 'కొత్త ఐటమ్‌లు',
    custom: 'సొంత సందేశం',
  },
  text: {
    birthday: {
      personal: 'పుట్టినరోజు శుభాకాంక్షలు {name} గారూ! 🎂 {date} వరకు {shop}లో 10% తగ్గింపు పొందండి.\n{link}',
    },
    festival: {
      personal: 'నమస్కారం {name} గారూ, {shop} నుండి పండుగ శుభాకాంక్షలు! 🎉 {date} వరకు మా ప్రత్యేక ఆఫర్‌లు అందుకోండి.\n{link}',
      general: '{shop} నుండి పండుగ శుభాకాంక్షలు! 🎉 {date} వరకు మా ప్రత్యేక ఆఫర్‌లు అందుకోండి.\n{link}',
    },
    newItems: {
      personal: 'నమస్కారం {name} గారూ, {shop}లో కొత్త ఐటమ్‌లు వచ్చాయి! ✨ {date} లోపు వచ్చి చూడండి.\n{link}',
      general: '{shop}లో కొత్త ఐటమ్‌లు వచ్చాయి! ✨ {date} లోపు వచ్చి చూడండి.\n{link}',
    },
  },
  personalLabel: 'ఒక కస్టమర్‌కు సందేశం (పేరుతో)',
  generalLabel: 'షేర్ చేయడానికి సందేశం (పేరు లేకుండా)',
  placeholdersHint: 'మీరు {name}, {shop}, {date}, {link} వాడవచ్చు.',
  validTill: 'ఆఫర్ చివరి తేదీ',
  addStoreLink: 'నా స్టోర్ లింక్ చేర్చండి',
  preview: 'ప్రివ్యూ',
  emptyText: 'దయచేసి ముందు సందేశం టైప్ చేయండి.',
  tooLong: 'సందేశం చాలా పొడవుగా ఉంది ({max} అక్షరాల్లో {count}). దయచేసి తగ్గించండి.',
  generalHasName: 'షేర్ సందేశం చాలామందికి వెళ్తుంది, అందుకే అందులో {name} ఉండకూడదు. దయచేసి {name} తీసివేయండి.',

  // To many at once
  share: 'WhatsAppలో షేర్ చేయండి',
  shareHint: 'చాట్‌లు, బ్రాడ్‌కాస్ట్ జాబితా, గ్రూప్ లేదా మీ స్టేటస్ మీరే WhatsAppలో ఎంచుకుంటారు. పంపే బటన్ కూడా మీరే నొక్కాలి.',
  birthdayNoShare: 'పుట్టినరోజు ఆఫర్‌లు ఒకసారికి ఒక్కరికే వెళ్తాయి – కింద "ఈరోజు పుట్టినరోజులు" వాడండి.',

  // To one customer
  sendToOne: 'ఒక కస్టమర్‌కు పంపండి',
  selectedCustomer: 'ఎంచుకున్న కస్టమర్',
  clearSelected: 'అందరినీ చూపించు',
  search: 'వెతకండి…',
  filterAll: 'ఫోన్ ఉన్నవారందరూ',
  filterBirthdays: 'ఈరోజు పుట్టినరోజులు 🎂',
  counts: '{withPhone} మందికి ఫోన్ ఉంది · {skipped} మందిని వదిలేశాం (ఫోన్ లేదు)',
  countsOptedOut: '{count} మంది WhatsApp ఆఫ్ చేశారు',
  loadMore: 'మరిన్ని చూపించు',
  send: 'పంపు ▸',
  skipped: 'వదిలేశాం',
  optedOut: 'WhatsApp ఆఫ్ చేశారు',
  noPhone: '(ఫోన్ లేదు)',
  openedAt: '{time}కి తెరిచారు',
  openedNote: '"తెరిచారు" అంటే WhatsApp తెరిచారని మాత్రమే, సందేశం పంపారని కాదు.',
  openWhatsApp: 'WhatsApp తెరవండి',
  popupBlocked: 'మీ బ్రౌజర్ కొత్త ట్యాబ్‌ను ఆపింది. WhatsApp తెరవడానికి లింక్ నొక్కండి:',

  // Nobody in the list
  emptyNoPhone: 'ఫోన్ నంబర్ ఉన్న కస్టమర్‌లు ఇంకా లేరు.',
  addCustomer: 'కస్టమర్‌ను జోడించండి',
  emptyBirthdays: 'ఈరోజు పుట్టినరోజులు లేవు.',
  emptySearch: 'మీ వెతుకులాటకు సరిపోయే కస్టమర్‌లు లేరు.',
  offline: 'ఇంటర్నెట్ లేదు. కస్టమర్ జాబితాకు ఇంటర్నెట్ కావాలి; "WhatsAppలో షేర్ చేయండి" ఇప్పుడూ పనిచేస్తుంది.',
  error: 'కస్టమర్‌లు లోడ్ కాలేదు. దయచేసి మళ్లీ ప్రయత్నించండి.',
  retry: 'మళ్లీ ప్రయత్నించండి',
};
