// The same three texts as each language writes them, by its code.
export const LETTERS = {
  hi: { mobile: 'ग्राहक का मोबाइल नंबर', charges: 'अतिरिक्त शुल्क लागू करें', payment: 'भुगतान' },
  ta: { mobile: 'வாடிக்கையாளர் மொபைல் எண்', charges: 'கூடுதல் கட்டணங்களைச் சேர்', payment: 'பணம் செலுத்து' },
  te: { mobile: 'కస్టమర్ మొబైల్ నంబర్', charges: 'అదనపు ఛార్జీలు వర్తింపజేయి', payment: 'చెల్లింపు' },
  kn: { mobile: 'ಗ್ರಾಹಕರ ಮೊಬೈಲ್ ಸಂಖ್ಯೆ', charges: 'ಹೆಚ್ಚುವರಿ ಶುಲ್ಕ ಅನ್ವಯಿಸಿ', payment: 'ಪಾವತಿ' },
  ml: { mobile: 'ഉപഭോക്താവിന്റെ മൊബൈൽ നമ്പർ', charges: 'അധിക നിരക്കുകൾ ചേർക്കുക', payment: 'പേയ്‌മെന്റ്' },
  gu: { mobile: 'ગ્રાહકનો મોબાઇલ નંબર', charges: 'વધારાના ચાર્જ લાગુ કરો', payment: 'ચુકવણી' },
  bn: { mobile: 'গ্রাহকের মোবাইল নম্বর', charges: 'অতিরিক্ত চার্জ প্রয়োগ করুন', payment: 'পেমেন্ট' },
  ar: { mobile: 'رقم هاتف العميل', charges: 'تطبيق الرسوم الإضافية', payment: 'الدفع' },
  zh: { mobile: '客户手机号码', charges: '应用附加费用', payment: '付款' },
  ru: { mobile: 'Телефон покупателя', charges: 'Применить доп. сборы', payment: 'Оплата' },
} as const;
