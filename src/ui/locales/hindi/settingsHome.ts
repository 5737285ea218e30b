/**
 * Hindi labels for the settings start page, its language chooser and its account entries.
 */
export const settingsHome = {
  backToSettings: 'सेटिंग्स',
  chooseLanguage: 'भाषा चुनें',
  close: 'बंद करें',
  personalInfo: 'व्यक्तिगत जानकारी',
  changePassword: 'पासवर्ड बदलें',
  myBusinesses: 'मेरे बिज़नेस',
};
