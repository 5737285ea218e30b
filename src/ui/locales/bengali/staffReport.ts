export const staffReport = {
  title: 'কর্মচারীদের বিস্তারিত রিপোর্ট',
  subtitle: 'প্রত্যেক কর্মচারী, দিন অনুযায়ী: বিল, পেমেন্টের ধরন, রিফান্ড ও বাতিল বিল।',

  // Choosing
  from: 'তারিখ',
  to: 'থেকে',
  employee: 'কর্মচারী',
  allStaff: 'সব কর্মচারী',
  show: 'দেখান',
  rangeBackwards: 'শেষ তারিখ শুরুর তারিখের আগে।',
  rangeTooLong: '92 দিন বা তার কম বাছুন।',

  // Columns
  date: 'তারিখ',
  bills: 'বিল',
  items: 'আইটেম',
  gross: 'গ্রস',
  discount: 'ছাড়',
  tax: 'ট্যাক্স',
  net: 'নিট',
  avgBill: 'গড় বিল',
  refunds: 'রিফান্ড',
  refundAmount: 'রিফান্ডের টাকা',
  cancelled: 'বাতিল',
  total: 'মোট',

  // Download, and what can go wrong
  download: 'ডাউনলোড',
  downloadExcel: 'Excel',
  downloadPdf: 'PDF',
  exportFailed: 'ফাইল ডাউনলোড করা যায়নি। আবার চেষ্টা করুন।',
  noBills: 'এই সময়ে কোনো বিল নেই।',
  offline: 'ইন্টারনেট নেই। এই রিপোর্টের জন্য ইন্টারনেট দরকার; সংযোগ করে আবার চেষ্টা করুন।',
  error: 'রিপোর্ট লোড করা যায়নি। আবার চেষ্টা করুন।',
  retry: 'আবার চেষ্টা করুন',
};
