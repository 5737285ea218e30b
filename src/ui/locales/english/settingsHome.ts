// The frame around the settings screens: the way back, the language dialog and the account tabs.

export const settingsHome = {
  backToSettings: 'Settings',
  chooseLanguage: 'Choose language',
  close: 'Close',
  personalInfo: 'Personal info',
  changePassword: 'Change password',
  myBusinesses: 'My businesses',
};
