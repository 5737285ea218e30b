export const support = {
  title: 'সাহায্য ও সাপোর্ট',
  subtitle: 'বিলিং, প্রিন্টার বা আপনার প্ল্যান নিয়ে প্রশ্ন আছে? আমরা সাহায্য করতে আছি।',
  userGuide: 'ব্যবহারের নিয়ম',
  userGuideText: 'প্রতিটি স্ক্রিনের জন্য ধাপে ধাপে সাহায্য।',
  whatsappButton: 'WhatsApp সাপোর্ট',
  whatsappHint: 'আপনার দোকানের তথ্য সহ WhatsApp খুলবে। WhatsApp-এ Send চাপুন।',

  // Call back
  callBackTitle: 'আমাদের কল চান',
  callBackText: 'আপনার নম্বর দিন, আমরা আপনাকে কল করব।',
  callBackButton: 'কল চাই',
  callBackAskOwner: 'শুধু মালিকই কল চাইতে পারেন।',
  requestSent: 'অনুরোধ পাঠানো হয়েছে। আমরা আপনাকে {bestTime} কল করব।',
  alreadyOpen: 'আপনার অনুরোধ আমরা আগেই পেয়েছি। শীঘ্রই আপনাকে কল করব।',
  called: '{date} তারিখে কল করা হয়েছে।',
  closed: 'আপনার শেষ অনুরোধ {date} তারিখে বন্ধ হয়েছে।',
  notSetUp: 'কল চাওয়ার সুবিধা এখনও চালু হয়নি। WhatsApp সাপোর্ট ব্যবহার করুন।',
  sendFailed: 'পাঠানো যায়নি। ইন্টারনেট দেখে আবার চেষ্টা করুন।',
  loadFailed: 'আপনার কলের অনুরোধ লোড করা যায়নি।',
  retry: 'আবার চেষ্টা করুন',

  // Inside "We'll call you …"
  time: {
    morning: 'সকালে',
    afternoon: 'দুপুরে',
    evening: 'বিকেলে',
    anytime: 'যেকোনো সময়',
  },

  // Form
  form: {
    name: 'আপনার নাম',
    phone: 'ফোন নম্বর',
    bestTime: 'কখন কল করলে সুবিধা',
    topic: 'বিষয়',
    note: 'নোট (ঐচ্ছিক)',
    send: 'অনুরোধ পাঠান',
    sending: 'পাঠানো হচ্ছে…',
    cancel: 'বাতিল করুন',
    nameError: 'আপনার নাম লিখুন (2 থেকে 60 অক্ষর)।',
    phoneError: '6 থেকে 15 সংখ্যার ফোন নম্বর লিখুন।',
    noteError: 'নোট সর্বাধিক 300 অক্ষরের হতে পারে।',
  },
  timeChoice: {
    morning: 'সকাল (9টা – 12টা)',
    afternoon: 'দুপুর (12টা – 4টা)',
    evening: 'বিকেল (4টা – 8টা)',
    anytime: 'যেকোনো সময়',
  },
  topic: {
    billing: 'বিলিং',
    printer: 'প্রিন্টার',
    items: 'আইটেম',
    reports: 'রিপোর্ট',
    onlineOrders: 'অনলাইন অর্ডার',
    plan: 'প্ল্যান ও পেমেন্ট',
    other: 'অন্য কিছু',
  },
};
