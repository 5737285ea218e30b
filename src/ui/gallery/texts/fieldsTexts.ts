import type { Samples } from '../samples.ts';

interface FieldsTexts extends Readonly<Record<string, string>> {
  readonly name: string;
  readonly example: string;
  readonly person: string;
  readonly email: string;
  readonly emailWrong: string;
  readonly country: string;
  readonly india: string;
  readonly countryNote: string;
  readonly businessType: string;
  readonly grocery: string;
  readonly barcode: string;
  readonly barcodeDoubt: string;
  readonly password: string;
  readonly show: string;
  readonly search: string;
  readonly clear: string;
  readonly price: string;
  readonly balance: string;
  readonly amountWrong: string;
  readonly discount: string;
  readonly days: string;
  readonly quantity: string;
  readonly weight: string;
  readonly less: string;
  readonly more: string;
  readonly code: string;
  readonly codeLeft: string;
  readonly codeWrong: string;
  readonly notes: string;
  readonly note: string;
  readonly deleteDigit: string;
  readonly till: string;
  readonly form: string;
  readonly row: string;
}

export const fieldsTexts: Samples<FieldsTexts> = {
  en: {
    name: 'Name',
    example: 'e.g. Table 5',
    person: 'Meera Nair',
    email: 'Email',
    emailWrong: 'Please enter a valid email address',
    country: 'Country',
    india: 'India',
    countryNote: 'The time zone and currency are set from this country.',
    businessType: 'Business type',
    grocery: 'Grocery',
    barcode: 'Barcode',
    barcodeDoubt: 'The last digit does not match this barcode. Please check it.',
    password: 'Password',
    show: 'Show',
    search: 'Search products...',
    clear: 'Clear',
    price: 'Selling Price',
    balance: 'Opening balance (they owe)',
    amountWrong: 'Enter a valid amount',
    discount: 'Discount Value',
    days: 'Lead days',
    quantity: 'Quantity (Each)',
    weight: 'Quantity (Weight)',
    less: 'Less',
    more: 'More',
    code: 'Enter 4-digit OTP',
    codeLeft: "Didn't receive the code? Resend in 00:42",
    codeWrong: 'OTP verification failed.',
    notes: 'Notes',
    note: 'No onion, extra spicy',
    deleteDigit: 'Delete last digit',
    till: '48 at the till',
    form: '40 in forms',
    row: '32 in tool bars',
  },
  hi: {
    name: 'नाम',
    example: 'जैसे टेबल 5',
    person: 'मीरा नायर',
    email: 'ईमेल',
    emailWrong: 'कृपया सही ईमेल पता डालें',
    country: 'देश',
    india: 'भारत',
    countryNote: 'समय क्षेत्र और मुद्रा इसी देश से तय होते हैं।',
    businessType: 'व्यवसाय का प्रकार',
    grocery: 'किराना',
    barcode: 'बारकोड',
    barcodeDoubt: 'आखिरी अंक इस बारकोड से मेल नहीं खाता। कृपया जाँचें।',
    password: 'पासवर्ड',
    show: 'दिखाएँ',
    search: 'सामान खोजें...',
    clear: 'साफ़ करें',
    price: 'बिक्री मूल्य',
    balance: 'शुरुआती बकाया (उन्हें देना है)',
    amountWrong: 'सही राशि डालें',
    discount: 'छूट',
    days: 'आने के दिन',
    quantity: 'मात्रा (नग)',
    weight: 'मात्रा (वज़न)',
    less: 'कम',
    more: 'ज़्यादा',
    code: '4 अंकों का OTP डालें',
    codeLeft: 'कोड नहीं मिला? दोबारा भेजें 00:42',
    codeWrong: 'OTP की जाँच नहीं हो पाई।',
    notes: 'नोट',
    note: 'प्याज़ नहीं, ज़्यादा मसाला',
    deleteDigit: 'आखिरी अंक मिटाएँ',
    till: 'काउंटर पर 48',
    form: 'फ़ॉर्म में 40',
    row: 'टूल बार में 32',
  },
  ar: {
    name: 'الاسم',
    example: 'مثال: طاولة 5',
    person: 'ميرا ناير',
    email: 'البريد الإلكتروني',
    emailWrong: 'يرجى إدخال بريد إلكتروني صحيح',
    country: 'البلد',
    india: 'الهند',
    countryNote: 'تُحدَّد المنطقة الزمنية والعملة من هذا البلد.',
    businessType: 'نوع النشاط',
    grocery: 'بقالة',
    barcode: 'الباركود',
    barcodeDoubt: 'الرقم الأخير لا يطابق هذا الباركود. يرجى التحقق منه.',
    password: 'كلمة المرور',
    show: 'إظهار',
    search: 'ابحث عن المنتجات...',
    clear: 'مسح',
    price: 'سعر البيع',
    balance: 'الرصيد الافتتاحي (عليهم)',
    amountWrong: 'أدخل مبلغًا صحيحًا',
    discount: 'قيمة الخصم',
    days: 'أيام التوريد',
    quantity: 'الكمية (قطعة)',
    weight: 'الكمية (وزن)',
    less: 'أقل',
    more: 'أكثر',
    code: 'أدخل الرمز المكوّن من 4 أرقام',
    codeLeft: 'لم يصلك الرمز؟ إعادة الإرسال خلال 00:42',
    codeWrong: 'فشل التحقق من الرمز.',
    notes: 'ملاحظات',
    note: 'بدون بصل، حار جدًا',
    deleteDigit: 'حذف آخر رقم',
    till: '48 عند الصندوق',
    form: '40 في النماذج',
    row: '32 في أشرطة الأدوات',
  },
};
