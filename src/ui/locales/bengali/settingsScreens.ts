export const settingsScreens = {
  // Saving
  saved: 'সেভ হয়েছে',
  saveFailed: 'সেভ করা যায়নি। আবার চেষ্টা করুন।',
  viewOnly: 'শুধু দেখা যাবে। বদলাতে হলে সেটিংস সম্পাদনার অনুমতি দরকার।',
  notReady: 'এই দোকানের সার্ভার এখনও আপডেট হয়নি, তাই পুরো ব্যবসার সেটিংস সেভ করা যাবে না। সাপোর্টে যোগাযোগ করুন।',
  saveTexts: 'লেখা সেভ করুন',
  textsUnsaved: 'আপনার কিছু লেখা সেভ হয়নি। "লেখা সেভ করুন" চাপুন।',
  switchesSaveAtOnce: 'সুইচ সঙ্গে সঙ্গে সেভ হয়। লেখার ঘরের জন্য "লেখা সেভ করুন" চাপতে হবে।',

  // Whose setting it is
  thisDeviceTitle: 'এই ডিভাইস',
  thisDeviceHelp: 'শুধু এই ব্রাউজারে সেভ হয়। প্রতিটি ডিভাইসের নিজের পছন্দ থাকে।',
  wholeBusinessTitle: 'পুরো ব্যবসা',
  wholeBusinessHelp: 'অনলাইনে সেভ হয়: সব ফোন, ট্যাবলেট ও ওয়েব POS-এ।',
  wholeBusinessLocked: 'যাঁরা সেটিংস সম্পাদনা করতে পারেন, শুধু তাঁরাই পুরো ব্যবসার অংশ বদলাতে পারেন।',

  // General settings
  cardMoneyDates: 'টাকা ও তারিখ',
  cardReceiptPrefix: 'রসিদ ID-র শুরুর অংশ',
  cardRoundOff: 'বিলের রাউন্ড অফ',
  cardNotification: 'বিজ্ঞপ্তি',
  cardFeatures: 'সুবিধা',
  cardStock: 'স্টক',
  savePrefix: 'শুরুর অংশ সেভ করুন',

  // Receipt settings
  cardTitle: 'বিলের শিরোনাম',
  cardLogo: 'লোগো',
  logoHelp: 'প্রতিটি বিলের উপরে ছাপা হয়। আপলোড করতে বা সরাতে ইন্টারনেট দরকার।',
  logoUpload: 'লোগো আপলোড করুন',
  logoRemove: 'লোগো সরান',
  logoNone: 'এখনও লোগো নেই',
  logoOffline: 'ইন্টারনেট নেই। লোগো বদলাতে ইন্টারনেট সংযোগ করুন।',
  logoUploaded: 'লোগো সেভ হয়েছে',
  logoRemoved: 'লোগো সরানো হয়েছে',
  cardBusiness: 'ব্যবসার বিবরণ',
  cardOrder: 'অর্ডার',
  cardCustomer: 'গ্রাহকের বিবরণ',
  cardItems: 'বিলে যা থাকবে',
  itemCode: 'আইটেম কোড',
  itemCodeHelp: 'প্রতিটি আইটেমের নিচে আইটেম কোড (SKU) ছাপুন।',
  balanceAmount: 'বকেয়া টাকা',
  balanceAmountHelp: 'গ্রাহকের কাছে এখনও যত টাকা বকেয়া, তা বিলের শেষে ছাপুন।',
  cardCashier: 'ক্যাশিয়ার',
  cardFooter: 'নিচের অংশ',
  termsTitle: 'শর্তাবলি',

  // Printers
  printerHint: 'কাগজের চওড়া, কপি, টেমপ্লেট ও প্রিন্টার ঠিক করা হয় "প্রিন্টার" সেটিংসে।',
  openPrinters: 'প্রিন্টার সেটিংস খুলুন',
  previewTitle: 'প্রিভিউ',
  saveSpacing: 'ফাঁক সেভ করুন',
  printerEndLines: 'শেষে অতিরিক্ত লাইন',
  printerEndLinesHelp:
    'এই ডিভাইস থেকে ছাপা প্রতিটি বিলের (বিল, আবার প্রিন্ট, টেস্ট প্রিন্ট) পরে খালি লাইন, যাতে কাগজ লেখার নিচে ছেঁড়ে। রসিদ সেটিংসের অতিরিক্ত লাইনের সঙ্গে যোগ হয়।',
  contentHint: 'বিলে কী ছাপা হবে (লোগো, ব্যবসা, গ্রাহক, নিচের অংশ, শর্ত) তা ঠিক করা হয় "রসিদ" সেটিংসে।',
  openReceipt: 'রসিদ সেটিংস খুলুন',

  // Sales screen and sale completed screen
  salesLayout: 'বিক্রির লেআউট',
  salesLayoutHelp: 'টাইলে আইটেমের টাইল দেখায়; তালিকায় কাউন্টারের টেবিল দেখায়। পুরো দোকানে একই।',
  sizeSmall: 'ছোট',
  sizeMedium: 'মাঝারি',
  sizeLarge: 'বড়',
  design1: 'ক্লাসিক',
  design2: 'মার্জিত',
  design3: 'গাঢ়',
  design4: 'উৎসব',
  design5: 'দুই ভাগ',
  changeDueToast: 'কোণে ছোট পপ-আপ',
  toastCorner: 'পপ-আপের জায়গা',
  toastCornerHelp: 'স্ক্রিনের যে কোণে ফেরত দেওয়ার পপ-আপ দেখাবে।',

  // Compulsory codes of an item
  barcodeRequired: 'বারকোড দিতে হবে।',
  skuRequired: 'SKU কোড দিতে হবে।',
  importColSku: 'SKU কোড',
  importNeedBarcode: '{name}: বারকোড দিতে হবে।',
  importNeedSku: '{name}: SKU কোড দিতে হবে।',
  importSkuTooLong: '"{name}"-এর SKU কোড 12 অক্ষরের বেশি।',
};
