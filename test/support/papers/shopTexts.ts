// Products and receipt texts of shops in four languages: with long names, tall letters, and writing from right to left.

export type PaperLanguage = 'en' | 'hi' | 'ta' | 'ar';

export interface ShopTexts {
  readonly title: string;
  readonly business: string;
  readonly phone: string;
  readonly address: string;
  readonly city: string;
  readonly taxNumber: string;
  readonly cashier: string;
  readonly coffee: string;
  readonly puff: string;
  readonly milk: string;
  readonly oatMilk: string;
  readonly hot: string;
  readonly oil: string;
  readonly rice: string;
  readonly tomatoes: string;
  readonly soap: string;
  readonly dineIn: string;
  readonly cash: string;
  readonly card: string;
  readonly credit: string;
  readonly customer: string;
  readonly mobile: string;
  readonly home: string;
  readonly deliverTo: string;
  readonly note: string;
  readonly terms: string;
  readonly footer: string;
}

export const SHOP_TEXTS: Readonly<Record<PaperLanguage, ShopTexts>> = {
  en: {
    title: 'TAX INVOICE',
    business: 'Green Mill Grocery & Café',
    phone: '080 4112 7765',
    address: '14 Church Street',
    city: 'Bengaluru',
    taxNumber: '29ABCDE1234F1Z5',
    cashier: 'Asha',
    coffee: 'Filter coffee',
    puff: 'Veg puff',
    milk: 'Toned milk 1 L',
    oatMilk: 'Oat milk',
    hot: 'Extra hot',
    oil: 'Cold-pressed groundnut oil, unrefined, 1 L glass bottle',
    rice: 'Basmati rice 5 kg',
    tomatoes: 'Tomatoes',
    soap: 'Dish soap 500 ml',
    dineIn: 'Dine in',
    cash: 'Cash',
    card: 'UPI',
    credit: 'Credit',
    customer: 'Meera Nair',
    mobile: '+91 98450 11276',
    home: '22 Residency Road, 3rd floor',
    deliverTo: '22 Residency Road, 3rd floor, beside the post office',
    note: 'Ring the bell twice',
    terms: 'Fresh goods can be exchanged the same day.\nPlease keep this bill.',
    footer: 'Thank you, see you soon!',
  },
  hi: {
    title: 'टैक्स इनवॉइस',
    business: 'ग्रीन मिल किराना और कैफ़े',
    phone: '0141 411 2776',
    address: '14 स्टेशन रोड',
    city: 'जयपुर',
    taxNumber: '08ABCDE1234F1Z5',
    cashier: 'आशा',
    coffee: 'फ़िल्टर कॉफ़ी',
    puff: 'वेज पफ़',
    milk: 'टोंड दूध 1 लीटर',
    oatMilk: 'ओट मिल्क',
    hot: 'ज़्यादा गरम',
    oil: 'कोल्ड-प्रेस्ड मूंगफली का तेल, बिना रिफ़ाइंड, 1 लीटर काँच की बोतल',
    rice: 'बासमती चावल 5 किलो',
    tomatoes: 'टमाटर',
    soap: 'बर्तन धोने का साबुन 500 मिली',
    dineIn: 'यहीं खाना',
    cash: 'नकद',
    card: 'UPI',
    credit: 'उधार',
    customer: 'मीरा नायर',
    mobile: '+91 98450 11276',
    home: '22 स्टेशन रोड, तीसरी मंज़िल',
    deliverTo: '22 स्टेशन रोड, तीसरी मंज़िल, डाकघर के पास',
    note: 'घंटी दो बार बजाएँ',
    terms: 'ताज़ा सामान उसी दिन बदला जा सकता है।\nकृपया यह बिल सँभालकर रखें।',
    footer: 'धन्यवाद, फिर मिलेंगे!',
  },
  ta: {
    title: 'வரி இன்வாய்ஸ்',
    business: 'கிரீன் மில் மளிகை & கஃபே',
    phone: '044 4112 7765',
    address: '14 சர்ச் தெரு, மயிலாப்பூர்',
    city: 'சென்னை',
    taxNumber: '33ABCDE1234F1Z5',
    cashier: 'ஆஷா',
    coffee: 'ஃபில்டர் காபி',
    puff: 'வெஜ் பஃப்',
    milk: 'டோன்டு பால் 1 லிட்டர்',
    oatMilk: 'ஓட்ஸ் பால்',
    hot: 'அதிக சூடு',
    oil: 'மரச்செக்கு நிலக்கடலை எண்ணெய், சுத்திகரிக்காதது, 1 லிட்டர் கண்ணாடி பாட்டில்',
    rice: 'பாஸ்மதி அரிசி 5 கிலோ',
    tomatoes: 'தக்காளி',
    soap: 'பாத்திரம் கழுவும் சோப்பு 500 மிலி',
    dineIn: 'இங்கே சாப்பிட',
    cash: 'பணம்',
    card: 'UPI',
    credit: 'கடன்',
    customer: 'மீரா நாயர்',
    mobile: '+91 98450 11276',
    home: '22 ரெசிடென்சி சாலை, 3வது மாடி',
    deliverTo: '22 ரெசிடென்சி சாலை, 3வது மாடி, தபால் நிலையம் அருகில்',
    note: 'மணியை இருமுறை அடிக்கவும்',
    terms: 'புதிய பொருட்களை அன்றே மாற்றலாம்.\nஇந்த பில்லை வைத்திருக்கவும்.',
    footer: 'நன்றி, மீண்டும் வருக!',
  },
  ar: {
    title: 'فاتورة ضريبية',
    business: 'بقالة ومقهى الطاحونة الخضراء',
    phone: '04 411 2776',
    address: '14 شارع المرقبات',
    city: 'دبي',
    taxNumber: '100234567800003',
    cashier: 'عائشة',
    coffee: 'قهوة مفلترة',
    puff: 'فطيرة خضار',
    milk: 'حليب 1 لتر',
    oatMilk: 'حليب الشوفان',
    hot: 'ساخن جدًا',
    oil: 'زيت فول سوداني معصور على البارد غير مكرر، زجاجة 1 لتر',
    rice: 'أرز بسمتي 5 كغ',
    tomatoes: 'طماطم',
    soap: 'سائل صحون 500 مل',
    dineIn: 'داخل المحل',
    cash: 'نقدًا',
    card: 'بطاقة',
    credit: 'آجل',
    customer: 'مريم الشامسي',
    mobile: '+971 50 123 4567',
    home: '22 شارع الرقة، الطابق الثالث',
    deliverTo: '22 شارع الرقة، الطابق الثالث، بجانب مكتب البريد',
    note: 'اقرع الجرس مرتين',
    terms: 'تُستبدل السلع الطازجة في اليوم نفسه.\nيرجى الاحتفاظ بهذه الفاتورة.',
    footer: 'شكرًا لزيارتكم!',
  },
};
