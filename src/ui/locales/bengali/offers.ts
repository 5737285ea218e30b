export const offers = {
  title: 'WhatsApp অফার',
  sendOfferButton: 'WhatsApp-এ অফার পাঠান',

  // Message
  templateLabel: 'টেমপ্লেট',
  template: {
    birthday: 'জন্মদিন',
    festival: 'উৎসব',
    newItems: 'নতুন জিনিস',
    custom: 'নিজের মতো',
  },
  text: {
    birthday: {
      personal: 'শুভ জন্মদিন {name}! 🎂 {date} পর্যন্ত {shop}-এ 10% ছাড় নিন।\n{link}',
    },
    festival: {
      personal: 'নমস্কার {name}, {shop}-এর পক্ষ থেকে উৎসবের শুভেচ্ছা! 🎉 {date} পর্যন্ত আমাদের বিশেষ অফার নিন।\n{link}',
      general: '{shop}-এর পক্ষ থেকে উৎসবের শুভেচ্ছা! 🎉 {date} পর্যন্ত আমাদের বিশেষ অফার নিন।\n{link}',
    },
    newItems: {
      personal: 'নমস্কার {name}, {shop}-এ নতুন জিনিস এসেছে! ✨ {date}-এর আগে এসে দেখে যান।\n{link}',
      general: '{shop}-এ নতুন জিনিস এসেছে! ✨ {date}-এর আগে এসে দেখে যান।\n{link}',
    },
  },
  personalLabel: 'একজন গ্রাহকের মেসেজ (নাম সহ)',
  generalLabel: 'শেয়ার করার মেসেজ (নাম ছাড়া)',
  placeholdersHint: 'আপনি {name}, {shop}, {date} ও {link} ব্যবহার করতে পারেন।',
  validTill: 'অফার যত দিন চলবে',
  addStoreLink: 'আমার দোকানের লিংক যোগ করুন',
  preview: 'প্রিভিউ',
  emptyText: 'আগে একটি মেসেজ লিখুন।',
  tooLong: 'মেসেজটি খুব লম্বা ({max} অক্ষরের জায়গায় {count})। ছোট করুন।',
  generalHasName: 'শেয়ার করার মেসেজ অনেকের কাছে যায়, তাই এতে {name} চলবে না। {name} সরিয়ে দিন।',

  // To many at once
  share: 'WhatsApp-এ শেয়ার করুন',
  shareHint: 'কোন চ্যাট, ব্রডকাস্ট তালিকা, গ্রুপ বা আপনার Status-এ যাবে, তা WhatsApp-এ আপনিই বাছবেন। পাঠানোর বোতামও আপনিই চাপবেন।',
  birthdayNoShare: 'জন্মদিনের অফার একবারে একজন গ্রাহককে যায় – নিচের "আজ জন্মদিন" ব্যবহার করুন।',

  // To one customer
  sendToOne: 'একজন গ্রাহককে পাঠান',
  selectedCustomer: 'বাছাই করা গ্রাহক',
  clearSelected: 'সবাইকে দেখান',
  search: 'খুঁজুন…',
  filterAll: 'ফোন আছে এমন সবাই',
  filterBirthdays: 'আজ জন্মদিন 🎂',
  counts: '{withPhone} জনের ফোন আছে · {skipped} জন বাদ (ফোন নেই)',
  countsOptedOut: '{count} জন WhatsApp বন্ধ করেছেন',
  loadMore: 'আরও দেখান',
  send: 'পাঠান ▸',
  skipped: 'বাদ',
  optedOut: 'WhatsApp বন্ধ করেছেন',
  noPhone: '(ফোন নেই)',
  openedAt: 'খোলা হয়েছে {time}',
  openedNote: '"খোলা হয়েছে" মানে শুধু WhatsApp খোলা হয়েছে, মেসেজ পাঠানো হয়েছে তা নয়।',
  openWhatsApp: 'WhatsApp খুলুন',
  popupBlocked: 'আপনার ব্রাউজার নতুন ট্যাব আটকে দিয়েছে। WhatsApp খুলতে লিংকে ট্যাপ করুন:',

  // Nobody in the list
  emptyNoPhone: 'ফোন নম্বর আছে এমন কোনো গ্রাহক এখনও নেই।',
  addCustomer: 'গ্রাহক যোগ করুন',
  emptyBirthdays: 'আজ কারও জন্মদিন নেই।',
  emptySearch: 'আপনার খোঁজে কোনো গ্রাহক মেলেনি।',
  offline: 'ইন্টারনেট নেই। গ্রাহক তালিকার জন্য ইন্টারনেট দরকার; "WhatsApp-এ শেয়ার করুন" এখনও কাজ করবে।',
  error: 'গ্রাহক লোড করা যায়নি। আবার চেষ্টা করুন।',
  retry: 'আবার চেষ্টা করুন',
};
