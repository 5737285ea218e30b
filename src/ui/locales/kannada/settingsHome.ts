export const settingsHome = {
  backToSettings: 'ಸೆಟ್ಟಿಂಗ್‌ಗಳು',
  chooseLanguage: 'ಭಾಷೆ ಆರಿಸಿ',
  close: 'ಮುಚ್ಚಿ',
  personalInfo: 'ವೈಯಕ್ತಿಕ ಮಾಹಿತಿ',
  changePassword: 'ಪಾಸ್‌ವರ್ಡ್ ಬದಲಿಸಿ',
  myBusinesses: 'ನನ್ನ ಬಿಸಿನೆಸ್‌ಗಳು',
};
