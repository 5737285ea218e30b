import type { Samples } from '../samples.ts';

interface ChoicesTexts extends Readonly<Record<string, string>> {
  readonly paymentType: string;
  readonly cash: string;
  readonly upi: string;
  readonly card: string;
  readonly wallet: string;
  readonly category: string;
  readonly selectCategory: string;
  readonly dairy: string;
  readonly dal: string;
  readonly daily: string;
  readonly bakery: string;
  readonly spices: string;
  readonly categoryMissing: string;
  readonly customer: string;
  readonly mobile: string;
  readonly mobileWrong: string;
  readonly countryCode: string;
  readonly country: string;
  readonly india: string;
  readonly uae: string;
  readonly kuwait: string;
  readonly whatsapp: string;
  readonly printByItself: string;
  readonly printHelp: string;
  readonly loyalty: string;
  readonly saved: string;
  readonly creditLimit: string;
  readonly selectAll: string;
  readonly gender: string;
  readonly male: string;
  readonly female: string;
  readonly layout: string;
  readonly grid: string;
  readonly gridHelp: string;
  readonly list: string;
  readonly listHelp: string;
  readonly colour: string;
  readonly ownColour: string;
  readonly photo: string;
  readonly file: string;
  readonly noPicture: string;
  readonly birthday: string;
  readonly selectDate: string;
  readonly paymentDate: string;
  readonly period: string;
  readonly clear: string;
  readonly today: string;
  readonly yesterday: string;
  readonly last7: string;
  readonly thisMonth: string;
  readonly lastMonth: string;
}

