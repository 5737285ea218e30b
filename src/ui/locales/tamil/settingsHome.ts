export const settingsHome = {
  backToSettings: 'அமைப்புகள்',
  chooseLanguage: 'மொழியைத் தேர்ந்தெடுக்கவும்',
  close: 'மூடு',
  personalInfo: 'தனிப்பட்ட விவரங்கள்',
  changePassword: 'கடவுச்சொல்லை மாற்று',
  myBusinesses: 'என் பிசினஸ்கள்',
};
