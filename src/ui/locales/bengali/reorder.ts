export const reorder = {
  title: 'মাল কেনার স্মার্ট তালিকা',
  subtitle: 'শেষ হওয়ার আগেই কী কিনবেন, আপনার শেষ {days} দিনের বিক্রি থেকে।',

  // List
  colItem: 'আইটেম',
  colStock: 'স্টকে আছে',
  colPerDay: 'বিক্রি / দিন',
  colLasts: 'চলবে',
  colBuy: 'কিনুন',
  colCost: 'আনুমানিক খরচ',
  total: 'মোট',
  lastsDays: '{n} দিন',
  lastsOneDay: '1 দিন',
  lastsNone: '—',
  notEnoughSalesTag: 'বিক্রি যথেষ্ট নয়',

  // Why an item is on it
  why: 'কেন?',
  whyLow:
    'দিনে প্রায় {perDay} বিক্রি হয়। {stock} আছে, প্রায় {days} দিন চলবে। {total} দিন চালাতে {buy} কিনুন (আসতে {lead} + চলতে {cover} + অতিরিক্ত {safety})।',
  whyLowNoDays: 'দিনে প্রায় {perDay} বিক্রি হয়। {total} দিন চালাতে {buy} কিনুন (আসতে {lead} + চলতে {cover} + অতিরিক্ত {safety})।',
  whyNoSales:
    'শেষ {window} দিনে বিক্রি হয়নি, কিন্তু স্টক {stock} আপনার সতর্কতার সীমা {alert}-এর সমান বা কম। সীমার 2 × পরিমাণে ফিরতে {buy} কিনুন।',
  whyNotEnough: 'শেষ {window} দিনে মাত্র {count} বার বিক্রি হয়েছে, তাই এটি মোটামুটি আন্দাজ। স্টক {stock} কম। {buy} কিনুন।',

  // Around the list
  refresh: 'রিফ্রেশ করুন',
  updated: 'আপডেট {time}',
  print: 'প্রিন্ট করুন',
  share: 'WhatsApp-এ শেয়ার করুন',
  shareTitle: 'মাল কেনার তালিকা',
  nothing: 'সব স্টকে আছে। আজ কিছু কেনার নেই।',
  littleHistory: 'এখনও যথেষ্ট বিক্রি নেই। 2–4 সপ্তাহ বিল করলে তালিকা আরও ভালো হবে।',
  limits: 'স্টক না থাকার দিন, মরসুম, প্যাকের মাপ বা মেয়াদ এতে ধরা হয় না।',
  stockOff: 'মাল কেনার তালিকা পেতে স্টকের হিসাব চালু করুন।',
  openSettings: 'সেটিংস খুলুন',
  offline: 'ইন্টারনেট নেই। মাল কেনার তালিকার জন্য ইন্টারনেট দরকার; সংযোগ করে আবার চেষ্টা করুন।',
  error: 'মাল কেনার তালিকা লোড করা যায়নি। আবার চেষ্টা করুন।',
  retry: 'আবার চেষ্টা করুন',

  // Reorder settings
  settings: 'সেটিংস',
  settingsTitle: 'মাল কেনার সেটিংস',
  windowDays: 'কত দিনের বিক্রি দেখা হবে',
  windowOption: 'শেষ {n} দিন',
  leadDays: 'মাল আসতে কত দিন',
  coverDays: 'কত দিনের জন্য কিনবেন',
  safetyDays: 'অতিরিক্ত দিন (সাবধানতা)',
  save: 'সেভ করুন',
  cancel: 'বাতিল করুন',
  saved: 'মাল কেনার সেটিংস সেভ হয়েছে।',
  badWindow: 'বিক্রির হিসাব 14, 28 বা 56 দিনের হতে হবে।',
  badLead: 'মাল আসার দিন 0 থেকে 30 হতে হবে।',
  badCover: 'কত দিন চলবে তা 1 থেকে 60 হতে হবে।',
  badSafety: 'অতিরিক্ত দিন 0 থেকে 14 হতে হবে।',
};
