export const dueReminder = {
  // Message
  title: 'পেমেন্টের রিমাইন্ডার',
  greeting: 'নমস্কার {name},',
  greetingNoName: 'নমস্কার,',
  billIntro: 'আপনার বিলের কিছু টাকা বকেয়া আছে, তাই মনে করিয়ে দিচ্ছি।',
  ledgerIntro: 'আপনার কাছে আমাদের কিছু টাকা বকেয়া আছে, তাই মনে করিয়ে দিচ্ছি।',
  billNo: 'বিল নম্বর: {value}',
  invoiceNo: 'ইনভয়েস নম্বর: {value}',
  date: 'তারিখ: {value}',
  total: 'মোট: {value}',
  paid: 'পরিশোধিত: {value}',
  due: 'বকেয়া: {value}',
  balance: 'মোট বকেয়া: {value}',
  asOf: 'যে তারিখের হিসাব: {value}',
  payBy: 'এই তারিখের মধ্যে টাকা দিন: {value}',
  howToPay: 'কীভাবে দেবেন: দোকানে এসে নগদে, UPI বা কার্ডে। কোনো প্রশ্ন থাকলে এই মেসেজের উত্তর দিন।',
  howToPayWithoutUpi: 'কীভাবে দেবেন: দোকানে এসে নগদে বা কার্ডে। কোনো প্রশ্ন থাকলে এই মেসেজের উত্তর দিন।',
  pdfBill: 'আপনার বিল PDF হিসাবে সঙ্গে দেওয়া আছে।',
  pdfStatement: 'আপনার হিসাব PDF হিসাবে সঙ্গে দেওয়া আছে।',
  thanks: 'ধন্যবাদ!',

  // Sheet
  sendReminder: 'বকেয়ার রিমাইন্ডার পাঠান',
  sheetTitle: 'পেমেন্টের রিমাইন্ডার',
  sheetTo: 'প্রাপক {name} · +{phone}',
  preparingPdf: 'PDF তৈরি হচ্ছে…',
  pdfReady: 'PDF তৈরি: {name}',
  pdfFailed: 'PDF তৈরি করা যায়নি। আপনি এটি ছাড়াই রিমাইন্ডার পাঠাতে পারেন।',
  openChat: 'WhatsApp চ্যাট খুলুন',
  chatHint:
    '"WhatsApp চ্যাট খুলুন" চাপলে PDF ডাউনলোড হয় এবং মেসেজ সহ এই গ্রাহকের চ্যাট খোলে। WhatsApp-এ 📎 (সংযুক্ত করুন) → ডকুমেন্ট ট্যাপ করে ডাউনলোড করা PDF বাছুন।',
  chatHintNoPdf: '"WhatsApp চ্যাট খুলুন" চাপলে মেসেজ সহ এই গ্রাহকের চ্যাট খোলে।',
  invalidMobile: 'এই মোবাইল নম্বরটি WhatsApp-এ ব্যবহার করা যাবে না। গ্রাহকের বিবরণে দেশের কোড ও নম্বর দেখে নিন।',
  stepMessage: '1. মেসেজ পাঠান',
  stepPdf: '2. PDF পাঠান',
  twoStepHint:
    'ফাইলের সঙ্গে শেয়ার করলে WhatsApp মেসেজটি বাদ দেয়। 1 ট্যাপ করে মেসেজ সহ এই গ্রাহকের চ্যাট খুলুন ও মেসেজ পাঠান, তারপর ফিরে এসে 2 ট্যাপ করে PDF পাঠান।',

  // No screen asks for these yet
  shareWithPdf: 'PDF সহ শেয়ার করুন',
  shareHint: 'PDF পাঠাতে প্রথমে WhatsApp, তারপর এই গ্রাহককে বাছুন।',
};
