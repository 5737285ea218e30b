export const settingsHome = {
  backToSettings: 'Paramètres',
  chooseLanguage: 'Choisir la langue',
  close: 'Fermer',
  personalInfo: 'Infos personnelles',
  changePassword: 'Changer le mot de passe',
  myBusinesses: 'Mes entreprises',
};