export const choicesTexts: Samples<ChoicesTexts> = {
  en: {
    paymentType: 'Payment type',
    cash: 'Cash',
    upi: 'UPI',
    card: 'Card',
    wallet: 'Wallet',
    category: 'Category',
    selectCategory: 'Select category',
    dairy: 'Dairy & eggs',
    dal: 'Dal & pulses',
    daily: 'Daily needs',
    bakery: 'Bakery',
    spices: 'Spices',
    categoryMissing: 'Choose a category',
    customer: 'Customer',
    mobile: 'Mobile Number',
    mobileWrong: 'Enter a valid UAE mobile number (9 digits, e.g. 50 123 4567)',
    countryCode: 'Country code',
    country: 'Country',
    india: 'India',
    uae: 'UAE',
    kuwait: 'Kuwait',
    whatsapp: 'WhatsApp messages',
    printByItself: 'Print receipt automatically',
    printHelp: 'Prints as soon as the bill is paid',
    loyalty: 'Loyalty points',
    saved: 'Saved',
    creditLimit: 'Enable credit limit',
    selectAll: 'Select All',
    gender: 'Gender',
    male: 'Male',
    female: 'Female',
    layout: 'Sales layout',
    grid: 'Grid',
    gridHelp: 'Pictures to tap, cart at the side',
    list: 'List',
    listHelp: 'Scanner and keyboard, bills in tabs',
    colour: 'Color',
    ownColour: 'Your own colour',
    photo: 'Photo',
    file: 'Choose a file or drop it here',
    noPicture: 'This is no picture',
    birthday: 'Date of Birth',
    selectDate: 'Select date',
    paymentDate: 'Payment Date',
    period: 'Period',
    clear: 'Clear',
    today: 'Today',
    yesterday: 'Yesterday',
    last7: 'Last 7 days',
    thisMonth: 'This month',
    lastMonth: 'Last month',
  },
  hi: {
    paymentType: 'भुगतान का प्रकार',
    cash: 'नकद',
    upi: 'UPI',
    card: 'कार्ड',
    wallet: 'वॉलेट',
    category: 'श्रेणी',
    selectCategory: 'श्रेणी चुनें',
    dairy: 'दूध और अंडे',
    dal: 'दालें',
    daily: 'रोज़ की ज़रूरतें',
    bakery: 'बेकरी',
    spices: 'मसाले',
    categoryMissing: 'एक श्रेणी चुनें',
    customer: 'ग्राहक',
    mobile: 'मोबाइल नंबर',
    mobileWrong: 'UAE का सही मोबाइल नंबर डालें (9 अंक, जैसे 50 123 4567)',
    countryCode: 'देश का कोड',
    country: 'देश',
    india: 'भारत',
    uae: 'संयुक्त अरब अमीरात',
    kuwait: 'कुवैत',
    whatsapp: 'WhatsApp संदेश',
    printByItself: 'रसीद अपने आप छापें',
    printHelp: 'बिल का भुगतान होते ही छपती है',
    loyalty: 'लॉयल्टी पॉइंट',
    saved: 'सेव हो गया',
    creditLimit: 'उधार की सीमा चालू करें',
    selectAll: 'सभी चुनें',
    gender: 'लिंग',
    male: 'पुरुष',
    female: 'महिला',
    layout: 'बिक्री का लेआउट',
    grid: 'ग्रिड',
    gridHelp: 'छूने के लिए तस्वीरें, कार्ट किनारे पर',
    list: 'सूची',
    listHelp: 'स्कैनर और कीबोर्ड, बिल टैब में',
    colour: 'रंग',
    ownColour: 'अपना रंग',
    photo: 'फ़ोटो',
    file: 'फ़ाइल चुनें या यहाँ छोड़ें',
    noPicture: 'यह तस्वीर नहीं है',
    birthday: 'जन्म तिथि',
    selectDate: 'तारीख चुनें',
    paymentDate: 'भुगतान की तारीख',
    period: 'अवधि',
    clear: 'साफ़ करें',
    today: 'आज',
    yesterday: 'कल',
    last7: 'पिछले 7 दिन',
    thisMonth: 'यह महीना',
    lastMonth: 'पिछला महीना',
  },
  ar: {
    paymentType: 'نوع الدفع',
    cash: 'نقدًا',
    upi: 'UPI',
    card: 'بطاقة',
    wallet: 'محفظة',
    category: 'الفئة',
    selectCategory: 'اختر الفئة',
    dairy: 'الألبان والبيض',
    dal: 'البقوليات',
    daily: 'احتياجات يومية',
    bakery: 'المخبوزات',
    spices: 'التوابل',
    categoryMissing: 'اختر فئة',
    customer: 'العميل',
    mobile: 'رقم الجوال',
    mobileWrong: 'أدخل رقم جوال صحيحًا في الإمارات (9 أرقام، مثل \u206650 123 4567\u2069)',
    countryCode: 'رمز البلد',
    country: 'البلد',
    india: 'الهند',
    uae: 'الإمارات',
    kuwait: 'الكويت',
    whatsapp: 'رسائل واتساب',
    printByItself: 'طباعة الإيصال تلقائيًا',
    printHelp: 'يُطبع فور دفع الفاتورة',
    loyalty: 'نقاط الولاء',
    saved: 'تم الحفظ',
    creditLimit: 'تفعيل حد الائتمان',
    selectAll: 'تحديد الكل',
    gender: 'الجنس',
    male: 'ذكر',
    female: 'أنثى',
    layout: 'تخطيط المبيعات',
    grid: 'شبكة',
    gridHelp: 'صور للنقر والسلة على الجانب',
    list: 'قائمة',
    listHelp: 'ماسح ضوئي ولوحة مفاتيح، الفواتير في علامات تبويب',
    colour: 'اللون',
    ownColour: 'لونك الخاص',
    photo: 'الصورة',
    file: 'اختر ملفًا أو أفلته هنا',
    noPicture: 'هذه ليست صورة',
    birthday: 'تاريخ الميلاد',
    selectDate: 'اختر التاريخ',
    paymentDate: 'تاريخ الدفع',
    period: 'الفترة',
    clear: 'مسح',
    today: 'اليوم',
    yesterday: 'أمس',
    last7: 'آخر 7 أيام',
    thisMonth: 'هذا الشهر',
    lastMonth: 'الشهر الماضي',
  },
};
