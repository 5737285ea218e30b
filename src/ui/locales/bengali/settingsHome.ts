export const settingsHome = {
  backToSettings: 'সেটিংস',
  chooseLanguage: 'ভাষা বাছুন',
  close: 'বন্ধ করুন',
  personalInfo: 'ব্যক্তিগত তথ্য',
  changePassword: 'পাসওয়ার্ড বদলান',
  myBusinesses: 'আমার ব্যবসা',
};
