export const settingsHome = {
  backToSettings: 'ക്രമീകരണങ്ങൾ',
  chooseLanguage: 'ഭാഷ തിരഞ്ഞെടുക്കുക',
  close: 'അടയ്ക്കുക',
  personalInfo: 'വ്യക്തിഗത വിവരങ്ങൾ',
  changePassword: 'പാസ്‌വേഡ് മാറ്റുക',
  myBusinesses: 'എന്റെ ബിസിനസുകൾ',
};
