export const settingsScreens = {
  // Saving
  saved: 'تم الحفظ',
  saveFailed: 'تعذّر الحفظ. يرجى المحاولة مرة أخرى.',
  viewOnly: 'للعرض فقط. تحتاج إلى صلاحية تعديل الإعدادات لتغييرها.',
  notReady: 'خادم هذا المتجر غير محدّث بعد، لذلك لا يمكن حفظ إعدادات النشاط التجاري كله. يرجى الاتصال بالدعم.',
  saveTexts: 'حفظ النصوص',
  textsUnsaved: 'لديك نص غير محفوظ. اضغط "حفظ النصوص".',
  switchesSaveAtOnce: 'المفاتيح تُحفظ فورًا. حقول النص تحتاج إلى "حفظ النصوص".',

  // Whose setting it is
  thisDeviceTitle: 'هذا الجهاز',
  thisDeviceHelp: 'يُحفظ في هذا المتصفح فقط. لكل جهاز اختياره.',
  wholeBusinessTitle: 'النشاط التجاري كله',
  wholeBusinessHelp: 'يُحفظ على الإنترنت: لكل الهواتف والأجهزة اللوحية ونسخة الويب.',
  wholeBusinessLocked: 'لا يغيّر قسم النشاط التجاري كله إلا من لديه صلاحية تعديل الإعدادات.',

  // General settings
  cardMoneyDates: 'المال والتواريخ',
  cardReceiptPrefix: 'بادئة رقم الفاتورة',
  cardRoundOff: 'تقريب الفاتورة',
  cardNotification: 'الإشعارات',
  cardFeatures: 'المزايا',
  cardStock: 'المخزون',
  savePrefix: 'حفظ البادئة',

  // Receipt settings
  cardTitle: 'عنوان الفاتورة',
  cardLogo: 'الشعار',
  logoHelp: 'يُطبع أعلى كل فاتورة. رفعه أو إزالته يحتاج إلى الإنترنت.',
  logoUpload: 'رفع الشعار',
  logoRemove: 'إزالة الشعار',
  logoNone: 'لا يوجد شعار بعد',
  logoOffline: 'لا يوجد إنترنت. اتصل بالإنترنت لتغيير الشعار.',
  logoUploaded: 'تم حفظ الشعار',
  logoRemoved: 'تمت إزالة الشعار',
  cardBusiness: 'بيانات النشاط التجاري',
  cardOrder: 'الطلب',
  cardCustomer: 'بيانات العميل',
  cardItems: 'على الفاتورة',
  itemCode: 'رمز الصنف',
  itemCodeHelp: 'طباعة رمز الصنف (SKU) تحت كل صنف.',
  balanceAmount: 'المبلغ المتبقي',
  balanceAmountHelp: 'طباعة المبلغ الذي ما زال على العميل في نهاية الفاتورة.',
  cardCashier: 'الكاشير',
  cardFooter: 'التذييل',
  termsTitle: 'الشروط والأحكام',

  // Printers
  printerHint: 'عرض الورق وعدد النسخ والقالب والطابعة تُضبط في "الطابعات".',
  openPrinters: 'فتح الطابعات',
  previewTitle: 'معاينة',
  saveSpacing: 'حفظ المسافات',
  printerEndLines: 'أسطر إضافية في النهاية',
  printerEndLinesHelp:
    'أسطر فارغة بعد كل فاتورة تُطبع من هذا الجهاز (فاتورة، إعادة طباعة، طباعة تجريبية)، ليُقطع الورق تحت النص. تُضاف إلى الأسطر الإضافية المحددة في الإيصال.',
  contentHint: 'ما يُطبع على الفاتورة (الشعار، النشاط التجاري، العميل، التذييل، الشروط) يُضبط في "الإيصال".',
  openReceipt: 'فتح الإيصال',

  // Sales screen and sale completed screen
  salesLayout: 'شكل شاشة البيع',
  salesLayoutHelp: 'المربعات تعرض بطاقات الأصناف؛ والقائمة تعرض جدول الكاشير. للمتجر كله.',
  sizeSmall: 'صغير',
  sizeMedium: 'متوسط',
  sizeLarge: 'كبير',
  design1: 'كلاسيكي',
  design2: 'أنيق',
  design3: 'داكن',
  design4: 'احتفالي',
  design5: 'لوحة مقسومة',
  changeDueToast: 'رسالة صغيرة في الزاوية',
  toastCorner: 'مكان الرسالة',
  toastCornerHelp: 'زاوية الشاشة التي تظهر فيها رسالة الباقي للعميل.',

  // Compulsory codes of an item
  barcodeRequired: 'الباركود مطلوب.',
  skuRequired: 'رمز SKU مطلوب.',
  importColSku: 'رمز SKU',
  importNeedBarcode: '{name}: الباركود مطلوب.',
  importNeedSku: '{name}: رمز SKU مطلوب.',
  importSkuTooLong: 'رمز SKU للصنف "{name}" أطول من 12 حرفًا.',
};
