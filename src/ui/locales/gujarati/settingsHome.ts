export const settingsHome = {
  backToSettings: 'સેટિંગ્સ',
  chooseLanguage: 'ભાષા પસંદ કરો',
  close: 'બંધ કરો',
  personalInfo: 'અંગત માહિતી',
  changePassword: 'પાસવર્ડ બદલો',
  myBusinesses: 'મારા બિઝનેસ',
};
