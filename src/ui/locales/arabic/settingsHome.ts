export const settingsHome = {
  backToSettings: 'الإعدادات',
  chooseLanguage: 'اختر اللغة',
  close: 'إغلاق',
  personalInfo: 'البيانات الشخصية',
  changePassword: 'تغيير كلمة المرور',
  myBusinesses: 'أنشطتي التجارية',
};
