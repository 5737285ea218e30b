export const settingsHome = {
  backToSettings: 'Настройки',
  chooseLanguage: 'Выберите язык',
  close: 'Закрыть',
  personalInfo: 'Личные данные',
  changePassword: 'Сменить пароль',
  myBusinesses: 'Мои компании',
};
