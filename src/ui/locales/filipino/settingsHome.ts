export const settingsHome = {
  backToSettings: 'Mga Setting',
  chooseLanguage: 'Pumili ng wika',
  close: 'Isara',
  personalInfo: 'Personal na impormasyon',
  changePassword: 'Palitan ang password',
  myBusinesses: 'Mga negosyo ko',
};
