export const dueReminder = {
  // Message
  title: 'تذكير بالدفع',
  greeting: 'مرحبًا {name}،',
  greetingNoName: 'مرحبًا،',
  billIntro: 'هذا تذكير ودّي بأن فاتورتكم عليها مبلغ مستحق.',
  ledgerIntro: 'هذا تذكير ودّي برصيدكم المستحق.',
  billNo: 'رقم الإيصال: {value}',
  invoiceNo: 'رقم الفاتورة: {value}',
  date: 'التاريخ: {value}',
  total: 'الإجمالي: {value}',
  paid: 'المدفوع: {value}',
  due: 'المستحق: {value}',
  balance: 'الرصيد المستحق: {value}',
  asOf: 'الحساب بتاريخ: {value}',
  payBy: 'يرجى الدفع قبل: {value}',
  howToPay: 'طريقة الدفع: في المتجر نقدًا أو عبر UPI أو بالبطاقة. للاستفسار يمكنكم الرد على هذه الرسالة.',
  howToPayWithoutUpi: 'طريقة الدفع: في المتجر نقدًا أو بالبطاقة. للاستفسار يمكنكم الرد على هذه الرسالة.',
  pdfBill: 'فاتورتكم مرفقة كملف PDF.',
  pdfStatement: 'كشف حسابكم مرفق كملف PDF.',
  thanks: 'شكرًا لكم!',

  // Sheet
  sendReminder: 'إرسال تذكير',
  sheetTitle: 'تذكير بالدفع',
  sheetTo: 'إلى {name} · +{phone}',
  preparingPdf: 'جارٍ تجهيز ملف PDF…',
  pdfReady: 'ملف PDF جاهز: {name}',
  pdfFailed: 'تعذّر إنشاء ملف PDF. يمكنك إرسال التذكير بدونه.',
  openChat: 'فتح محادثة WhatsApp',
  chatHint:
    'زر "فتح محادثة WhatsApp" ينزّل ملف PDF ويفتح محادثة هذا العميل ومعها الرسالة. في WhatsApp اضغط 📎 (إرفاق) ← مستند، واختر ملف PDF الذي تم تنزيله.',
  chatHintNoPdf: 'زر "فتح محادثة WhatsApp" يفتح محادثة هذا العميل ومعها الرسالة.',
  invalidMobile: 'لا يمكن استخدام رقم الجوال هذا على WhatsApp. تحقق من رمز الدولة والرقم في بيانات العميل.',
  stepMessage: '1. إرسال الرسالة',
  stepPdf: '2. إرسال PDF',
  twoStepHint:
    'يحذف WhatsApp الرسالة عند مشاركتها مع ملف. اضغط 1 لفتح محادثة هذا العميل ومعها الرسالة وأرسلها، ثم ارجع واضغط 2 لإرسال ملف PDF.',

  // No screen asks for these yet
  shareWithPdf: 'مشاركة مع PDF',
  shareHint: 'اختر WhatsApp ثم هذا العميل لإرسال ملف PDF.',
};
