export const staffReport = {
  title: 'تقرير الموظفين المفصّل',
  subtitle: 'كل موظف يومًا بيوم: الفواتير وطرق الدفع والمرتجعات والفواتير الملغاة.',

  // Choosing
  from: 'من',
  to: 'إلى',
  employee: 'الموظف',
  allStaff: 'كل الموظفين',
  show: 'عرض',
  rangeBackwards: 'تاريخ النهاية قبل تاريخ البداية.',
  rangeTooLong: 'اختر 92 يومًا أو أقل.',

  // Columns
  date: 'التاريخ',
  bills: 'الفواتير',
  items: 'الأصناف',
  gross: 'قبل الخصم',
  discount: 'الخصم',
  tax: 'الضريبة',
  net: 'الصافي',
  avgBill: 'متوسط الفاتورة',
  refunds: 'المرتجعات',
  refundAmount: 'مبلغ المرتجعات',
  cancelled: 'الملغاة',
  total: 'الإجمالي',

  // Download, and what can go wrong
  download: 'تنزيل',
  downloadExcel: 'Excel',
  downloadPdf: 'PDF',
  exportFailed: 'تعذّر تنزيل الملف. حاول مرة أخرى.',
  noBills: 'لا توجد فواتير في هذه الفترة.',
  offline: 'لا يوجد إنترنت. هذا التقرير يحتاج إلى الإنترنت؛ اتصل بالإنترنت وحاول مرة أخرى.',
  error: 'تعذّر تحميل التقرير. حاول مرة أخرى.',
  retry: 'حاول مرة أخرى',
};
