export const dailySummary = {
  title: 'ملخص الأمس',
  featureName: 'ملخص العمل اليومي',
  firstDay: 'يصل أول ملخص صباح الغد.',
  updated: 'آخر تحديث {date}',
  offline: 'لا يوجد إنترنت. يظهر آخر ملخص.',
  error: 'تعذّر تحميل الملخص. حاول مرة أخرى.',
  retry: 'حاول مرة أخرى',
};
