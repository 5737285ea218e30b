export const settingsHome = {
  backToSettings: 'सेटिंग्ज',
  chooseLanguage: 'भाषा निवडा',
  close: 'बंद करा',
  personalInfo: 'वैयक्तिक माहिती',
  changePassword: 'पासवर्ड बदला',
  myBusinesses: 'माझे व्यवसाय',
};
