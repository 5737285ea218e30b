export const settingsHome = {
  backToSettings: 'Configurações',
  chooseLanguage: 'Escolher idioma',
  close: 'Fechar',
  personalInfo: 'Informações pessoais',
  changePassword: 'Alterar senha',
  myBusinesses: 'Meus negócios',
};
