export const settingsHome = {
  backToSettings: 'Ajustes',
  chooseLanguage: 'Elegir idioma',
  close: 'Cerrar',
  personalInfo: 'Información personal',
  changePassword: 'Cambiar contraseña',
  myBusinesses: 'Mis negocios',
};
