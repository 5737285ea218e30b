export const support = {
  title: 'المساعدة والدعم',
  subtitle: 'أسئلة عن الفواتير أو الطابعات أو باقتك؟ نحن هنا للمساعدة.',
  userGuide: 'دليل المستخدم',
  userGuideText: 'مساعدة خطوة بخطوة لكل شاشة.',
  whatsappButton: 'الدعم عبر WhatsApp',
  whatsappHint: 'يفتح WhatsApp ومعه بيانات متجرك. اضغط Send في WhatsApp.',

  // Call back
  callBackTitle: 'طلب معاودة الاتصال',
  callBackText: 'اترك رقمك وسنتصل بك.',
  callBackButton: 'اطلب معاودة الاتصال',
  callBackAskOwner: 'صاحب المتجر فقط يمكنه طلب معاودة الاتصال.',
  requestSent: 'تم إرسال الطلب. سنتصل بك {bestTime}.',
  alreadyOpen: 'وصلنا طلبك من قبل. سنتصل بك قريبًا.',
  called: 'تم الاتصال في {date}.',
  closed: 'أُغلق طلبك الأخير في {date}.',
  notSetUp: 'معاودة الاتصال غير متاحة بعد. يرجى استخدام الدعم عبر WhatsApp.',
  sendFailed: 'لم يُرسل. تحقق من الإنترنت وحاول مرة أخرى.',
  loadFailed: 'تعذّر تحميل طلب معاودة الاتصال.',
  retry: 'حاول مرة أخرى',

  // Inside "We'll call you …"
  time: {
    morning: 'صباحًا',
    afternoon: 'بعد الظهر',
    evening: 'مساءً',
    anytime: 'في أي وقت',
  },

  // Form
  form: {
    name: 'اسمك',
    phone: 'رقم الهاتف',
    bestTime: 'أفضل وقت للاتصال',
    topic: 'الموضوع',
    note: 'ملاحظة (اختياري)',
    send: 'إرسال الطلب',
    sending: 'جارٍ الإرسال…',
    cancel: 'إلغاء',
    nameError: 'يرجى إدخال اسمك (من 2 إلى 60 حرفًا).',
    phoneError: 'يرجى إدخال رقم هاتف من 6 إلى 15 رقمًا.',
    noteError: 'الملاحظة 300 حرف كحد أقصى.',
  },
  timeChoice: {
    morning: 'الصباح (9 ص – 12 م)',
    afternoon: 'بعد الظهر (12 – 4 م)',
    evening: 'المساء (4 – 8 م)',
    anytime: 'أي وقت',
  },
  topic: {
    billing: 'الفواتير',
    printer: 'الطابعة',
    items: 'الأصناف',
    reports: 'التقارير',
    onlineOrders: 'الطلبات الإلكترونية',
    plan: 'الباقة والدفع',
    other: 'موضوع آخر',
  },
};
